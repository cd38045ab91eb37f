#pragma once
#include "core/opening.h"

struct SeeRankings {
  std::vector<std::string> empty;  // the records of rankings that are empty
  OPENS("RankMainPanel", empty);
};
