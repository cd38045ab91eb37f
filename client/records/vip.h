#pragma once  // What a player has had of the gifts for VIPs, and of what pays back day by day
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
