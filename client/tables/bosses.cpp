/*
 * Reads the positions of boss rows and selects rows by ID or page. Init turns the texts into
 * vectors, and the queries return pointers to the loader's rows. Pages above 0 list bosses, while
 * other rows describe figures.
 */
#include "tables/bosses.h"

REGISTER(BossCloneLoader);

void BossCloneCfg::Init() {
  auto read = [](const std::string& text) {
    const auto numbers = Split(text, ',');
    return numbers.size() == 3
        ? Vec3(ParseNumber<float>(numbers[0]), ParseNumber<float>(numbers[1]), ParseNumber<float>(numbers[2]))
        : Vec3(0);
  };
  Pos = read(PositionZ);
  HalfPos = read(HalfPositionZ);
  // Only an empty text gives the half turn; one without exactly three numbers gives zeros.
  UIModelRotation = Rotation.empty() ? Vec3(0, -180, 0) : read(Rotation);
}

Row<BossCloneCfg> BossCloneLoader::GetConfigForModel(int id) const {
  auto row = GetConfig(id);
  return row && row->PageType <= 0 ? row : nullptr;
}
std::vector<Row<BossCloneCfg>> BossCloneLoader::GetConfigByPageType(int page) const {
  std::vector<Row<BossCloneCfg>> rows;
  for (auto& [id, row] : GetData())
    if (page > 0 && row.PageType == page) rows.push_back(&row);
  return rows;
}
std::vector<Row<BossCloneCfg>> BossCloneLoader::GetAllConfig() const {
  std::vector<Row<BossCloneCfg>> rows;
  for (auto& [id, row] : GetData()) rows.push_back(&row);
  return rows;
}
std::vector<Row<BossCloneCfg>> BossCloneLoader::GetPageTypes() const {
  std::vector<Row<BossCloneCfg>> pages;
  // Keeps the first row of each page: rows of pages 2, 1, 2 give two results.
  for (auto& [id, row] : GetData())
    if (row.PageType > 0 && std::ranges::find(pages, row.PageType, &BossCloneCfg::PageType) == pages.end())
      pages.push_back(&row);
  return pages;
}
