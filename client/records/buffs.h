#pragma once  // To know the buffs of a character, and how long they last: Buffs
#include "records/rows.h"

// The current buffs of a character.
struct Buffs : RecordOf<Buffs> {
  int32_t slot = 0;      // distinguishes two buffs of the same kind
  int32_t buff = 0;      // its rule
  int64_t duration = 0;  // in milliseconds
  int32_t stack = 0;     // how many of them at once
  int64_t start = 0;     // in the server's time
  int32_t raised = 0;    // the strength given by the skill, in hundredths; 0: the rule says it
  std::string name;
  RECORD("buffer_rec", slot, buff, duration, stack, start, raised, name);
};
