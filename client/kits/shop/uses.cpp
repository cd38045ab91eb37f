#include "kits/shop/uses.h"

#include "core/texts/language.h"
#include "net/net_object_manager.h"
#include "tables/formula_parser.h"
#include "tables/items.h"
#include "ui/items/things.h"

std::string UseOf(int id) {
  auto item = GameItemUtil::GetItemMainCfg(id);
  if (!item || item->ItemFunctionTips.empty() || item->ItemFunctionTips.find(',') != std::string::npos) return "";
  const int64_t value =
      item->CustomArgs.empty() ? 0 : int64_t(FormulaParserManager::CalcFormula(MainPlayer(), item->CustomArgs));
  return Format(ReplaceAll(GameItemUtil::GetLanguage(item->ItemFunctionTips), "\\n", "\n"), {value});
}
