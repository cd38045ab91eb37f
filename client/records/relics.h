#pragma once
#include "records/rows.h"

// The player's relics, a row each, in their order. There are none before the first one wakes.
struct Relics : RecordOf<Relics> {
  int32_t active = 0;
  int32_t level = 0;
  int32_t exp = 0;
  int32_t skill = 0;
  RECORD("god_item_rec", active, level, exp, skill);
};
