#pragma once  // To know what a player has claimed of the season pass, how far its tasks are, what its shop has: SeasonLevels, SeasonTasks, SeasonGoods
#include "records/rows.h"

struct SeasonLevels : RecordOf<SeasonLevels> {  // level by level
  int32_t level = 0, claimed = 0;
  std::string prize;  // "20210001,5"; none: ""
  int32_t seniorClaimed = 0;
  std::string seniorPrize;
  RECORD("season_card_level_rec", level, claimed, prize, seniorClaimed, seniorPrize);
};
struct SeasonTasks : RecordOf<SeasonTasks> {
  enum { Running, Done, Claimed };
  int32_t task = 0, weekly = 0, week = 0, condition = 0, exp = 0;
  int32_t tip = 0;  // of an escort: which cart
  int32_t progress = 0, target = 0, times = 0, status = 0;
  RECORD("season_card_task_rec", task, weekly, week, condition, exp, tip, progress, target, times, status);
};
struct SeasonGoods : RecordOf<SeasonGoods> {
  int32_t goods = 0, item = 0, count = 0, price = 0, place = 0;
  int32_t limitType = 0;  // 1: of a week
  int32_t bought = 0, most = 0;
  RECORD("season_card_shop_rec", goods, item, count, price, place, limitType, bought, most);
};
