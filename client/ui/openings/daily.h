#pragma once
#include "core/opening.h"

struct TellAboutActivity {
  int activity = 0;
  OPENS("ActivityTipsPanel", activity);
};

struct MakeUpFor {  // what he has missed yesterday
  int activity = 0;
  bool forGold = false;
  int times = 0, vipTimes = 0;
  OPENS("RetrieveNumberPanel", activity, forGold, times, vipTimes);
};
