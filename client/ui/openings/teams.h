#pragma once
#include "core/opening.h"

struct SeeTeamsFor {
  std::optional<int> event, other;  // the latter counts, where there are two
  OPENS("TeamsPanel", event, other);
};
