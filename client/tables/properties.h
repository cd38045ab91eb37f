#pragma once
#include "core/config/loader_of.h"

// A property of characters, by its number. Some are shown under the name of another one, their category.
struct RolePropCfg {
  FIELD(int, Category);  // the number of that one; 0: it has a name of its own
  FIELD(int, ID);
  FIELD(int, IsPercent);  // 1: its values are hundredths of a percent
  FIELD(std::string, Property);  // of the player's object, and the key of its text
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
  FIELD(std::string, DesProp);  // a property
  FIELD(int, ID);
  FIELD(float, Mul);  // how much one of it adds to the power of a fighter
  FIELD(int, Prof);
};
using FightCapacityCfgLoader = LoaderOf<FightCapacityCfg, "fighting_capacity_cfg">;
