#pragma once  // To know who fights in a battle of teams and how well, where everybody is there, who is matched, and its tasks: BattleRanks, BattleObjects; what is said about it: GiveSignal
#include "net/wire/said.h"
#include "records/rows.h"
#include "records/sides.h"

// Of the scene.
struct BattleRanks : RecordOf<BattleRanks> {  // a row for each who fights
  int32_t kills = 0, deaths = 0;
  std::string name;
  int32_t towers = 0, merit = 0, camp = 0, unused = 0;
  int32_t ifWon = 0, ifLost = 0;  // what his side's result makes of it
  int32_t honourLost = 0;  // of who hasn't fought
  RECORD("moba_rank", kills, deaths, name, towers, merit, camp, unused, ifWon, ifLost, honourLost);
};
struct BattleObjects : RecordOf<BattleObjects> {
  int64_t object = 0;
  std::string name;  // of a player, or what it is: "tower_red1"
  int32_t config = 0;  // of a player his role key
  float x = 0, z = 0;
  int32_t health = 0, camp = 0, status = 0;  // 0: it is down
  RECORD("object_sync_rec", object, name, config, x, z, health, camp, status);
};
struct BattlePrizes : RecordOf<BattlePrizes> {
  int32_t unused1 = 0;
  std::string player;
  int32_t unused2 = 0;
  std::string items;  // "20280015,30;20210001,2"
  RECORD("clone_prize_rec", unused1, player, unused2, items);
};

// Of the player.
struct BattleMatch : RecordOf<BattleMatch> {  // who comes, one after the other
  int32_t unused1 = 0;
  int32_t side = 0;  // 1: red
  int32_t unused2 = 0;
  std::string name;
  int32_t roleKey = 0, level = 0, unused3 = 0;
  int32_t sideAtFirst = 0;  // the same
  RECORD("vir_moba_match_rec", unused1, side, unused2, name, roleKey, level, unused3, sideAtFirst);
};
struct BattleTasks : RecordOf<BattleTasks> {
  int32_t task = 0, kind = 0, target = 0, progress = 0;
  int32_t reward = 0;  // so many rungs
  int32_t claimed = 0;
  RECORD("moba_task_rec", task, kind, target, progress, reward, claimed);
};

// ---- before it

struct MatchSearch {
  int32_t isOn = 0;  // above 0
  int32_t event = 0;
  MESSAGE(SERVER_CUSTOMMSG_START_MATCH, isOn, event);
};
struct MatchEnds {
  MESSAGE(SERVER_CUSTOMMSG_REMOVE_MATCH);
};  // it has come to nothing
struct SeeSideSize {
  COMMAND(CLIENT_CUSTOMMSG_REQ_MOBA_MEMBER);
};
struct BattleSideSize {
  int32_t players = 0;
  MESSAGE(SERVER_CUSTOMMSG_RET_MEMBER_COUNT, players);
};
struct SeeSeasonMonth {
  COMMAND(CLIENT_CUSTOMMSG_SERVER_MONTH_COUNT);
};
struct SeasonMonth {
  int32_t month = 0;
  MESSAGE(SERVER_CUSTOMMSG_RET_MONTH_COUNT, month);
};
struct ClaimBattleTask {
  int32_t task = 0;
  COMMAND(CLIENT_CUSTOMMSG_MOBA_TAKE_TASK, task);
};

// ---- in it

struct RaiseOwnMerit {
  COMMAND(CLIENT_CUSTOMMSG_MOBA_LEVEL_UP);
};
struct GiveSignal {  // to his side
  int32_t signal = 0;  // 1: attack, 2: defend, 3: come here
  COMMAND(CLIENT_CUSTOMMSG_MOBA_PROMPT, signal);
};
struct SignalGiven {
  int32_t signal = 0;
  std::string by;
  SUBMESSAGE(SERVER_CUSTOMMSG_MESSAGE, 3, signal, by);
};
struct FelledByUnit {
  std::string fallen;
  int32_t unit = 0;  // its config id; 0: nobody has struck him last
  int32_t away = 0;  // in seconds
  SUBMESSAGE(SERVER_CUSTOMMSG_MESSAGE, 0, fallen, unit, away);
};
struct FelledByPlayer {
  std::string fallen, by;
  int32_t fallenStreak = 0, streak = 0;
  int32_t quick = 0;  // how many he has felled, one soon after the other
  int32_t camp = 0;  // his
  int32_t away = 0;
  int32_t first = 0;  // of the battle: 1 or more
  SUBMESSAGE(SERVER_CUSTOMMSG_MESSAGE, 1, fallen, by, fallenStreak, streak, quick, camp, away, first);
};
struct TowerLost {
  Variant unused = 0;
  int32_t camp = 0;
  SUBMESSAGE(SERVER_CUSTOMMSG_MESSAGE, 2, unused, camp);
};
struct UnitFelled {
  int32_t unit = 0;  // its config id
  Variant unused = 0;
  std::string by;
  SUBMESSAGE(SERVER_CUSTOMMSG_MESSAGE, 4, unit, unused, by);
};
struct TowerRange {  // he comes into the light of that tower
  int64_t tower = 0;
  SUBMESSAGE(SERVER_CUSTOMMSG_MESSAGE, 5, tower);
};
