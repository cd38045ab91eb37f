/*
 * Lists the table's rows in the order held, as pointers into the loader's data.
 */
#include "tables/become_stronger.h"

REGISTER(TobestrongCfgLoader);

std::vector<Row<TobestrongCfg>> TobestrongCfgLoader::GetList() const {
  std::vector<Row<TobestrongCfg>> rows;
  for (auto& [id, row] : GetData()) rows.push_back(&row);
  return rows;
}
