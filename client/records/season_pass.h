#pragma once  // To know the season pass of a player: SeasonLevels, SeasonTasks, SeasonGoods
#include "net/wire/said.h"
#include "records/rows.h"

struct SeasonLevels : RecordOf<SeasonLevels> {  // a row for each level
  int32_t level = 0, claimed = 0;
  std::string prize;  // "20210001,5"; "" if there is none
  int32_t seniorClaimed = 0;
  std::string seniorPrize;
  RECORD("season_card_level_rec", level, claimed, prize, seniorClaimed, seniorPrize);
};
struct SeasonTasks : RecordOf<SeasonTasks> {
  enum { Running, Done, Claimed };
  int32_t task = 0, weekly = 0, week = 0, condition = 0, exp = 0;
  int32_t tip = 0;  // for an escort: which cart
  int32_t progress = 0, target = 0, times = 0, status = 0;
  RECORD("season_card_task_rec", task, weekly, week, condition, exp, tip, progress, target, times, status);
};
struct SeasonGoods : RecordOf<SeasonGoods> {
  int32_t goods = 0, item = 0, count = 0, price = 0, place = 0;
  int32_t limitType = 0;  // 1: the limit is for a week
  int32_t bought = 0, most = 0;
  RECORD("season_card_shop_rec", goods, item, count, price, place, limitType, bought, most);
};

struct ClaimSeasonLevel {
  int32_t level = 0;
  bool isSenior = false;  // true: the reward that needs the paid pass
  COMMAND(CLIENT_CUSTOMMSG_SEASON_CARD_GET_REWARD, level, isSenior);
};
struct BuySeasonLevels {
  HowMany count;
  COMMAND(CLIENT_CUSTOMMSG_SEASON_CARD_BUY_LEVEL, count);
};
struct BuySeasonPass {
  int32_t offer = 0;  // 1 or 2
  COMMAND(CLIENT_CUSTOMMSG_SEASON_CARD_BUY_CARD, offer);
};
struct OpenSeasonBox {
  COMMAND(CLIENT_CUSTOMMSG_SEASON_CARD_GET_BOX);
};  // opens the box of the week
struct FinishSeasonTask {
  int32_t task = 0;
  COMMAND(CLIENT_CUSTOMMSG_SEASON_CARD_GET_SEASON_TASK_REWARD, task);
};
struct BuyForSeasonCoins {
  int32_t goods = 0;
  HowMany count;
  COMMAND(CLIENT_CUSTOMMSG_SEASON_CARD_SHOP_BUY, goods, count);
};
struct SeasonPrizes {
  std::string things;  // "20210001,5;20210006,1"
  MESSAGE(SERVER_CUSTOMMSG_GET_ITEM_SEASON_CARD, things);
};
