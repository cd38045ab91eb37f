#pragma once
#include "core/texts/language.h"

// Asks before a reward is taken twice, which costs something, until the player doesn't want to be asked again. Each
// panel has one of its own.
class DoubleReward {
 public:
  void Ask(GameItemUtil::Action take);

 private:
  bool DefaultDouble_ = false;
};
