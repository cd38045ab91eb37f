#pragma once
#include "records/rows.h"

// The old pictures that the player puts together.
struct Pictures : RecordOf<Pictures> {
  int32_t page = 0;
  int32_t pieces = 0;  // a bit each
  RECORD("qmsht_rec", page, pieces);
};
