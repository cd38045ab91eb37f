#pragma once
#include <vector>

#include "base/registry.h"

// The classes whose methods a hot fix by script may replace one day: all that are registered, but for the scripts' own,
// updates, channel kits, and some whole features. Nothing in the game reads it yet.
struct HotfixCfg {
  static std::vector<const ClassInfo*> by_field();  // lasting
};
