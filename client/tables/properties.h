#pragma once
#include "core/config/loader_of.h"

// A property of characters, by its number. Some are shown under the name of another one, their category.
struct RolePropCfg {
  NAMES(int, Category, "trait");         // the number of that one; 0: it has a name of its own
  FIELD(int, ID);
  FIELD(int, IsPercent);                 // 1: its values are hundredths of a percent
  NAMES(std::string, Property, "text");  // of the player's object, and the key of its text
};
class RolePropCfgLoader : public LoaderOf<RolePropCfg, "role_pro_cfg", &RolePropCfg::Property> {
 public:
  int GetConfig(std::string_view property) const;  // whether it is a percentage
  Row<RolePropCfg> GetConfigInfo(int id) const { return byId_.Find(id); }

 private:
  void ReadRow(RolePropCfg& row) override;
  TableOf<int, RolePropCfg> byId_;
};

struct FightCapacityCfg {
  NAMES(std::string, DesProp, "text");  // a property
  FIELD(int, ID);
  FIELD(float, Mul);                    // how much one of it adds to the power of a fighter
  FIELD(int, Prof);
};
using FightCapacityCfgLoader = LoaderOf<FightCapacityCfg, "fighting_capacity_cfg">;

struct LevelUpgradeExpCfg {
  FIELD(int, ID);  // a character's level
  FIELD(double, UpgradeExp);  // what leads to the next one
};
class LevelExpUpgradeLoader : public LoaderOf<LevelUpgradeExpCfg, "level_upgrade_exp_cfg", &LevelUpgradeExpCfg::ID,
                                  TableFormat::MessagePack, Repeated::EndsTable> {
 public:
  double GetUpgradeExp(int level) const;  // 0 for a level that is not there
  int Highest() const;  // what the last row leads to
  double GetAchieveExp(int preLevel, double preExp, int curLevel, double curExp) const;  // lasting: gained meanwhile
};

struct UpgradeExpCfg {  // what levelled things need, by bands of levels
  FIELD(int, ID);
  FIELD(int, Level);  // up to this one
  FIELD(std::string, UpExp);
  FIELD(std::string, UpNeedExp);  // a formula with "Level"
};
class UpgradeExpLoader : public GroupsOf<UpgradeExpCfg, "upgrade_exp_cfg"> {
 public:
  Row<UpgradeExpCfg> GetConfig(int id, int level) const { return BandOf(GroupsOf::GetConfig(id), level); }
};
