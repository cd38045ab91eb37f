#pragma once
#include <algorithm>
#include <string>
#include <vector>

#include "base/enum_names.h"

// The tabs of the wardrobe.
ENUM(SeletcType, mount, suit, wing, beauty, cat, weapon);

// The looks of a tab, by config ID.
struct Looks {
  std::vector<int> all, owned;
  static Looks Of(SeletcType tab);

  int IndexOf(int look) const;  // -1: not in the tab
  bool Owns(int look) const { return std::ranges::find(owned, look) != owned.end(); }
};

struct LookRow {  // a look's row in its table
  std::string photo;
  int color = 0, power = 0;  // power: the fight power that the look gives
};
LookRow FindLookRow(SeletcType tab, int look);
