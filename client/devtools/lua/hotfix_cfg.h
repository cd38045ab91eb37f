#pragma once
#include <vector>

#include "base/registry.h"

// The classes whose methods scripts may be allowed to replace one day: all registered ones, except the scripts' own,
// updates, channel kits and some whole features. The game doesn't use this yet.
struct HotfixCfg {
  static std::vector<const ClassInfo*> by_field();  // lasting
};
