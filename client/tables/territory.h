#pragma once
#include "core/config/loader_of.h"

// The war for the four towns: the camps that fight for the strongholds and the effects that show who holds one, the
// towns, and the settings.
struct TerritoryCampCfg {
  FIELD(int, CampID);
  NAMES(int, EffectID1, "effect");  // shown around the stronghold
  NAMES(int, EffectID2, "effect");  // shown over its whole field; 0: none
  NAMES(std::string, BornIcon, "picture");
  NAMES(std::string, OccupyIcon, "picture");
};
class TerritoryCampCfgLoader : public LoaderOf<TerritoryCampCfg, "territory_camp_cfg", &TerritoryCampCfg::CampID> {
 public:
  Row<TerritoryCampCfg> GetConfigByCampID(int camp) const;  // logs a missing row
};

struct TerritoryCityCfg {
  FIELD(int, CityID);
  NAMES(int, TowerID, "npc");                       // the stronghold of the town
  NAMES(int, PrizeMailID, "letter");                // sent to the members of the guild that holds the town
  NAMES(int, BuffID, "buff");                       // for the members of the guild, as long as it holds the town
  SOURCE_NAMES(std::string, ShowCommonPrize, "thing,");  // "20210001,20280020"
  SOURCE_NAMES(std::string, ShowExclusivePrize, "thing,");
  SOURCE_NAMES(std::string, ShowOutPrize, "thing,");  // the rewards of the whole war
  FIELD(std::vector<int>, commonList);
  FIELD(std::vector<int>, exclusiveList);
  FIELD(std::vector<int>, outPrizeList);

  void Init();
};
class TerritoryCityCfgLoader : public LoaderOf<TerritoryCityCfg, "territory_city_cfg", &TerritoryCityCfg::CityID> {
 public:
  Row<TerritoryCityCfg> GetConfigByCityID(int city) const;  // logs a missing row
  Row<TerritoryCityCfg> GetConfigByTowerID(int tower) const;
  std::vector<int> ShowOutPrizeList() const;  // those of the first row that has any
  bool IsBufferPrize(int id) const;
};

struct TerritoryPublicCfg {
  FIELD(std::string, Key);
  NAMES(std::string, Value, "any");
};
class TerritoryPublicCfgLoader : public LoaderOf<TerritoryPublicCfg, "territory_public_cfg", &TerritoryPublicCfg::Key> {
 public:
  std::string GetConfigValueByKey(const std::string& key) const;  // "" if there is none
};
