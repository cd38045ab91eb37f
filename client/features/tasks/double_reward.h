#pragma once
#include "core/texts/language.h"

// Asks whether to take a reward twice for a price, until the player switches the question off. Each panel has its own
// object.
class DoubleReward {
 public:
  void Ask(GameItemUtil::Action take);

 private:
  bool DefaultDouble_ = false;
};
