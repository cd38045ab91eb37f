#pragma once
#include "ui/lists/loop_scroll_view.h"
#include "ui/motion/digit_wheel.h"

class CityPanelFightPowerCell : public LoopViewPoolCell {};  // a digit of the player's fight power

// On a list of digits, these or the hero's own: shows a number, at once or rolling, the last digit longest.
//
//   node->GetOrAdd<PowerDigits>()->Show(ui.m_fightPowerScrollView, player->GetPropInt(prop::FightPower), true);
class PowerDigits : public Component {
 public:
  void Show(const Ref<LoopHorizontalScrollView>& list, int64_t power, bool immediate);

 private:
  void ShowDigit(Ref<LoopViewPoolCell> cell, int index);
  std::string digits_;
  bool immediate_ = true;
};
