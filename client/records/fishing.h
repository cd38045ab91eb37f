#pragma once  // Who fishes with whom, and with what
#include <array>

#include "records/rows.h"

struct FishingRooms : RecordOf<FishingRooms> {  // of the scene
  std::array<int64_t, 4> member{};  // the first leads it, and names it; 0: a free place
  std::string name;
  std::string lock;  // "" when everybody may come in; the word itself stays with the server
  RECORD("go_fishing_room_list_rec", member, name, lock);

  int64_t Leader() const { return member[0]; }
  bool Has(int64_t role) const { return role > 0 && std::ranges::count(member, role) > 0; }
  int Count() const { return int(std::ranges::count_if(member, [](int64_t role) { return role > 0; })); }
};

struct FishingGear : RecordOf<FishingGear> {  // one row: what somebody fishes with, and how many catches it still holds
  int32_t rod = 0, rodLeft = 0, hook = 0, hookLeft = 0, bait = 0, baitLeft = 0;
  RECORD("fishing_gear_rec", rod, rodLeft, hook, hookLeft, bait, baitLeft);
};

enum class FishingPart { Rod = 3300, Hook = 3301, Bait = 3302 };  // the type of such things
