#pragma once  // To ask about the bosses of the lairs: when they are back, who has killed them; and to open what they leave
#include "net/wire/said.h"
#include "records/rows.h"

// A boss is known by the event that leads to it, or, where it says so, by its config id.

struct EnterBossHouse {
  int32_t event = 0;
  COMMAND(CLIENT_CUSTOMMSG_BOSS_CLONE_ENTER, event);
};

// ---- when they are back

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
struct AwaitedBosses : RecordOf<AwaitedBosses> {  // of which he hears
  int32_t rule = 0;
  RECORD("boss_notice_rec", rule);
};
struct HearOfBoss {  // shortly before it is back
  int32_t event = 0;
  bool isWanted = false;
  COMMAND(CLIENT_CUSTOMMSG_BOSS_NOTICE, event, isWanted);
};
struct BossComes {
  int32_t event = 0;
  MESSAGE(SERVER_CUSTOMMSG_BOSS_COUNT_DOWN, event);
};

// Of two lands the server tells only which are there.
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

// ---- who has hurt them, and killed them

struct BossDamage : RecordOf<BossDamage> {  // of a boss
  int64_t role = 0;
  std::string name;
  int64_t damage = 0;
  RECORD("be_damage_rec", role, name, damage);
};

struct AskBossKillers {
  int32_t boss = 0;  // its config id
  COMMAND(CLIENT_CUSTOMMSG_WORLD_BOSS_RECORD, boss);
};
struct AskBossKillersOfAll {  // people of all servers meet there
  int32_t boss = 0;
  COMMAND(CLIENT_CUSTOMMSG_WORLD_BOSS_RECORD_CROSS, boss);
};
struct BossKillers {  // of the one that was asked about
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
struct BossFinds {  // of any, the latest first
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

// ---- the lands where one may not stay: those who live there are as angry as they get

struct ForbiddenAreaIsAngry {
  MESSAGE(SERVER_CUSTOMMSG_FORBIDDEN_ARENA_REACH_MAX_ANGER);
};
struct LostTowerIsAngry {
  MESSAGE(SERVER_CUSTOMMSG_LOSE_TOWER_REACH_MAX_ANGER);
};
struct FrozenSnowIsAngry {
  MESSAGE(SERVER_CUSTOMMSG_FROZEN_SNOW_REACH_MAX_ANGER);
};

// ---- the chest that a boss leaves

struct OpenBossChest {
  int32_t boss = 0;  // its config id
  COMMAND(CLIENT_CUSTOMMSG_BUY_BOSS_DEFEAT_COMMON, boss);
};
struct OpenBossChestWell {  // with the better key
  int32_t boss = 0;
  COMMAND(CLIENT_CUSTOMMSG_BUY_BOSS_DEFEAT_EXTREME, boss);
};
struct BuyBossChest {  // he may open one more today
  int32_t count = 1;
  COMMAND(CLIENT_CUSTOMMSG_BUY_BOSS_DEFEAT_COUNTS, count);
};
struct BossChestOpened {
  std::string things;
  MESSAGE(SERVER_CUSTOMMSG_GET_ITEM_BY_BUY_BOSS_DEFEAT, things);
};
