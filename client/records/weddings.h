#pragma once  // What a wedding's scene keeps: who has wished the couple what, and who has been to which table
#include "records/rows.h"

struct Blessings : RecordOf<Blessings> {
  int32_t gift = 0, position = 0;  // its type, and its place among those, from 1 on
  std::string name, otherName;    // the guest, and for whom it is
  double time = 0;                // in days since 30 December 1899
  RECORD("mar_blessing_rec", gift, position, name, otherName, time);
};
struct FeastTouches : RecordOf<FeastTouches> {
  std::string role;
  int64_t npc = 0;  // its config id
  int32_t touches = 0;
  RECORD("touch_count_scene_rec", role, npc, touches);
};
// The same of somebody who serves there: a row for each time.
struct OwnTouches : RecordOf<OwnTouches> {
  std::string role;
  RECORD("touch_count_rec", role);
};
