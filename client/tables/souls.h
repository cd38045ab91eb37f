#pragma once
#include <array>

#include "core/config/loader_of.h"

// Souls. Players wear them in a box of seven slots.
struct SoulMainCfg {
  NAMES(int, ID, "name_*");
  FIELD(std::string, Name);
  FIELD(int, Type);
  FIELD(int, MSType);
  FIELD(int, Position);
  FIELD(int, Level);
  FIELD(int, MaxLevel);
  NAMES(int, AddProp0, "bonus");
  NAMES(int, AddProp1, "bonus");
  NAMES(int, AddProp2, "bonus");
  NAMES(int, AddProp3, "bonus");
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
  NAMES(int, FormulaID, "soul_attribute_formula_cfg");
  NAMES(std::string, ItemBaseTips, "text");
  NAMES(std::string, ItemFunctionTips, "text");
  NAMES(int, DecomposeCapitalType, "currency");
  FIELD(int, DecomposeValue);
};
using SoulMainCfgLoader = LoaderOf<SoulMainCfg, "soul_main_cfg">;

constexpr int LIFE_STAR_POS = 7;  // the last slot of the box is only for the star of life

struct SoulBoxCfg {  // the player level at which a slot opens
  FIELD(int, ID);
  NAMES(int, OpenLevel, "level");
  FIELD(int, MsBoxCap);  // the slot, 1 to 7
};
using SoulBoxCfgLoader = LoaderOf<SoulBoxCfg, "soul_open_cfg", &SoulBoxCfg::MsBoxCap>;
// True if the box has a place for the soul, or will have one at a higher level. `worn` are the souls in the box.
bool IsForSoulBox(const SoulMainCfg& soul, const std::vector<int>& worn);

struct SoulAttributeFormulaCfg {  // formulas with "Level": the bonuses of a soul's level
  FIELD(int, FormulaID);
  FIELD(std::string, UpgradeAddProp0);
  FIELD(std::string, UpgradeAddProp1);
  FIELD(std::string, UpgradeAddProp2);
  FIELD(std::string, UpgradeAddProp3);
  std::array<std::string, 4> UpgradeAddProp() const {
    return {UpgradeAddProp0, UpgradeAddProp1, UpgradeAddProp2, UpgradeAddProp3};
  }
};
using SoulAttributeFormulaCfgLoader =
    LoaderOf<SoulAttributeFormulaCfg, "soul_attribute_formula_cfg", &SoulAttributeFormulaCfg::FormulaID>;

struct PropspiritCfg {  // the training of the spirit: formulas with "Level"
  FIELD(std::string, Exp);  // the price of the next level
  NAMES(int, PropName1, "trait");
  FIELD(std::string, Prop1);
  NAMES(int, PropName2, "trait");
  FIELD(std::string, Prop2);
  NAMES(int, PropName3, "trait");
  FIELD(std::string, Prop3);
};
class PropspiritCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override { ReadBinary<PropspiritCfg>("prospirit_cfg", {this, &PropspiritCfgLoader::ReadRow}); }
  Row<PropspiritCfg> GetCfg() const { return rows_.Last(); }  // the only row; none if the table is empty

 private:
  void ReadRow(PropspiritCfg& row) { rows_.Set(0, std::move(row)); }
  TableOf<int, PropspiritCfg> rows_;
};
