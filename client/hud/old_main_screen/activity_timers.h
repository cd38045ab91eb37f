#pragma once  // Old main screen: the game opens CityRoleUIPanel and those beside it, see client/hud/README.md
#include <vector>

#include "base/date_time.h"

// Tells the log when an activity of the day is about to begin, and when it does, for players who may take part.
class ActivityTimers {
 public:
  void Build();   // from the table "active_time_cfg"; whoever has begun is told of once
  void Update();  // every frame

 private:
  struct Timer {
    int type, begin /* seconds of the day */, notice, needLevel;
    std::vector<int> openDays;
  };
  static bool IsArmed(const Timer& timer, DateTime now);
  std::vector<Timer> timers_;
  int second_ = -1;  // of the day, told last
};
