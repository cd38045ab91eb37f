#pragma once
#include "core/config/loader_of.h"

// A mount at one of its stages.
struct MountAttributeCfg {
  FIELD(int, ID);
  FIELD(std::string, Name);
  FIELD(std::string, Script);
  FIELD(int, Type);
  FIELD(std::string, Photo);
  FIELD(int, Color);  // 99: not for players
  FIELD(int, RankLevel);
  FIELD(int, Level);
  FIELD(int, MaxLevel);
  FIELD(int64_t, AddProp0);
  FIELD(int64_t, AddProp1);
  FIELD(int64_t, AddProp2);
  FIELD(int64_t, AddProp3);
  FIELD(std::string, ModelName);
  FIELD(std::string, MatResource);
  FIELD(std::string, ControllerName);
  FIELD(int, MountEffect);  // shown when somebody mounts
  FIELD(std::string, UpgradeExp);
  FIELD(int, UseSkin);  // 1: its materials are assets of their own
  FIELD(int, Activate);
  FIELD(int, NeedItem);
  FIELD(int, FormulaID);
  FIELD(int, EffectID);  // on it all the time
  FIELD(int, RidingType);  // 1 and more: it flies
  FIELD(float, RidingHeight);  // where the camera looks; 0: as at a walker
  FIELD(float, FreeStandTime);  // seconds between idle variations
};
using MountAttributeCfgLoader = LoaderOf<MountAttributeCfg, "mount_attribute_cfg">;

// A mount's other look, which can be ridden like a mount.
struct MountSkinCfg {
  FIELD(int, ID);
  FIELD(std::string, Name);
  FIELD(std::string, Script);
  FIELD(int, Type);
  FIELD(std::string, Photo);
  FIELD(int, Color);
  FIELD(int, ActiveID);
  FIELD(int, ActiveDay);
  FIELD(int64_t, AddProp0);
  FIELD(int64_t, AddProp1);
  FIELD(int64_t, AddProp2);
  FIELD(int64_t, AddProp3);
  FIELD(int, Passiveskill);
  FIELD(std::string, ModelName);
  FIELD(std::string, MatResource);
  FIELD(std::string, ControllerName);
  FIELD(std::string, MountEffect);
  FIELD(std::string, ItemFunctionTips);
  FIELD(int, Activate);
  FIELD(int, RidingType);
  FIELD(int, UseSkin);
  FIELD(float, RidingHeight);
  FIELD(int, EffectID);
};
class MountSkinCfgLoader : public LoaderOf<MountSkinCfg, "mount_skin_cfg"> {
 public:
  int ConfigByModelName(int model) const;  // the first whose model has this number for a name, or 0
};
