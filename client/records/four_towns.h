#pragma once  // To know who holds the strongholds of the four towns: StrongholdCamps, SeeTownHolders
// To know how well players fight for the four towns: TownFighters
#include "net/wire/said.h"
#include "records/rows.h"

struct StrongholdCamps : RecordOf<StrongholdCamps> {  // a record of the scene
  int32_t unused = 0, npc = 0;
  int32_t camp = 0;  // below 1: nobody holds it
  int32_t health = 0;  // in percent
  int32_t taken = 0;  // it has been conquered
  RECORD("stronghold_camp_rec", unused, npc, camp, health, taken);
};
struct TownFighters : RecordOf<TownFighters> {  // sent to all players in the scene, the best first
  int32_t kills = 0, deaths = 0;
  std::string name;
  int32_t strongholds = 0;
  RECORD("vir_city_war_data_rec", kills, deaths, name, strongholds);
};

struct SeeTownHolders {
  COMMAND(CLIENT_CUSTOMMSG_CITY_WAR_REQUEST_HISTORY_CITY_OWNER);
};
struct TownHolders {
  struct Entry {
    int32_t town = 0;  // from 1
    std::string guild;
    WIRE(town, guild);
  };
  std::vector<Entry> holders;
  MESSAGE(SERVER_CUSTOM_CITY_WAR_REQUEST_HISTORY_CITY_OWNER_ACK, holders);
};
struct SeeWarGuilds {
  COMMAND(CLIENT_CUSTOMMSG_CITY_WAR_REQUEST_JOIN_GUILD);
};
struct WarGuilds {  // the guilds of the next war
  struct Entry {
    int32_t guild = 0;
    std::string name;
    WIRE(guild, name);
  };
  std::vector<Entry> guilds;
  MESSAGE(SERVER_CUSTOM_CITY_WAR_REQUEST_JOIN_GUILD_ACK, guilds);
};
struct SeeWarResults {
  COMMAND(CLIENT_CUSTOMMSG_CITY_WAR_REQUEST_SETTLEMENT);
};
struct WarResults {
  struct Entry {
    int32_t kills = 0, deaths = 0;
    std::string name;
    int32_t strongholds = 0, camp = 0;
    WIRE(kills, deaths, name, strongholds, camp);
  };
  std::vector<Entry> fighters;  // the best first
  MESSAGE(SERVER_CUSTOM_CITY_WAR_REQUEST_SETTLEMENT_ACK, fighters);
};
