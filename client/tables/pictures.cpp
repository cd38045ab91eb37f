/*
 * Parses picture bonuses, lists the pages of an album and gathers the bonuses that a set of pieces
 * gives.
 */
#include "tables/pictures.h"

#include <algorithm>

#include "base/text.h"
#include "tables/number_lists.h"

REGISTER(QmshtPropCfgLoader);

void QmshtPropCfg::Init() { ParseSource(Prop, propList); }

std::vector<int> QmshtPropCfgLoader::GetPagesByColor(int color) const {
  std::vector<int> pages;
  // Dividing by 1000 drops the piece number: 3000 and 3007 both mean page 3, which is listed once.
  for (auto& [id, row] : GetData())
    if (row.Color == color && std::ranges::find(pages, id / 1000) == pages.end()) pages.push_back(id / 1000);
  return pages;
}
std::vector<int64_t> QmshtPropCfgLoader::GainsOf(int page, int mask) const {
  std::vector<int64_t> gains;
  auto add = [&](const Row<QmshtPropCfg>& row) {
    if (row) gains.insert(gains.end(), row->propList.begin(), row->propList.end());
  };
  // Bit 0 of the mask stands for piece 1.
  for (int piece = 1; piece <= pieces; ++piece)
    if (mask >> (piece - 1) & 1) add(GetDebrisConfigByPageAndIndex(page, piece));
  // All ten bits set make 1023, and 1023 + 1 equals 1 << 10.
  if (mask + 1 == 1 << pieces) add(GetAllUnlockConfigByPage(page));
  return gains;
}
