#pragma once
#include "core/opening.h"

struct SeeFestival {
  int activity = 0;
  OPENS("FestivalActivityPanel", activity);
};

struct MakeUpForDay {  // that he hasn't signed in
  int price = 0, activity = 0, part = 0;
  OPENS("InquireInformationUIPanel", price, activity, part);
};
