#pragma once
#include "records/rows.h"

// The vessels of souls that the player has woken.
struct Vessels : RecordOf<Vessels> {
  int32_t horcrux = 0;
  int32_t level = 0;                 // 0: it sleeps
  std::array<int32_t, 4> value{};    // its writing, in thousandths: of all that it gives, then of the three others
  RECORD("horcrux_rec", horcrux, level, value);
};
