/*
 * Finds a picture piece by scanning all items for the text of its place.
 */
#include "tables/debris_items.h"

Row<ItemMainCfg> GetDebrisItemByIndex(int page, int index) {
  // Page 2 and index 3 give "2003"; an index of 1000 would already mean the next page.
  const std::string place = std::to_string(page * 1000 + index);
  Row<ItemMainCfg> piece;
  for (auto& [id, row] : ConfigManager::Get<ItemMainCfgLoader>()->GetData())
    if (row.Script == "Qmsht" && row.CustomArgs == place) piece = &row;
  return piece;
}
