#include "tables/become_stronger.h"

#include "tables/number_lists.h"

REGISTER(TobestrongCfgLoader);

void TobestrongCfg::Init() { typeList = NumberLists(Goals); }

std::vector<Row<TobestrongCfg>> TobestrongCfgLoader::GetList() const {
  std::vector<Row<TobestrongCfg>> rows;
  for (auto& [id, row] : GetData()) rows.push_back(&row);
  return rows;
}
