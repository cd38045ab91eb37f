#pragma once
#include <algorithm>
#include <string>
#include <vector>

#include "base/enum_names.h"

// The tabs of the wardrobe.
ENUM(SeletcType, mount, suit, wing, beauty, cat, weapon);

// The looks of one tab, by their config ids.
struct Looks {
  std::vector<int> all, owned;
  static Looks Of(SeletcType tab);

  int IndexOf(int look) const;  // -1: it isn't there
  bool Owns(int look) const { return std::ranges::find(owned, look) != owned.end(); }
};

struct LookRow {  // of its table
  std::string photo;
  int color = 0, power = 0;  // the latter for whoever gets it
};
LookRow FindLookRow(SeletcType tab, int look);
