#pragma once  // To know the VIP gifts and investments of a player: VipGiftsTaken, MonthGold, VipGold
// To buy VIP, or something for VIPs: BuyVipCard, BuyVipEntry
#include "net/wire/said.h"
#include "records/rows.h"

struct VipGiftsBought : RecordOf<VipGiftsBought> {
  int32_t vipLevel = 0, bought = 0;
  RECORD("VIPExclusiveGiftRec", vipLevel, bought);
};
struct VipGiftsTaken : RecordOf<VipGiftsTaken> {  // since midnight
  int32_t vipLevel = 0, taken = 0;
  RECORD("VIPDayGiftRec", vipLevel, taken);
};
enum class InvestAwardState { Init = -1, CanGet, HasGet };
struct MonthGold : RecordOf<MonthGold> {  // from day 0, the day of the purchase
  int32_t day = 0, state = 0;
  RECORD("MonthGoldRec", day, state);
};
struct VipGold : RecordOf<VipGold> {  // days 1 to 7 of the current week
  int32_t day = 0, state = 0;
  RECORD("VIPGoldRec", day, state);
};

struct VipLimits : RecordOf<VipLimits> {  // what the player's VIP level allows more often, or at all
  int32_t action = 0;  // an ActionType
  int32_t done = 0;  // used or bought since midnight
  int32_t most = 0;
  RECORD("VIPLimitRec", action, done, most);
};

// ---- requests

struct BuyVipCard {
  int32_t card = 0;  // 1 a month, 2 a season, 3 a year
  COMMAND(CLIENT_CUSTOMMSG_VIP_CARD_BUY, card);
};
struct BeginVipTrial {
  int32_t card = 0;  // 1 to 3; each trial lasts an hour
  COMMAND(CLIENT_CUSTOMMSG_VIP_PROBATION, card);
};
struct BuyVipGift {  // each level's gift can be bought once
  int32_t vipLevel = 0;
  COMMAND(CLIENT_CUSTOMMSG_VIP_EXCLUSIVE_GIFT_BAG_BUY, vipLevel);
};
struct TakeDailyVipGift {
  int32_t vipLevel = 0;
  COMMAND(CLIENT_CUSTOMMSG_VIP_DAY_GIFT_BAG_GET, vipLevel);
};
struct BuyVipEntry {  // buys an additional entry
  int32_t kind = 0;  // an ActionType
  int32_t event = 0;
  COMMAND(CLIENT_CUSTOMMSG_VIP_BUY_EVENT, kind, event);
};
struct BuyMonthGold {
  static constexpr int price = 300, days = 30;  // the price in gold, and the days on which it pays back
  COMMAND(CLIENT_CUSTOMMSG_MONTH_CARD_BUY);
};
struct TakeMonthGold {
  int32_t day = 0;
  COMMAND(CLIENT_CUSTOMMSG_MONTH_CARD_GET, day);
};
struct BuyVipGold {
  static constexpr int price = 300, days = 28, fromLevel = 4;  // `fromLevel` is a VIP level
  COMMAND(CLIENT_CUSTOMMSG_VIP_GOLD_BUY);
};
struct TakeVipGold {
  int32_t day = 0;
  COMMAND(CLIENT_CUSTOMMSG_VIP_GOLD_GET, day);
};
