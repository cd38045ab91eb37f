/*
 * Searches the item table, adds items defined by rules to it, and turns texts of prices and
 * rewards into lists. The readers of such texts build on each other: MoneyIn calls
 * AnalyseItemString, which calls the list form of SerializeItemString, which reads each entry with
 * the form for a single item. Things::Text goes the opposite way and writes a list in the same
 * notation.
 */
#include "tables/items.h"

#include "tables/rules.h"
#include "tables/things.h"

REGISTER(ItemMainCfgLoader);
REGISTER(CapitalCfgLoader);
REGISTER(CommonConsumeLoader);

Row<ItemMainCfg> ItemMainCfgLoader::FindItemByTypeMaxLevel(int type, int level) const {
  Row<ItemMainCfg> best;
  // Only a strictly higher NeedLevel replaces the best row, so the first of equals stays. For
  // level 25, rows needing 10, 20 and 30 give the one with 20.
  for (auto& [id, row] : GetData())
    if (row.Type == type && row.NeedLevel <= level && (!best || row.NeedLevel > best->NeedLevel)) best = &row;
  return best;
}

// Lists can't be set by a rule.
void ItemMainCfgLoader::AddConfigByConfig(const RuleCfg& rule) {
  ItemMainCfg row;
  for (const Field& field : Members::Of<ItemMainCfg>().declared) {
    const std::string& text = rule.GetProp(field.name);
    // A property that the rule leaves out keeps the default of the new row.
    if (text.empty()) continue;
    if (field.In(row) == &row.ExpJadeInfoList || field.In(row) == &row.DecomposeItems)
      UnsupportedField(*field.type->type);
    else field.type->parse(text, field.In(row));
  }
  if (!GetConfig(row.ID)) ReadRow(row);
}

void CommonConsumeLoader::ReadRow(ConsumeInfo& row) {
  // The texts are only parsed while the lists are empty, so a list that the row already brings is
  // kept.
  if (row.capitals.empty()) Parse(row.Capital, row.capitals);
  if (row.items.empty()) Parse(row.Item, row.items);
  LoaderOf::ReadRow(row);
}

int ItemMainCfgLoader::GetCapitalIdByType(int currency) const {
  for (auto& [id, row] : GetData())
    if (row.CapitalType == currency) return id;
  return 0;
}

namespace GameItemUtil {
bool SerializeItemString(std::string_view item, int& id, int& count) {
  id = count = 0;
  const auto parts = Split(item, ',');
  // Anything but two parts fails and leaves both numbers 0: "1001,2" is read, "1001" is not.
  if (item.empty() || parts.size() != 2) return false;
  id = ParseInt(parts[0]);
  count = ParseInt(parts[1]);
  return true;
}
bool SerializeItemString(std::string_view items, std::vector<DropItem>& list) {
  list.clear();
  // Malformed entries are skipped without failing the whole list: "1001,2;7;1002,5" gives two
  // items.
  for (std::string_view entry : Split(items, ';'))
    if (DropItem item; SerializeItemString(entry, item.ItemID, item.Count)) list.push_back(item);
  return true;
}
Things AnalyseItemString(std::string_view items) {
  std::vector<DropItem> list;
  SerializeItemString(items, list);
  Things sums;
  sums.Add(list);
  return sums;
}
}  // namespace GameItemUtil

Things MoneyIn(std::string_view price) {
  Things money = GameItemUtil::AnalyseItemString(price);
  // The first number of each entry is a currency type here, so it is replaced by the thing that
  // stands for that currency.
  for (ThingCount& each : money) each.thing = ThingOf(CapitalType(each.thing));
  return money;
}
Things ForProfession(const std::vector<DropItem>& list, int profession) {
  Things his;
  for (const DropItem& each : list)
    if (each.Prof == 0 || each.Prof == profession) his.push_back(each);
  return his;
}
std::string Things::Text() const {
  std::string text;
  // The separator precedes every entry except the first, so the text neither starts nor ends with
  // ";".
  for (auto [thing, count] : *this) text += Format("{0}{1},{2}", {text.empty() ? "" : ";", thing, count});
  return text;
}
