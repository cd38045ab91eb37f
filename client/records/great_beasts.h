#pragma once
#include "records/rows.h"

// What great beasts wear: for each place of theirs where the piece lies among all that are worn.
struct BeastGear : RecordOf<BeastGear> {
  int32_t position = 0;            // the beast's, among the player's
  std::array<int32_t, 5> slot{};   // 0, or where nothing lies: it wears nothing there
  RECORD("god_beast_equip_rec", position, slot);
};
