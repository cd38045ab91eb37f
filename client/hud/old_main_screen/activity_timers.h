#pragma once  // Old main screen: the game opens CityRoleUIPanel and those beside it, see client/hud/README.md
#include <vector>

#include "base/date_time.h"

// Logs when an activity of the day is about to begin, and when it begins, if the player may take part.
class ActivityTimers {
 public:
  void Build();   // reads the table "active_time_cfg"; each activity that has begun is logged once
  void Update();  // to be called every frame

 private:
  struct Timer {
    int type, begin /* seconds of the day */, notice, needLevel;
    std::vector<int> openDays;
  };
  static bool IsArmed(const Timer& timer, DateTime now);
  std::vector<Timer> timers_;
  int second_ = -1;  // the second of the day that was checked last
};
