#pragma once  // To know how far the places are where things are worn, and what a thing gives: PartLevels, AddedProperties
#include "records/rows.h"

// How far the places are where things are worn, in the order of the places: row 0 is place 1.
struct PartLevels : RecordOf<PartLevels> {
  int32_t part = 0, level = 0, unused = 0;
  float exp = 0;                // towards the next level
  std::array<float, 6> prop{};  // what the levels add to each property of the piece
  RECORD("part_level_rec", part, level, unused, exp, prop);
};

// What a thing, a mount or a companion gives now, by the name of the property; percentages as fractions.
struct AddedProperties : RecordOf<AddedProperties> {
  std::string property;
  float value = 0;
  RECORD("AddPropRec", property, value);
};
