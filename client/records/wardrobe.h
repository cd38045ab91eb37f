#pragma once
#include "records/rows.h"

// The pieces of fashion that a player has made his own. Each time gives as much as the first one.
struct Fashions : RecordOf<Fashions> {
  static constexpr int Most = 3;
  int32_t fashion = 0;
  int32_t times = 0;
  RECORD("fashion_rec", fashion, times);
};
