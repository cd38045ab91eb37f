#pragma once
#include "core/opening.h"

struct SeeRankings {
  std::vector<std::string> empty;  // the records of those that nobody is in
  OPENS("RankMainPanel", empty);
};
