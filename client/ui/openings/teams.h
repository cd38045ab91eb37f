#pragma once
#include "core/opening.h"

struct SeeTeamsFor {
  std::optional<int> event, other;  // if both are set, `other` counts
  OPENS("TeamsPanel", event, other);
};
