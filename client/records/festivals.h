#pragma once  // To know a player's festival points: FestivalPoints
// To know what the fortune cat has paid: CatPaid
#include "net/wire/said.h"
#include "records/rows.h"

struct FestivalPoints : RecordOf<FestivalPoints> {
  int32_t activity = 0, points = 0;
  RECORD("HolidayPointRec", activity, points);
};

// ---- the fortune cat

struct CatPaid {
  int32_t unused = 0, gold = 0;
  MESSAGE(SERVER_CUSTOM_ACTIVITY_LUCKY_CAT_RATIO, unused, gold);
};
struct CatPayment {
  std::string player;
  int32_t gold = 0;
  WIRE(player, gold);
};
struct CatPayments {  // the latest first
  int32_t unused = 0;
  std::vector<CatPayment> payments;
  MESSAGE(SERVER_CUSTOMMSG_NEW_ACTIVITY_LUCKY_CAT_NOTE_REF, unused, payments);
};
