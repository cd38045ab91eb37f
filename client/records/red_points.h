#pragma once  // To know which red points the server has lit: RedPointStates; panels use ui/red_points/red_points.h
#include "records/rows.h"

struct RedPointStates : RecordOf<RedPointStates> {
  int32_t point = 0, lit = 0;
  std::string details;  // the parts of a list that it concerns: "3,7"
  RECORD("red_point_rec", point, lit, details);
};
