#pragma once
#include "core/config/loader_of.h"

// Every particle effect of the world and of the panels, by its id.
struct EffectCfg {
  FIELD(int, ID);
  FIELD(std::string, AssetName);  // in "effects/fx_NAME.bundle", in lower case
  FIELD(std::string, BindPoint);  // the node of the target that carries it; empty: the target itself
  FIELD(int, Delay);              // milliseconds, as the next two
  FIELD(int, Lifetime);           // below 1 it goes on until it is stopped
  FIELD(int, FadeOutTime);
  FIELD(bool, FollowPosition);    // it is placed anew every frame
  FIELD(bool, FollowRotation);
  FIELD(bool, FollowScale);
  FIELD(bool, InitFollowRotation);
  FIELD(std::string, LocalPosition);  // three numbers with "," between them, as the next four
  FIELD(std::string, LocalRotation);
  FIELD(std::string, LocalScale);
  FIELD(std::string, ShowPosition);   // where a panel shows it alone
  FIELD(std::string, ShowRotation);
  FIELD(std::string, OnBeginPlay);    // other effects, with "," between them
  FIELD(std::string, OnEndPlay);
  FIELD(int, Audio);
  FIELD(int, Priority);
};
using EffectCfgLoader = LoaderOf<EffectCfg, "effect_cfg">;
