#pragma once
#include "records/rows.h"

// All dragons, also those that sleep.
struct Dragons : RecordOf<Dragons> {
  int32_t dragon = 0;
  int32_t level = 0;
  int32_t unlocked = 0;
  RECORD("dragon_rec", dragon, level, unlocked);
};
