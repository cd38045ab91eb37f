/*
 * Resolves what a drop can contain. A drop names lists, a list consists of rows, and each row
 * holds items parsed from its text; an event adds its own items and currencies to those of a drop.
 * The lookups from ID to items return nullopt for an unknown ID, which differs from an empty
 * result. The reverse lookups scan the tables and return 0 if they find nothing.
 */
#include "tables/drops.h"

#include "base/text.h"
#include "tables/number_lists.h"

REGISTER(DropListCfgLoader);
REGISTER(DropMainCfgLoader);
REGISTER(DropShowLoader);
REGISTER(CommonEventDropCfgLoader);

// Reads IDs and counts in turn. An ID without a count is left out.
template <class Texts>
static void AddPairs(std::vector<DropItem>& items, const Texts& texts, int sign = 1, int profession = 0) {
  // Testing i + 1 keeps the read of the count inside the list: "7,2,9" gives two of item 7 and
  // ignores the 9.
  for (size_t i = 0; i + 1 < texts.size(); i += 2)
    items.push_back({.ItemID = sign * ParseInt(texts[i]), .Count = ParseInt(texts[i + 1]), .Prof = profession});
}


void DropListCfg::Init() {
  // Items already in the row take precedence over the text in Drop, and a second call adds no
  // duplicates. Each item carries the row's Prof.
  if (dropItems.empty()) AddPairs(dropItems, SplitList(Drop, ','), 1, Prof);
}

std::optional<std::vector<DropItem>> DropListCfgLoader::GetDropItems(int list) const {
  auto rows = GetConfig(list);
  if (!rows) return std::nullopt;
  std::vector<DropItem> items;
  for (const DropListCfg& row : *rows) items.insert(items.end(), row.dropItems.begin(), row.dropItems.end());
  return items;
}
int DropListCfgLoader::GetIdByItem(int item) const {
  for (auto& [id, rows] : GetData())
    for (const DropListCfg& row : rows)
      if (std::ranges::find(row.dropItems, item, &DropItem::ItemID) != row.dropItems.end()) return id;
  return 0;
}


std::optional<std::vector<Row<DropListCfg>>> DropMainCfgLoader::GetDropList(int drop) const {
  auto rows = GetConfig(drop);
  if (!rows) return std::nullopt;
  std::vector<Row<DropListCfg>> lists;
  for (const DropMainCfg& row : *rows)
    if (auto list = ConfigManager::Get<DropListCfgLoader>()->GetConfig(row.ListID))
      for (auto& entry : *list) lists.push_back(&entry);
  // These point to the rows in the table of lists; they aren't copies.
  return lists;
}
std::optional<std::vector<DropItem>> DropMainCfgLoader::GetDropItems(int drop) const {
  auto lists = GetDropList(drop);
  if (!lists) return std::nullopt;
  std::vector<DropItem> items;
  // Items for all professions are included, so a caller that wants those of one player has to look
  // at Prof.
  for (auto& list : *lists) items.insert(items.end(), list->dropItems.begin(), list->dropItems.end());
  return items;
}
int DropMainCfgLoader::GetIdByItemID(int item) const {
  const int list = ConfigManager::Get<DropListCfgLoader>()->GetIdByItem(item);
  for (auto& [id, rows] : GetData())
    if (std::ranges::find(rows, list, &DropMainCfg::ListID) != rows.end()) return id;
  return 0;
}

// ---- drops that panels show

void DropShowCfg::Init() {
  ParseSource(DropID, dropItems);
  ParseSource(DefeatBoxID, boxItems);
}

void CommonEventDropCfg::Init() {
  // Inside this struct, DropItem is the text column and hides the type of that name. The parts
  // stay texts until GetDropItems pairs them.
  for (std::string_view part : SplitList(DropItem, ',')) dropItemList.emplace_back(part);
  for (std::string_view part : SplitList(DropHuoBi, ',')) dropHuoBiList.emplace_back(part);
}
std::optional<std::vector<DropItem>> CommonEventDropCfgLoader::GetDropItems(int id) const {
  auto row = GetConfig(id);
  if (!row) return std::nullopt;
  // An unknown drop counts as an empty one, so the event's own items and currencies are still
  // returned.
  auto items = ConfigManager::Get<DropMainCfgLoader>()->GetDropItems(row->DropID).value_or(std::vector<DropItem>());
  AddPairs(items, row->dropItemList);
  // The sign keeps currencies apart from items: "2,500" becomes ItemID -2 with a Count of 500.
  AddPairs(items, row->dropHuoBiList, -1);
  return items;
}
