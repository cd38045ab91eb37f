#pragma once
#include "core/opening.h"

struct TellFallen {
  std::optional<int> left;  // so often he may still stand up by himself
  OPENS("FuhuoPanel", left);
};

struct AwaitRevival {
  std::optional<int> seconds;
  OPENS("ReviveCountdowmPanel", seconds);
};
