/*
 * Calculates the stats and the power of a charm and puts its enchantments into words. The charm's
 * level goes through the formulas of its table row, while an enchantment is a number of
 * thousandths that scales a full bonus. Power brings both together, and ShowWriting fills the four
 * lines that the panels share.
 */
#include "features/vessels/vessels.h"

#include "tables/formula_parser.h"
#include "tables/properties.h"
#include "ui/panel.h"

using namespace GameItemUtil;

constexpr int ofAll = 2;  // the record's column for the bonus on all stats
static int64_t WholeOf(const HorcruxCfg& row, int column) {
  return column == 3 ? row.RProp2 : column == 4 ? row.RProp3 : column == 5 ? row.RProp4 : 0;
}
static float Exactly(const std::string& formula, int level) {
  return FormulaParserManager::CalcFormula({{"HorLevel", float(level)}}, formula);
}
// Drops the fraction, so 12.9 becomes 12. Power uses the exact values instead.
int AtLevel(const std::string& formula, int level) { return int(Exactly(formula, level)); }

std::string Vessel::Written(int column) const {
  if (!row) return "";
  // An enchantment below the initial value is shown as that value: 0 with an initial 100 counts as
  // 10% in column 2.
  const int shown = std::max(own.value[size_t(column - 2)], row->RPropInitial);
  if (column == ofAll) return Variant(float(shown) / 10).ToString() + "%";
  const int64_t whole = WholeOf(*row, column);
  return GetPropValueContent(GetPropertyType(whole), int(float(int64_t(GetPropertyValue(whole)) * shown) / 1000), 1);
}
std::string Vessel::WrittenShare(int column) const {
  if (!row) return "";
  if (!IsWritten(column)) return GetLanguage("text_ui_horcrux_2");
  int share = own.value[size_t(column - 2)];
  // Converts to thousandths of the maximum: 60 of 200 gives 300, shown as 30%. The check avoids a
  // division by zero.
  if (column == ofAll) share = row->RProp1 == 0 ? 0 : share * 1000 / row->RProp1;
  return std::to_string(share / 10) + "%";
}

int Vessel::Power() const {
  const auto levels = Levels();
  if (!levels) return 0;
  // Adds up by name first, so that a stat raised by both level and enchantment enters PowerFrom as
  // one sum.
  std::map<std::string, float> gains;
  const float all = 1 + float(own.value[0]) / 1000;
  for (auto [property, formula] : {std::pair(levels->Prop1, &levels->PropValue1), {levels->Prop2, &levels->PropValue2},
           {levels->Prop3, &levels->PropValue3}})
    gains[GetPropertyName(property)] += all * Exactly(*formula, own.level);
  for (int column = 3; column <= 5; ++column) {
    const int64_t whole = WholeOf(*row, column);
    auto kind = ConfigManager::Get<RolePropCfgLoader>()->GetConfigInfo(GetPropertyType(whole));
    // For a percentage, 500 thousandths of 20 add 0.5 * 20 / 100 = 0.1.
    gains[GetPropertyName(whole)] += float(own.value[size_t(column - 2)]) / 1000 * float(GetPropertyValue(whole)) /
        (kind && kind->IsPercent == 1 ? 100 : 1);
  }
  int power = 0;
  for (auto& [property, value] : gains) power += PowerFrom(property, value);
  return power;
}

void ShowWriting(const Ref<Node>& lines, const char* name, const Vessel& vessel, Color plain, Color written) {
  if (!vessel.row) return;
  for (int i = 0; i < 4; ++i) {
    const int column = i < 3 ? i + 3 : ofAll;
    const Ref<Node> line = lines->Find("Attribute_" + std::to_string(i));
    SetText({line, name},
        column == ofAll ? GetLanguage("text_ui_horcrux_1")
                        : GetPropertyLanguage(WholeOf(*vessel.row, column)).value_or(""));
    SetText({line, "prop_value"}, vessel.Written(column));
    SetText({line, "prop_value_rate"}, vessel.WrittenShare(column));
    for (const char* text : {name, "prop_value", "prop_value_rate"})
      SetTextColor({line, text}, vessel.IsWritten(column) ? written : plain);
  }
}
