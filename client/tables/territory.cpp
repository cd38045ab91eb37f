/*
 * Looks up the camps, towns and settings of the war, and turns the reward texts of a town into
 * lists of numbers. Camps and towns are found directly by their own IDs, while questions about a
 * stronghold or buff scan the towns.
 */
#include "tables/territory.h"

#include "base/text.h"
#include "tables/number_lists.h"

REGISTER(TerritoryCampCfgLoader);
REGISTER(TerritoryCityCfgLoader);
REGISTER(TerritoryPublicCfgLoader);

Row<TerritoryCampCfg> TerritoryCampCfgLoader::GetConfigByCampID(int camp) const {
  auto row = GetConfig(camp);
  // A missing row is only logged, so the caller still has to check the result.
  if (!row) LogInfo(Format("no camp:{0}", {camp}));
  return row;
}

void TerritoryCityCfg::Init() {
  ParseSource(ShowCommonPrize, commonList);
  ParseSource(ShowExclusivePrize, exclusiveList);
  ParseSource(ShowOutPrize, outPrizeList);
}
Row<TerritoryCityCfg> TerritoryCityCfgLoader::GetConfigByCityID(int city) const {
  auto row = GetConfig(city);
  if (!row) LogInfo(Format("no city:{0}", {city}));
  return row;
}
// The first town with the stronghold wins; an unknown one gives an empty Row.
Row<TerritoryCityCfg> TerritoryCityCfgLoader::GetConfigByTowerID(int tower) const {
  for (auto& [id, city] : GetData())
    if (city.TowerID == tower) return GetConfig(id);
  return {};
}
std::vector<int> TerritoryCityCfgLoader::ShowOutPrizeList() const {
  for (auto& [id, city] : GetData())
    if (!city.outPrizeList.empty()) return city.outPrizeList;
  return {};
}
bool TerritoryCityCfgLoader::IsBufferPrize(int id) const {
  for (auto& [town, city] : GetData())
    if (city.BuffID == id) return true;
  return false;
}

std::string TerritoryPublicCfgLoader::GetConfigValueByKey(const std::string& key) const {
  auto row = GetConfig(key);
  return row ? row->Value : "";
}
