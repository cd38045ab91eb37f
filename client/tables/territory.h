#pragma once
#include "core/config/loader_of.h"

// The camps that fight for strongholds, and what shows whose one is.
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
