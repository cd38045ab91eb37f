#pragma once  // To know the costs and bonuses of relics: GodThingsMainCfgLoader, GodThingsPropCfgLoader
// To know the sectors of their wheels: GodThingsWheelCfgLoader
#include "core/config/loader_of.h"

struct GodThingsMainCfg {
  NAMES(int, ID, "name_*");
  FIELD(int, Type);
  NAMES(std::string, ModelName, "effect_model");
  NAMES(std::string, Photo, "picture");
  FIELD(int, Level);
  FIELD(int, MaxLevel);
  SOURCE_NAMES(std::string, Unlock, "thing,count");  // "item,count"
  NAMES(std::string, ConsumeItem, "thing");  // the item that gives it experience; "": the wheel does
  NAMES(int, FormulaID, "god_things_prop_cfg");
  NAMES(std::string, SkillPic, "picture");
  FIELD(std::string, unlockName);
  FIELD(int, unLockNum);  // the item that unlocks it
  FIELD(int, unLockNum1);  // how many of that item
  void Init();
};
class GodThingsMainCfgLoader : public LoaderOf<GodThingsMainCfg, "god_things_main_cfg"> {
 public:
  std::vector<Row<GodThingsMainCfg>> GetList() const;  // in the order in which they are unlocked
};

struct GodThingsPropCfg {
  FIELD(int, FormulaID);
  FIELD(int, Level);
  FIELD(int, Exp);  // the experience for the next level
  NAMES(std::string, UpProp, "bonus,");
  FIELD(int, SkillLevel);  // 0: no skill yet
  FIELD(int, ViewRank);
  FIELD(int, ViewLevel);
  NAMES(int, SkillID, "skill");
  NAMES(std::string, SkillMess, "text");
  std::vector<int64_t> Props() const;
};
class GodThingsPropCfgLoader : public GroupsOf<GodThingsPropCfg, "god_things_prop_cfg", &GodThingsPropCfg::FormulaID> {
 public:
  Row<GodThingsPropCfg> GetConfig(int formula, int level) const;
};

struct GodThingsWheelCfg {  // a sector of a wheel
  FIELD(int, WheelID);
  FIELD(int, start);
  FIELD(int, end);
  FIELD(int, value);
};
class GodThingsWheelCfgLoader : public GroupsOf<GodThingsWheelCfg, "god_things_wheel", &GodThingsWheelCfg::WheelID> {
 public:
  int ValueAt(int wheel, int angle) const;  // 0 if there is no sector
  std::vector<Row<GodThingsWheelCfg>> GetConfigList(int wheel, int value) const;  // the sectors with that value
};

struct ArtifactCfg {  // the data about another player's relic
  FIELD(int, ID);
  FIELD(std::string, Name);
  FIELD(int, IconID);
  FIELD(int, ModelID);
  NAMES(int, SkillID, "skill");
};
using ArtifactCfgLoader = LoaderOf<ArtifactCfg, "artifact_main_cfg">;
