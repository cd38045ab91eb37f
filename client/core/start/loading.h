#pragma once
#include <string>

#include "base/enum_names.h"

ENUM(LoadingEnum, None = 0, Scene, Config);  // what the loading panel waits for

// What the loading panel shows, without its widgets.
struct LoadingProgress {
  float first, second;  // progress of the two bars; each shows half of the loading
  bool inSecond;        // the moving mark is on the second bar
  std::string percent;
};
LoadingProgress ShareOut(float progress);

std::string LoadingBackground();  // the name of a picture
std::string LoadingTip();         // a random one of twenty tips
