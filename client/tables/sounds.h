#pragma once
#include "core/config/loader_of.h"

ENUM(AudioGroupTypes, Default, Voice, Fight, Environment, Music);  // the groups of the mixer

struct AudioCfg {
  FIELD(int, ID);
  NAMES(std::string, AssetName, "recording");  // "NpcTalk" in it marks a line that somebody speaks: one at a time
  FIELD(bool, Loop);
  FIELD(float, Volume, 1.0f);
  FIELD(int, Priority);                        // an AudioGroupTypes
  FIELD(int, Fadein);                          // milliseconds; 0: none
  FIELD(int, Fadeout);
};
using AudioCfgLoader = LoaderOf<AudioCfg, "audio_cfg">;
