#pragma once  // To know the points that the player has at a festival: FestivalPoints
#include "records/rows.h"

struct FestivalPoints : RecordOf<FestivalPoints> {
  int32_t activity = 0, points = 0;
  RECORD("HolidayPointRec", activity, points);
};
