#pragma once
#include "core/config/loader_of.h"

// Runes, which are stamped into a player's slots.
struct RuneMainCfg {
  FIELD(int, ID);
  FIELD(std::string, Name);
  FIELD(int, Type);
  FIELD(int, MSType);
  FIELD(int, Level);
  FIELD(int, MaxLevel);
  FIELD(int64_t, AddProp0);
  FIELD(int64_t, AddProp1);
  FIELD(int64_t, AddProp2);
  FIELD(int64_t, AddProp3);
  FIELD(std::string, UpgradeAddProp);
  FIELD(std::string, UpgradeAddProp1);
  FIELD(std::string, UpgradeAddProp2);
  FIELD(std::string, Script);
  FIELD(int, Color);
  FIELD(std::string, Photo);
  FIELD(int, UpCapitalType);
  FIELD(std::string, UpgradeExp);
  FIELD(int, ResolveID);
  FIELD(int, DropEffectID);
  FIELD(int, DropEffectID2);
  FIELD(float, PickupRange);
  FIELD(int, LifeTime);
  FIELD(int, FormulaID);
  FIELD(int, DecomposeCapitalType);
  FIELD(int, DecomposeValue);
  FIELD(std::string, ItemFunctionTips);
  FIELD(std::string, HrefEvent);
  FIELD(int, PlaceType);
};

class RuneMainCfgLoader : public LoaderOf<RuneMainCfg, "rune_main_cfg"> {
 public:
  static std::vector<int64_t> GetPropList(const RuneMainCfg& row);  // the packed properties that it gives
};
