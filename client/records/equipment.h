#pragma once  // To know the levels of the places for equipment: PartLevels
// To know the bonuses of a piece of equipment: AddedProperties, WashedLines, PieceLuck
#include "records/rows.h"

// The levels of the places where equipment is worn. Row 0 is place 1.
struct PartLevels : RecordOf<PartLevels> {
  int32_t part = 0, level = 0, unused = 0;
  float exp = 0;  // towards the next level
  std::array<float, 6> prop{};  // how much the levels add to each property of the piece
  RECORD("part_level_rec", part, level, unused, exp, prop);
};

// The current bonuses of an item, a mount or a companion, by the name of the property. Percentages are fractions.
struct AddedProperties : RecordOf<AddedProperties> {
  std::string property;
  float value = 0;
  RECORD("AddPropRec", property, value);
};

struct WashedLines : RecordOf<WashedLines> {
  int32_t unused = 0, property = 0, value = 0;
  int32_t locked = 0;  // kept by the last reroll
  RECORD("wash_rec", unused, property, value, locked);
};

// The random properties of a piece or of wings.
struct PieceLuck : RecordOf<PieceLuck> {
  int32_t quality = 0;
  int64_t property = 0;  // packed
  RECORD("legend_rec", quality, property);
};
struct WingLuck : RecordOf<WingLuck> {
  int32_t property = 0, value = 0;
  RECORD("WingPropRec", property, value);
};
