#pragma once
#include "core/config/loader_of.h"

// Souls, worn in a box of seven slots.
struct SoulMainCfg {
  FIELD(int, ID);
  FIELD(std::string, Name);
  FIELD(int, Type);
  FIELD(int, MSType);
  FIELD(int, Position);
  FIELD(int, Level);
  FIELD(int, MaxLevel);
  FIELD(int, AddProp0);
  FIELD(int, AddProp3);
  FIELD(std::string, UpgradeAddProp0);
  FIELD(std::string, UpgradeAddProp3);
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
  FIELD(std::string, ItemBaseTips);
  FIELD(std::string, ItemFunctionTips);
  FIELD(int, DecomposeCapitalType);
  FIELD(int, DecomposeValue);
};
using SoulMainCfgLoader = LoaderOf<SoulMainCfg, "soul_main_cfg">;
