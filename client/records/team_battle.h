#pragma once  // To know the players, positions and quests of a team battle: BattleRanks, BattleObjects
// To send a signal in a team battle: GiveSignal
#include "net/wire/said.h"
#include "records/rows.h"
#include "records/sides.h"

// Records of the scene.
struct BattleRanks : RecordOf<BattleRanks> {  // a row for each player
  int32_t kills = 0, deaths = 0;
  std::string name;
  int32_t towers = 0, merit = 0, camp = 0, unused = 0;
  int32_t ifWon = 0, ifLost = 0;  // the change of the player's score after a victory and after a defeat
  int32_t honourLost = 0;  // the honour lost by players who didn't fight
  RECORD("moba_rank", kills, deaths, name, towers, merit, camp, unused, ifWon, ifLost, honourLost);
};
struct BattleObjects : RecordOf<BattleObjects> {
  int64_t object = 0;
  std::string name;  // a player's name, or the kind of object, as "tower_red1"
  int32_t config = 0;  // the role key if it is a player
  float x = 0, z = 0;
  int32_t health = 0, camp = 0, status = 0;  // `status` 0: defeated or destroyed
  RECORD("object_sync_rec", object, name, config, x, z, health, camp, status);
};
struct BattlePrizes : RecordOf<BattlePrizes> {
  int32_t unused1 = 0;
  std::string player;
  int32_t unused2 = 0;
  std::string items;  // "20280015,30;20210001,2"
  RECORD("clone_prize_rec", unused1, player, unused2, items);
};

// Records of the player.
struct BattleMatch : RecordOf<BattleMatch> {  // the players matched so far
  int32_t unused1 = 0;
  int32_t side = 0;  // 1: red
  int32_t unused2 = 0;
  std::string name;
  int32_t roleKey = 0, level = 0, unused3 = 0;
  int32_t sideAtFirst = 0;  // the same as `side`
  RECORD("vir_moba_match_rec", unused1, side, unused2, name, roleKey, level, unused3, sideAtFirst);
};
struct BattleTasks : RecordOf<BattleTasks> {
  int32_t task = 0, kind = 0, target = 0, progress = 0;
  int32_t reward = 0;  // in ladder coins
  int32_t claimed = 0;
  RECORD("moba_task_rec", task, kind, target, progress, reward, claimed);
};

// ---- before the battle

struct MatchSearch {
  int32_t isOn = 0;  // above 0: the search runs
  int32_t event = 0;
  MESSAGE(SERVER_CUSTOMMSG_START_MATCH, isOn, event);
};
struct MatchEnds {
  MESSAGE(SERVER_CUSTOMMSG_REMOVE_MATCH);
};  // the search has ended without a match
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

// ---- during the battle

struct RaiseOwnMerit {
  COMMAND(CLIENT_CUSTOMMSG_MOBA_LEVEL_UP);
};
struct GiveSignal {  // to the player's own side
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
  int32_t unit = 0;  // the config ID of the killer; 0: nobody
  int32_t away = 0;  // the seconds until the player returns
  SUBMESSAGE(SERVER_CUSTOMMSG_MESSAGE, 0, fallen, unit, away);
};
struct FelledByPlayer {
  std::string fallen, by;
  int32_t fallenStreak = 0, streak = 0;
  int32_t quick = 0;  // how many players the killer has defeated in quick succession
  int32_t camp = 0;  // the killer's camp
  int32_t away = 0;
  int32_t first = 0;  // 1 and more: the first kill of the battle
  SUBMESSAGE(SERVER_CUSTOMMSG_MESSAGE, 1, fallen, by, fallenStreak, streak, quick, camp, away, first);
};
struct TowerLost {
  Variant unused = 0;
  int32_t camp = 0;
  SUBMESSAGE(SERVER_CUSTOMMSG_MESSAGE, 2, unused, camp);
};
struct UnitFelled {
  int32_t unit = 0;  // the config ID
  Variant unused = 0;
  std::string by;
  SUBMESSAGE(SERVER_CUSTOMMSG_MESSAGE, 4, unit, unused, by);
};
struct TowerRange {  // the player has come into the range of that tower
  int64_t tower = 0;
  SUBMESSAGE(SERVER_CUSTOMMSG_MESSAGE, 5, tower);
};
