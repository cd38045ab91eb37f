#pragma once
#include "records/rows.h"

// What the player's shield has learned.
struct ShieldSkills : RecordOf<ShieldSkills> {
  int32_t position = 0;
  int32_t level = 0;
  RECORD("shield_skill_rec", position, level);
};
