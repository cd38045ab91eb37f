#pragma once
#include "base/date_time.h"

// When the operators want their notices to be seen: the attribute "bulletin_date" of the client
// configuration, "START_END", both included. Without two dates it is never open.
struct BulletinWindow {
  BulletinWindow();
  bool IsOpen(DateTime at) const { return at >= start && at <= end; }
  DateTime start{1}, end{0};
};

DateTime LocalNow();  // as the player's clock shows it
