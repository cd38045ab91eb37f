#pragma once  // To know what relics take and give, and the sectors of their wheels: GodThingsMainCfgLoader and beside it
#include "core/config/loader_of.h"

struct GodThingsMainCfg {
  FIELD(int, ID);
  FIELD(int, Type);
  FIELD(std::string, ModelName);
  FIELD(std::string, Photo);
  FIELD(int, Level);
  FIELD(int, MaxLevel);
  SOURCE_FIELD(std::string, Unlock);  // "item,count"
  FIELD(std::string, ConsumeItem);    // what it grows with; "": by its wheel
  FIELD(int, FormulaID);
  FIELD(std::string, SkillPic);
  FIELD(std::string, unlockName);
  FIELD(int, unLockNum);              // what wakes it,
  FIELD(int, unLockNum1);             // and how many of that
  void Init();
};
class GodThingsMainCfgLoader : public LoaderOf<GodThingsMainCfg, "god_things_main_cfg"> {
 public:
  std::vector<Row<GodThingsMainCfg>> GetList() const;  // in their order
};

struct GodThingsPropCfg {
  FIELD(int, FormulaID);
  FIELD(int, Level);
  FIELD(int, Exp);            // for the next level
  FIELD(std::string, UpProp);
  FIELD(int, SkillLevel);     // 0: it has none yet
  FIELD(int, ViewRank);
  FIELD(int, ViewLevel);
  FIELD(int, SkillID);
  FIELD(std::string, SkillMess);
  std::vector<int64_t> Props() const;
};
class GodThingsPropCfgLoader : public GroupsOf<GodThingsPropCfg, "god_things_prop_cfg", &GodThingsPropCfg::FormulaID> {
 public:
  Row<GodThingsPropCfg> GetConfig(int formula, int level) const;
};

struct GodThingsWheelCfg {  // a sector
  FIELD(int, WheelID);
  FIELD(int, start);
  FIELD(int, end);
  FIELD(int, value);
};
class GodThingsWheelCfgLoader : public GroupsOf<GodThingsWheelCfg, "god_things_wheel", &GodThingsWheelCfg::WheelID> {
 public:
  int ValueAt(int wheel, int angle) const;  // 0 where there is no sector
  int Best(int wheel) const;
};
