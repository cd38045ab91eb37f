#pragma once
#include "core/config/loader_of.h"

ENUM(AudioGroupTypes, Default, Voice, Fight, Environment, Music);  // the groups of the mixer

struct AudioCfg {
  FIELD(int, ID);
  NAMES(std::string, AssetName, "recording");  // names with "NpcTalk" are spoken lines; only one plays at a time
  FIELD(bool, Loop);
  FIELD(float, Volume, 1.0f);
  FIELD(int, Priority);                        // an AudioGroupTypes
  FIELD(int, Fadein);                          // in milliseconds; 0: none
  FIELD(int, Fadeout);
};
using AudioCfgLoader = LoaderOf<AudioCfg, "audio_cfg">;
