#pragma once
#include "core/opening.h"

struct TellFallen {
  std::optional<int> left;  // how often the player may still revive without help
  OPENS("FuhuoPanel", left);
};

struct AwaitRevival {
  std::optional<int> seconds;
  OPENS("ReviveCountdowmPanel", seconds);
};
