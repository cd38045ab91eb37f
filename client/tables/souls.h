#pragma once
#include "tables/treasures.h"

using SoulMainCfg = TreasureCfg<"soul_attribute_formula_cfg">;
using SoulMainCfgLoader = LoaderOf<SoulMainCfg, "soul_main_cfg">;

constexpr int LIFE_STAR_POS = 7;  // the last place of the box is for the star of life alone

struct SoulBoxCfg {  // from which level of the player a slot is open
  FIELD(int, ID);
  NAMES(int, OpenLevel, "level");
  FIELD(int, MsBoxCap);  // the slot, 1 to 7
};
using SoulBoxCfgLoader = LoaderOf<SoulBoxCfg, "soul_open_cfg", &SoulBoxCfg::MsBoxCap>;
// Whether the box has a place for such a soul, or will have one at a later level. `worn` are those that lie there.
bool IsForSoulBox(const SoulMainCfg& soul, const std::vector<int>& worn);

using SoulAttributeFormulaCfgLoader = TreasureFormulaLoader<"soul_attribute_formula_cfg">;

struct PropspiritCfg {  // the training of the spirit: formulas with "Level"
  FIELD(std::string, Exp);  // what the next one costs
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
  Row<PropspiritCfg> GetCfg() const { return rows_.Last(); }  // the only one; none in an empty table

 private:
  void ReadRow(PropspiritCfg& row) { rows_.Set(0, std::move(row)); }
  TableOf<int, PropspiritCfg> rows_;
};
