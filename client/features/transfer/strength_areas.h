#pragma once
#include "tables/become_stronger.h"

// The player's progress in an area that gives fight power: the next goal, the advice for it, and the power that the
// area gives now.
struct StrengthGoal {
  int64_t has = 0, needs = 1;
  std::vector<Variant> advice;  // arguments for the area's text
  int64_t power = 0;
  bool IsMet() const { return has >= needs; }
};
StrengthGoal GoalOf(const TobestrongCfg& area);
bool AlreadyGet(const TobestrongCfg& area);  // the last goal of the area is met
