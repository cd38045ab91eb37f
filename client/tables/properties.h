#pragma once
#include "core/config/loader_of.h"

// A property of characters, by its number. Some are shown under the name of another property, their category.
struct RolePropCfg {
  NAMES(int, Category, "trait");         // the number of the category; 0: the property has a name of its own
  FIELD(int, ID);
  FIELD(int, IsPercent);                 // 1: the values are hundredths of a percent
  NAMES(std::string, Property, "text");  // the name of the object's property, and the key of its text
};
class RolePropCfgLoader : public LoaderOf<RolePropCfg, "role_pro_cfg", &RolePropCfg::Property> {
 public:
  int GetConfig(std::string_view property) const;  // returns IsPercent
  Row<RolePropCfg> GetConfigInfo(int id) const { return byId_.Find(id); }

 private:
  void ReadRow(RolePropCfg& row) override;
  TableOf<int, RolePropCfg> byId_;
};

struct FightCapacityCfg {
  NAMES(std::string, DesProp, "text");  // a property
  FIELD(int, ID);
  FIELD(float, Mul);                    // the power that one point of it adds
  FIELD(int, Prof);
};
using FightCapacityCfgLoader = LoaderOf<FightCapacityCfg, "fighting_capacity_cfg">;

struct LevelUpgradeExpCfg {
  FIELD(int, ID);  // a character's level
  FIELD(double, UpgradeExp);  // the experience for the next level
};
class LevelExpUpgradeLoader : public LoaderOf<LevelUpgradeExpCfg, "level_upgrade_exp_cfg", &LevelUpgradeExpCfg::ID,
                                  TableFormat::MessagePack, Repeated::EndsTable> {
 public:
  double GetUpgradeExp(int level) const;  // 0 if there is no such level
  int Highest() const;  // the highest level that can be reached
  // Lasting: returns the experience gained in between.
  double GetAchieveExp(int preLevel, double preExp, int curLevel, double curExp) const;
};

struct UpgradeExpCfg {  // the experience that things with levels need
  FIELD(int, ID);
  FIELD(int, Level);  // the last level that the row is for
  FIELD(std::string, UpExp);
  FIELD(std::string, UpNeedExp);  // a formula with "Level"
};
class UpgradeExpLoader : public GroupsOf<UpgradeExpCfg, "upgrade_exp_cfg"> {
 public:
  Row<UpgradeExpCfg> GetConfig(int id, int level) const { return BandOf(GroupsOf::GetConfig(id), level); }
};
