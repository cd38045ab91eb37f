#pragma once  // To know which titles the player has: Titles
#include "records/rows.h"

// The titles that the player has.
struct Titles : RecordOf<Titles> {
  int32_t title = 0;
  int64_t until = 0;  // 0: for good
  RECORD("title_rec", title, until);
};
