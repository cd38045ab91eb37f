#pragma once
#include "tables/become_stronger.h"

// How far the player is in something that makes him stronger: the next goal, what it says about it, and how much power
// he has from it already.
struct StrengthGoal {
  int64_t has = 0, needs = 1;
  std::vector<Variant> advice;  // for the text of the area
  int64_t power = 0;
  bool IsMet() const { return has >= needs; }
};
StrengthGoal GoalOf(const TobestrongCfg& area);
bool AlreadyGet(const TobestrongCfg& area);  // its last goal is met
