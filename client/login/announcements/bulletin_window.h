#pragma once
#include "base/date_time.h"

// The time in which notices are shown, from the setting "bulletin_date": "START_END", including both. An invalid date
// counts as the earliest one. If a part is missing, notices are never shown.
struct BulletinWindow {
  BulletinWindow();
  bool IsOpen(DateTime at) const { return at >= start && at <= end; }
  DateTime start{1}, end{0};
  bool isWhole = false;  // both dates are valid; only then do notices open by themselves
};

DateTime LocalNow();  // by the player's clock
