#pragma once
#include "core/opening.h"

struct TellCatch {
  std::string thing;  // in the format of the tables: "20271011,1"
  OPENS("FishingItemPanel", thing);
};

using Catches = Box<std::vector<std::string>>;
struct SeeWholeCatch {
  int seconds = 0;
  Ref<Catches> things;  // the same ones for each
  OPENS("FishingGetPanel", seconds, things);
};
