/*
 * Builds the text that says what an item does. Gear is answered with the lines of its properties;
 * another item goes through its tips key, the language table and a formula worked out for the main
 * player.
 */
#include "kits/shop/uses.h"

#include "core/texts/language.h"
#include "net/net_object_manager.h"
#include "tables/equipment.h"
#include "tables/formula_parser.h"
#include "tables/items.h"
#include "tables/property_texts.h"
#include "things/things.h"

static std::string GainsOf(const EquipMainCfg& piece) {
  std::string lines;
  // A gain of 0 or less, or one without a format, adds no line.
  for (int64_t gain : {piece.AddProp0, piece.AddProp1, piece.AddProp2, piece.AddProp3, piece.AddProp4, piece.AddProp5})
    if (auto line = gain > 0 ? GameItemUtil::GetPropertyFullFormat(gain, "{0} +{1}", 2) : std::nullopt)
      lines += (lines.empty() ? "" : "\n") + *line;
  return lines;
}

std::string UseOf(int id) {
  if (auto piece = FindPiece(id)) return GainsOf(*piece);
  auto item = GameItemUtil::GetItemMainCfg(id);
  if (!item || item->ItemFunctionTips.empty() || item->ItemFunctionTips.find(',') != std::string::npos) return "";
  const int64_t value =
      item->CustomArgs.empty() ? 0 : int64_t(FormulaParserManager::CalcFormula(MainPlayer(), item->CustomArgs));
  std::string words = GameItemUtil::GetLanguage(item->ItemFunctionTips);
  // One value is passed below, so {1} would have nothing to fill it.
  if (words.find("{1") != words.npos)  // the text shows the content of a used item; for a new one there is another text
    words = GameItemUtil::GetLanguage(item->ItemFunctionTips + "_new");
  return Format(ReplaceAll(std::move(words), "\\n", "\n"), {value});
}
