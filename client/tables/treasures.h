#pragma once  // To know runes and souls, which are worn in boxes and raised by levels: TreasureCfg
#include "core/config/loader_of.h"

template <TableName formulas>  // the table of what its levels add
struct TreasureCfg {
  NAMES(int, ID, "name_*");
  FIELD(std::string, Name);
  FIELD(int, Type);
  FIELD(int, MSType);    // a bit for each kind: no two that share one are worn together
  FIELD(int, Position);  // of a soul
  FIELD(int, Level);
  FIELD(int, MaxLevel);
  NAMES(int64_t, AddProp0, "bonus");
  NAMES(int64_t, AddProp1, "bonus");
  NAMES(int64_t, AddProp2, "bonus");
  NAMES(int64_t, AddProp3, "bonus");
  FIELD(std::string, UpgradeAddProp);
  FIELD(std::string, UpgradeAddProp0);
  FIELD(std::string, UpgradeAddProp1);
  FIELD(std::string, UpgradeAddProp2);
  FIELD(std::string, UpgradeAddProp3);
  FIELD(std::string, Script);
  FIELD(int, Color);
  NAMES(std::string, Photo, "picture");
  NAMES(int, UpCapitalType, "currency");
  FIELD(std::string, UpgradeExp);
  FIELD(int, ResolveID);
  NAMES(int, DropEffectID, "effect");
  NAMES(int, DropEffectID2, "effect");
  FIELD(float, PickupRange);
  FIELD(int, LifeTime);
  NAMES(int, FormulaID, formulas.text);
  NAMES(int, DecomposeCapitalType, "currency");
  FIELD(int, DecomposeValue);
  NAMES(std::string, ItemBaseTips, "text");
  NAMES(std::string, ItemFunctionTips, "text");
  NAMES(std::string, HrefEvent, "link,");
  FIELD(int, PlaceType);
};

struct TreasureFormulaCfg {  // formulas with "Level": what the next level adds to each property
  FIELD(int, FormulaID);
  FIELD(std::string, UpgradeAddProp0);
  FIELD(std::string, UpgradeAddProp1);
  FIELD(std::string, UpgradeAddProp2);
  FIELD(std::string, UpgradeAddProp3);
  std::vector<std::string> UpgradeAddProp() const {
    return {UpgradeAddProp0, UpgradeAddProp1, UpgradeAddProp2, UpgradeAddProp3};
  }
};
template <TableName formulas>
using TreasureFormulaLoader = LoaderOf<TreasureFormulaCfg, formulas, &TreasureFormulaCfg::FormulaID>;
