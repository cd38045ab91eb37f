#pragma once  // To know what works on somebody, and how long: Buffs
#include "records/rows.h"

// What works on somebody now.
struct Buffs : RecordOf<Buffs> {
  int32_t slot = 0;      // tells two of the same buff apart
  int32_t buff = 0;      // the rule that says what it does
  int64_t duration = 0;  // milliseconds
  int32_t stack = 0;     // how many at once
  int64_t start = 0;     // of the server's time
  int32_t raised = 0;    // hundredths, by the skill that brought it; 0: what its rule says
  std::string name;
  RECORD("buffer_rec", slot, buff, duration, stack, start, raised, name);
};
