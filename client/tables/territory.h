#pragma once
#include "core/config/loader_of.h"

// The war over the four towns: the camps that fight for their strongholds, and what shows whose one is; the towns;
// settings.
struct TerritoryCampCfg {
  FIELD(int, CampID);
  NAMES(int, EffectID1, "effect");  // around it
  NAMES(int, EffectID2, "effect");  // over its whole field; 0: none
  NAMES(std::string, BornIcon, "picture");
  NAMES(std::string, OccupyIcon, "picture");
};
class TerritoryCampCfgLoader : public LoaderOf<TerritoryCampCfg, "territory_camp_cfg", &TerritoryCampCfg::CampID> {
 public:
  Row<TerritoryCampCfg> GetConfigByCampID(int camp) const;  // what is missing is logged
};

struct TerritoryCityCfg {
  FIELD(int, CityID);
  NAMES(int, TowerID, "npc");                       // its stronghold
  NAMES(int, PrizeMailID, "letter");                // for the members of the guild that holds it
  NAMES(int, BuffID, "buff");                       // as long as it does
  SOURCE_NAMES(std::string, ShowCommonPrize, "thing,");  // "20210001,20280020"
  SOURCE_NAMES(std::string, ShowExclusivePrize, "thing,");
  SOURCE_NAMES(std::string, ShowOutPrize, "thing,");  // of the war as a whole
  FIELD(std::vector<int>, commonList);
  FIELD(std::vector<int>, exclusiveList);
  FIELD(std::vector<int>, outPrizeList);

  void Init();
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
  NAMES(std::string, Value, "any");
};
class TerritoryPublicCfgLoader : public LoaderOf<TerritoryPublicCfg, "territory_public_cfg", &TerritoryPublicCfg::Key> {
 public:
  std::string GetConfigValueByKey(const std::string& key) const;  // "" without it
};
