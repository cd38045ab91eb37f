#pragma once
#include "records/rows.h"

// The player's weapons with names.
struct GodWeapons : RecordOf<GodWeapons> {
  int32_t weapon = 0;
  int32_t open = 0;
  int32_t level = 0;
  int32_t exp = 0;
  std::array<int64_t, 3> property{};  // packed: what it gives now
  RECORD("fantasy_kongfu_rec", weapon, open, level, exp, property);
};
