#pragma once
#include "records/rows.h"

// What the player has bought of goods that are limited, since midnight and since Monday.
struct StoreDayLimits : RecordOf<StoreDayLimits> {
  int32_t row = 0, bought = 0, unused = 0, most = 0;
  RECORD("store_buy_limit_rec", row, bought, unused, most);
};
struct StoreWeekLimits : RecordOf<StoreWeekLimits> {
  int32_t row = 0, bought = 0, unused = 0, most = 0;
  RECORD("store_week_buy_limit_rec", row, bought, unused, most);
};
