#pragma once  // To know when activities begin and end: ActivityTimes
#include "records/rows.h"

// The activities of the calendar that the player may take part in, by the server's dates.
struct ActivityTimes : RecordOf<ActivityTimes> {
  int32_t activity = 0, openType = 0;
  double start = 0, end = 0, pickUpUntil = 0;  // rewards can still be taken after its end
  int32_t status = 0;
  RECORD("NewActivityRec", activity, openType, start, end, pickUpUntil, status);
};
