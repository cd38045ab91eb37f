#pragma once
#include "core/config/loader_of.h"

// What can be made of pieces that are worn: refining, soul casting and washing. The levels of their places stand in
// tables/formulas.h, suits in tables/suits.h.

// ---- refining, by the place where a piece is worn

struct RefineMainCfg {
  FIELD(int, EquipType);                    // the place, see EquipBox
  FIELD(int, RefingType);                   // 1 the piece, 2 its gems
  NAMES(int, PropList, "refine_prop_cfg");  // its levels in "refine_prop_cfg"
};
class RefineMainCfgLoader : public GroupsOf<RefineMainCfg, "refine_main_cfg", &RefineMainCfg::EquipType> {
 public:
  Row<RefineMainCfg> GetCfg(int place, int type) const;
};

struct RefinePropCfg {  // a level, and the step from it to the next one
  FIELD(int, PropID);
  FIELD(int, Level);
  NAMES(std::string, Use, "thing,count");  // "20290011,3": a thing and how many
  FIELD(float, SuccessRate);               // 0.5: every second time
  FIELD(float, Prop);                      // 0.02: 2 % more
  FIELD(int, KeepLevel);                   // below which a failure never takes it
  FIELD(int, ProType);                     // which of the two captions says what the bonus is
  FIELD(int, MoneyUse);                    // gold that keeps the level when it fails
  bool CanFall() const { return SuccessRate < 1 && Level > KeepLevel; }  // else gold would keep nothing
};
class RefinePropCfgLoader : public GroupsOf<RefinePropCfg, "refine_prop_cfg", &RefinePropCfg::PropID> {
 public:
  Row<RefinePropCfg> GetCfg(int list, int level) const;  // none above the highest
};

// ---- soul casting: levels in bands, each of which is a stage with formulas of its own

struct InspiritMainCfg {
  FIELD(int, EquipType);                    // the place
  FIELD(int, Level1);                       // from this level
  FIELD(int, Level2);                       // to this one
  NAMES(int, PropID, "inspirit_prop_cfg");  // of "inspirit_prop_cfg"
  NAMES(int, Limit, "laojundaochang_cfg");  // the floor of the tower that opens it
};
class InspiritMainCfgLoader : public GroupsOf<InspiritMainCfg, "inspirit_main_cfg", &InspiritMainCfg::EquipType> {
 public:
  Row<InspiritMainCfg> GetCfg(int place, int level) const;
  std::vector<int> GetLimitList(int place) const;
};

struct InspiritPropCfg {
  FIELD(int, ID);
  FIELD(int, Rank);                                     // the stage
  FIELD(std::string, RankLevel);                        // formulas with "Level": the level within the stage,
  FIELD(std::string, Prop);                             // the bonus, 0.02 for 2 %,
  FIELD(std::string, Exp);                              // and what the next cast costs
  NAMES(std::vector<std::string>, suitProp, "bonus;");  // packed properties that the stages open one by one
};
class InspiritPropCfgLoader : public LoaderOf<InspiritPropCfg, "inspirit_prop_cfg"> {
 public:
  Row<InspiritPropCfg> GetCfg(int id) const { return GetConfig(id); }
};

// What so many casts, and refining to that level, add to all that the piece worn there gives: 0.02 for 2 %.
double SmithyShare(int place, int refined, int casts);

// ---- washing: up to four properties more, rolled anew for a price

enum class Wash { Free, Material, Gold, OrangeStone, RedStone };

struct ShopisticaCfg {  // what one way to wash costs when so many lines are kept
  FIELD(int, Equip);                                  // the place
  FIELD(int, WeaponType);
  FIELD(int, Rtype);                                  // a Wash
  NAMES(int, Rprop, "reset_equip_prop");              // the values that can come, in "reset_equip_prop"
  FIELD(int, Lockcount);
  NAMES(std::vector<int>, use1Array, "count;thing");  // how many of the material, and what it is
  FIELD(std::vector<int>, use2Array);                 // gold
  NAMES(std::vector<int>, use3Array, "count;thing");  // orange stones
  NAMES(std::vector<int>, use4Array, "count;thing");  // red stones
  std::pair<int, int> Price() const;   // the thing and how many; below 0 a currency
};
class ShopisticaCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override { ReadBinary<ShopisticaCfg>("reset_equip_main_cfg", {this, &ShopisticaCfgLoader::ReadRow}); }
  using Rows = std::vector<ShopisticaCfg>;
  Row<Rows> GetResetEquip(int place, int weaponType) const { return rows_.Find({place, weaponType}); }
  Row<ShopisticaCfg> Find(int place, int weaponType, Wash way, int kept) const;

 private:
  void ReadRow(ShopisticaCfg& row) { rows_[{row.Equip, row.WeaponType}].push_back(std::move(row)); }
  TableOf<std::pair<int, int>, Rows> rows_;
};

struct RestEquipPropCfg {  // a band of values; the first is plain, each further one of a better colour
  FIELD(int, PropID);
  NAMES(int, Prop, "trait");
  FIELD(int, ValueMin);
  FIELD(int, ValueMax);
  FIELD(int, IsPercent);  // 1: hundredths of a percent
};
class RestEquipPropCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override { ReadBinary<RestEquipPropCfg>("reset_equip_prop", {this, &RestEquipPropCfgLoader::ReadRow}); }
  using Rows = std::vector<RestEquipPropCfg>;
  Row<Rows> GetCfgList(int group, int property) const { return rows_.Find({group, property}); }
  Row<RestEquipPropCfg> GetMinValue(int group, int property) const;  // lasting
  Row<RestEquipPropCfg> GetMaxValue(int group, int property) const;
  std::vector<int> Properties(int group) const;  // that can come

 private:
  void ReadRow(RestEquipPropCfg& row) { rows_[{row.PropID, row.Prop}].push_back(row); }
  TableOf<std::pair<int, int>, Rows> rows_;
};
