#pragma once
#include "core/config/loader_of.h"

// How players improve the equipment that they wear: refining, enchanting and rerolling. The levels of places are in
// tables/formulas.h, suits in tables/suits.h.

// ---- refining, by the place where a piece is worn

struct RefineMainCfg {
  FIELD(int, EquipType);                    // the place, see EquipBox
  FIELD(int, RefingType);                   // 1 the piece, 2 its gems
  NAMES(int, PropList, "refine_prop_cfg");  // the levels: rows of "refine_prop_cfg"
};
class RefineMainCfgLoader : public GroupsOf<RefineMainCfg, "refine_main_cfg", &RefineMainCfg::EquipType> {
 public:
  Row<RefineMainCfg> GetCfg(int place, int type) const;
};

struct RefinePropCfg {  // a level, and the step from it to the next one
  FIELD(int, PropID);
  FIELD(int, Level);
  NAMES(std::string, Use, "thing,count");  // an item and its count: "20290011,3"
  FIELD(float, SuccessRate);               // 0.5: half of the attempts succeed
  FIELD(float, Prop);                      // the bonus: 0.02 for 2 %
  FIELD(int, KeepLevel);                   // a failure never lowers the level below this one
  FIELD(int, ProType);                     // which of two captions describes the bonus
  FIELD(int, MoneyUse);                    // gold that keeps the level if the attempt fails
  bool CanFall() const { return SuccessRate < 1 && Level > KeepLevel; }  // without this, gold would protect nothing
};
class RefinePropCfgLoader : public GroupsOf<RefinePropCfg, "refine_prop_cfg", &RefinePropCfg::PropID> {
 public:
  Row<RefinePropCfg> GetCfg(int list, int level) const;  // none above the highest level
};

// ---- enchanting: levels are grouped into stages with formulas of their own

struct InspiritMainCfg {
  FIELD(int, EquipType);                    // the place where a piece is worn
  FIELD(int, Level1);                       // the first level of the stage
  FIELD(int, Level2);                       // the last level of the stage
  NAMES(int, PropID, "inspirit_prop_cfg");  // a row of "inspirit_prop_cfg"
  NAMES(int, Limit, "laojundaochang_cfg");  // the floor of the tower of trials that unlocks it
};
class InspiritMainCfgLoader : public GroupsOf<InspiritMainCfg, "inspirit_main_cfg", &InspiritMainCfg::EquipType> {
 public:
  Row<InspiritMainCfg> GetCfg(int place, int level) const;
  std::vector<int> GetLimitList(int place) const;
};

struct InspiritPropCfg {
  FIELD(int, ID);
  FIELD(int, Rank);                                     // the stage
  FIELD(std::string, RankLevel);                        // a formula with "Level": the level within the stage
  FIELD(std::string, Prop);                             // a formula with "Level": the bonus, 0.02 for 2 %
  FIELD(std::string, Exp);                              // a formula with "Level": the price of the next cast
  NAMES(std::vector<std::string>, suitProp, "bonus;");  // packed properties; each stage unlocks one more
};
class InspiritPropCfgLoader : public LoaderOf<InspiritPropCfg, "inspirit_prop_cfg"> {
 public:
  Row<InspiritPropCfg> GetCfg(int id) const { return GetConfig(id); }
};

// The bonus of `casts` soul casts and the refining level `refined` on all properties of the piece at `place`: 0.02 for
// 2 %.
double SmithyShare(int place, int refined, int casts);

// ---- rerolling: up to four more properties, chosen at random for a price

enum class Wash { Free, Material, Gold, OrangeStone, RedStone };

struct ShopisticaCfg {  // the price of a reroll, by the number of properties that are kept
  FIELD(int, Equip);                                  // the place where a piece is worn
  FIELD(int, WeaponType);
  FIELD(int, Rtype);                                  // a Wash
  NAMES(int, Rprop, "reset_equip_prop");              // the possible values: rows of "reset_equip_prop"
  FIELD(int, Lockcount);
  NAMES(std::vector<int>, use1Array, "count;thing");  // the material: count, then item
  FIELD(std::vector<int>, use2Array);                 // gold
  NAMES(std::vector<int>, use3Array, "count;thing");  // orange stones: count, then item
  NAMES(std::vector<int>, use4Array, "count;thing");  // red stones: count, then item
  std::pair<int, int> Price() const;   // the item and its count; an item below 0 is a currency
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

struct RestEquipPropCfg {  // a range of values; each further one has a better colour
  FIELD(int, PropID);
  NAMES(int, Prop, "trait");
  FIELD(int, ValueMin);
  FIELD(int, ValueMax);
  FIELD(int, IsPercent);  // 1: the values are hundredths of a percent
};
class RestEquipPropCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override { ReadBinary<RestEquipPropCfg>("reset_equip_prop", {this, &RestEquipPropCfgLoader::ReadRow}); }
  using Rows = std::vector<RestEquipPropCfg>;
  Row<Rows> GetCfgList(int group, int property) const { return rows_.Find({group, property}); }
  Row<RestEquipPropCfg> GetMinValue(int group, int property) const;  // lasting
  Row<RestEquipPropCfg> GetMaxValue(int group, int property) const;
  std::vector<int> Properties(int group) const;  // the properties that can come up

 private:
  void ReadRow(RestEquipPropCfg& row) { rows_[{row.PropID, row.Prop}].push_back(row); }
  TableOf<std::pair<int, int>, Rows> rows_;
};
