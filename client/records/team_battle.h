#pragma once  // To know who fights in a battle of teams and how well, where everybody is there, who is matched, and its tasks: BattleRanks, BattleObjects
#include "records/rows.h"

constexpr int RedSide = 4, BlueSide = 5;  // "Camp"

// Of the scene.
struct BattleRanks : RecordOf<BattleRanks> {  // a row for each of the ten
  int32_t kills = 0, deaths = 0;
  std::string name;
  int32_t towers = 0, merit = 0, camp = 0, unused = 0;
  int32_t ifWon = 0, ifLost = 0;  // what his side's result makes of it
  int32_t honourLost = 0;         // of who hasn't fought
  RECORD("moba_rank", kills, deaths, name, towers, merit, camp, unused, ifWon, ifLost, honourLost);
};
struct BattleObjects : RecordOf<BattleObjects> {
  int64_t object = 0;
  std::string name;    // of a player, or what it is: "tower_red1"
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
