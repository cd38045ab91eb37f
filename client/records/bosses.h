#pragma once  // To know when bosses return and who has killed them: AskBossTimes, AskBossKillers
// To open the chest of a boss: OpenBossChest
#include "net/wire/said.h"
#include "records/rows.h"

// A boss is identified by the event that leads to it, or by its config ID where the comment says so.

struct EnterBossHouse {
  int32_t event = 0;
  COMMAND(CLIENT_CUSTOMMSG_BOSS_CLONE_ENTER, event);
};

// ---- return times

struct AskBossTimes {
  COMMAND(CLIENT_CUSTOMMSG_BOSS_INTERVAL);
};
struct BossTimes {
  struct Absence {
    int32_t event = 0;
    int64_t until = 0;
    WIRE(event, until);
  };
  std::vector<Absence> away;
  MESSAGE(SERVER_CUSTOMMSG_BOSS_INTERVAL, away);
};
struct AwaitedBosses : RecordOf<AwaitedBosses> {  // bosses whose return the server announces to the player
  int32_t rule = 0;
  RECORD("boss_notice_rec", rule);
};
struct HearOfBoss {  // turns the announcement of a boss on or off; it comes shortly before the boss returns
  int32_t event = 0;
  bool isWanted = false;
  COMMAND(CLIENT_CUSTOMMSG_BOSS_NOTICE, event, isWanted);
};
struct BossComes {
  int32_t event = 0;
  MESSAGE(SERVER_CUSTOMMSG_BOSS_COUNT_DOWN, event);
};

// For these two areas the server only sends the bosses that are there now.
struct AskBossesOfSnow {
  COMMAND(CLIENT_CUSTOMMSG_FROZEN_SNOW_LIVE_BOSS_EVENT_ID);
};
struct BossesOfSnow {
  std::vector<int32_t> events;
  MESSAGE(SERVER_CUSTOMMSG_FROZEN_SNOW_LIVE_BOSS_EVENT_ID, events);
};
struct AskBossesOfTower {
  COMMAND(CLIENT_CUSTOMMSG_LOSE_TOWER_LIVE_BOSS_EVENT_ID);
};
struct BossesOfTower {
  std::vector<int32_t> events;
  MESSAGE(SERVER_CUSTOMMSG_LOSE_TOWER_LIVE_BOSS_EVENT_ID, events);
};

// ---- damage and kills

struct BossDamage : RecordOf<BossDamage> {  // the damage that each player has done to a boss
  int64_t role = 0;
  std::string name;
  int64_t damage = 0;
  RECORD("be_damage_rec", role, name, damage);
};

struct AskBossKillers {
  int32_t boss = 0;  // the config ID
  COMMAND(CLIENT_CUSTOMMSG_WORLD_BOSS_RECORD, boss);
};
struct AskBossKillersOfAll {  // the same, for places where players of all servers meet
  int32_t boss = 0;
  COMMAND(CLIENT_CUSTOMMSG_WORLD_BOSS_RECORD_CROSS, boss);
};
struct BossKillers {  // answers AskBossKillers
  struct Killer {
    std::string time, name;
    WIRE(time, name);
  };
  std::vector<Killer> killers;
  MESSAGE(SERVER_CUSTOMMSG_WORLD_BOSS_INFO, killers);
};
struct AskBossFinds {
  COMMAND(CLIENT_CUSTOMMSG_BOSS_CLONE_RECORD);
};
struct BossFinds {  // rare drops of all bosses, the latest first
  struct Find {
    static constexpr size_t Least = 1;
    std::string date, time, killer;
    int32_t scene = 0, boss = 0, thing = 0;
    int32_t isOnTop = 0;
    WIRE(date, time, killer, scene, boss, thing, isOnTop);
  };
  std::vector<Find> finds;
  MESSAGE(SERVER_CUSTOMMSG_BOSS_CLONE_INFO, finds);
};

// ---- areas where players can't stay: the bosses there have reached their full anger

struct ForbiddenAreaIsAngry {
  MESSAGE(SERVER_CUSTOMMSG_FORBIDDEN_ARENA_REACH_MAX_ANGER);
};
struct LostTowerIsAngry {
  MESSAGE(SERVER_CUSTOMMSG_LOSE_TOWER_REACH_MAX_ANGER);
};
struct FrozenSnowIsAngry {
  MESSAGE(SERVER_CUSTOMMSG_FROZEN_SNOW_REACH_MAX_ANGER);
};

// ---- the chest of a boss

struct OpenBossChest {
  int32_t boss = 0;  // the config ID
  COMMAND(CLIENT_CUSTOMMSG_BUY_BOSS_DEFEAT_COMMON, boss);
};
struct OpenBossChestWell {  // opens it with the better key
  int32_t boss = 0;
  COMMAND(CLIENT_CUSTOMMSG_BUY_BOSS_DEFEAT_EXTREME, boss);
};
struct BuyBossChest {  // lets the player open one more chest today
  int32_t count = 1;
  COMMAND(CLIENT_CUSTOMMSG_BUY_BOSS_DEFEAT_COUNTS, count);
};
struct BossChestOpened {
  std::string things;
  MESSAGE(SERVER_CUSTOMMSG_GET_ITEM_BY_BUY_BOSS_DEFEAT, things);
};
