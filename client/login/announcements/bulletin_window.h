#pragma once
#include "base/date_time.h"

// When the operators want their notices to be seen: the attribute "bulletin_date" of the client
// configuration, "START_END", both included. A date that cannot be read is the earliest one; without two parts it is
// never open.
struct BulletinWindow {
  BulletinWindow();
  bool IsOpen(DateTime at) const { return at >= start && at <= end; }
  DateTime start{1}, end{0};
  bool isWhole = false;  // both dates can be read: only then the notices come by themselves
};

DateTime LocalNow();  // as the player's clock shows it
