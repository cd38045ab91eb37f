#pragma once
#include "ui/lists/loop_scroll_view.h"
#include "ui/motion/digit_wheel.h"

class CityPanelFightPowerCell : public LoopViewPoolCell {};  // a digit of the player's fight power

// A number in a list of digits, shown at once or with rolling digits. The last digit rolls longest.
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
