#pragma once  // To know how far the places are where things are worn, and what a thing gives: PartLevels, AddedProperties, WashedLines, PieceLuck
#include "records/rows.h"

// How far the places are where things are worn, in the order of the places: row 0 is place 1.
struct PartLevels : RecordOf<PartLevels> {
  int32_t part = 0, level = 0, unused = 0;
  float exp = 0;  // towards the next level
  std::array<float, 6> prop{};  // what the levels add to each property of the piece
  RECORD("part_level_rec", part, level, unused, exp, prop);
};

// What a thing, a mount or a companion gives now, by the name of the property; percentages as fractions.
struct AddedProperties : RecordOf<AddedProperties> {
  std::string property;
  float value = 0;
  RECORD("AddPropRec", property, value);
};

struct WashedLines : RecordOf<WashedLines> {
  int32_t unused = 0, property = 0, value = 0;
  int32_t locked = 0;  // the last wash has left it as it was
  RECORD("wash_rec", unused, property, value, locked);
};

// What a piece has by luck, and what wings have.
struct PieceLuck : RecordOf<PieceLuck> {
  int32_t quality = 0;
  int64_t property = 0;  // packed
  RECORD("legend_rec", quality, property);
};
struct WingLuck : RecordOf<WingLuck> {
  int32_t property = 0, value = 0;
  RECORD("WingPropRec", property, value);
};
