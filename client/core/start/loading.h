#pragma once
#include <string>

#include "base/enum_names.h"

ENUM(LoadingEnum, None = 0, Scene, Config);  // what the loading panel waits for

// What the loading panel shows, apart from its widgets.
struct LoadingProgress {
  float first, second;  // the two bars, each for one half
  bool inSecond;        // which of them has the moving mark
  std::string percent;
};
LoadingProgress ShareOut(float progress);

std::string LoadingBackground();  // the name of the picture
std::string LoadingTip();         // one of twenty
