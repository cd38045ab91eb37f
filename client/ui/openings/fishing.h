#pragma once
#include "core/opening.h"

struct TellCatch {
  std::string thing;
  OPENS("FishingItemPanel", thing);
};

struct SeeWholeCatch {
  int seconds = 0;
  std::string things;
  OPENS("FishingGetPanel", seconds, things);
};
