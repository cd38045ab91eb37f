#pragma once  // What a player has had of the gifts for VIPs, and of what pays back day by day; what he buys there: BuyVipCard, BuyVipEntry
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
struct MonthGold : RecordOf<MonthGold> {  // days from 0, the day of the purchase
  int32_t day = 0, state = 0;
  RECORD("MonthGoldRec", day, state);
};
struct VipGold : RecordOf<VipGold> {  // days 1 to 7 of the week that runs
  int32_t day = 0, state = 0;
  RECORD("VIPGoldRec", day, state);
};

struct VipLimits : RecordOf<VipLimits> {  // what his level lets him do more often, or at all
  int32_t action = 0;  // an ActionType
  int32_t done = 0;  // or bought, since midnight
  int32_t most = 0;
  RECORD("VIPLimitRec", action, done, most);
};

// ---- what he buys, tries and takes

struct BuyVipCard {
  int32_t card = 0;  // 1 to 3: for a month, a season, a year
  COMMAND(CLIENT_CUSTOMMSG_VIP_CARD_BUY, card);
};
struct BeginVipTrial {
  int32_t card = 0;  // 1 to 3, an hour each
  COMMAND(CLIENT_CUSTOMMSG_VIP_PROBATION, card);
};
struct BuyVipGift {  // of a level, once
  int32_t vipLevel = 0;
  COMMAND(CLIENT_CUSTOMMSG_VIP_EXCLUSIVE_GIFT_BAG_BUY, vipLevel);
};
struct TakeDailyVipGift {
  int32_t vipLevel = 0;
  COMMAND(CLIENT_CUSTOMMSG_VIP_DAY_GIFT_BAG_GET, vipLevel);
};
struct BuyVipEntry {  // one more than others have
  int32_t kind = 0;  // an ActionType
  int32_t event = 0;
  COMMAND(CLIENT_CUSTOMMSG_VIP_BUY_EVENT, kind, event);
};
struct BuyMonthGold {
  static constexpr int price = 300, days = 30;  // gold, and for how long it pays back
  COMMAND(CLIENT_CUSTOMMSG_MONTH_CARD_BUY);
};
struct TakeMonthGold {
  int32_t day = 0;
  COMMAND(CLIENT_CUSTOMMSG_MONTH_CARD_GET, day);
};
struct BuyVipGold {
  static constexpr int price = 300, days = 28, fromLevel = 4;  // of VIPs
  COMMAND(CLIENT_CUSTOMMSG_VIP_GOLD_BUY);
};
struct TakeVipGold {
  int32_t day = 0;
  COMMAND(CLIENT_CUSTOMMSG_VIP_GOLD_GET, day);
};
