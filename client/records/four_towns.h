#pragma once  // To know whose the strongholds of the four towns are, and how everybody fights for them: StrongholdCamps, TownFighters
#include "records/rows.h"

struct StrongholdCamps : RecordOf<StrongholdCamps> {  // of the scene
  int32_t unused = 0, npc = 0;
  int32_t camp = 0;    // below 1: nobody's
  int32_t health = 0;  // in percent
  int32_t taken = 0;   // somebody has won it
  RECORD("stronghold_camp_rec", unused, npc, camp, health, taken);
};
struct TownFighters : RecordOf<TownFighters> {  // told to everybody who is there, the best first
  int32_t kills = 0, deaths = 0;
  std::string name;
  int32_t strongholds = 0;
  RECORD("vir_city_war_data_rec", kills, deaths, name, strongholds);
};
