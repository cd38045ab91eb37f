#pragma once
#include <string>
#include <vector>

#include "base/enum_names.h"
#include "things/things.h"

// The tabs of the wardrobe.
ENUM(SeletcType, mount, suit, wing, beauty, cat, weapon);

// The looks of one tab, by their config ids.
struct Looks {
  std::vector<int> all, owned;
  static Looks Of(SeletcType tab);

  int IndexOf(int look) const;  // -1: it isn't there
  bool Owns(int look) const { return std::ranges::find(owned, look) != owned.end(); }
};

// How one is shown in a list, and how much stronger it makes whoever gets it.
struct LookRow {
  ItemLook look;
  int power = 0;
};
LookRow FindLookRow(SeletcType tab, int look);
