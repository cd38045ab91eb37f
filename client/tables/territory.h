#pragma once
#include "core/config/loader_of.h"

// The war over the four towns: the camps that fight for their strongholds, and what shows whose one is; the towns;
// settings.
struct TerritoryCampCfg {
  FIELD(int, CampID);
  FIELD(int, EffectID1);  // around it
  FIELD(int, EffectID2);  // over its whole field; 0: none
  FIELD(std::string, BornIcon);
  FIELD(std::string, OccupyIcon);
};
class TerritoryCampCfgLoader : public LoaderOf<TerritoryCampCfg, "territory_camp_cfg", &TerritoryCampCfg::CampID> {
 public:
  Row<TerritoryCampCfg> GetConfigByCampID(int camp) const;  // what is missing is logged
};

struct TerritoryCityCfg {
  FIELD(int, CityID);
  FIELD(int, TowerID);      // its stronghold
  FIELD(int, PrizeMailID);  // for the members of the guild that holds it
  FIELD(int, BuffID);       // as long as it does
  FIELD(std::vector<int>, commonList);
  FIELD(std::vector<int>, exclusiveList);
  FIELD(std::vector<int>, outPrizeList);  // of the war as a whole
};
class TerritoryCityCfgLoader : public LoaderOf<TerritoryCityCfg, "territory_city_cfg", &TerritoryCityCfg::CityID> {
 public:
  Row<TerritoryCityCfg> GetConfigByCityID(int city) const;  // what is missing is logged
  Row<TerritoryCityCfg> GetConfigByTowerID(int tower) const;
  std::vector<int> ShowOutPrizeList() const;  // of the first that has one
  bool IsBufferPrize(int id) const;  // lasting
};

struct TerritoryPublicCfg {
  FIELD(std::string, Key);
  FIELD(std::string, Value);
};
class TerritoryPublicCfgLoader : public LoaderOf<TerritoryPublicCfg, "territory_public_cfg", &TerritoryPublicCfg::Key> {
 public:
  std::string GetConfigValueByKey(const std::string& key) const;  // "" without it
};
