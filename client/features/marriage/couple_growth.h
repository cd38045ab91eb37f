#pragma once
#include <cstdint>
#include <vector>

#include "ui/lists/loop_scroll_view.h"
#include "ui/widgets/widget_of.h"

// What the pages of heart locks and children have in common: a row for each gain, now and at the next level, and the
// power that they add, in rolling digits.
class CouplePowerCell : public LoopViewPoolCell {};  // one of them

using PackedGains = std::vector<int64_t>;
struct GainSteps {
  PackedGains now, next;  // nothing now: it has not begun; nothing next: it is the last level
  bool isPart = false;    // of another value, in percent: it begins with "0%"
};
void ShowGainSteps(const Ref<Node>& rows, const GainSteps& gains);

void ShowCouplePower(const Ref<LoopHorizontalScrollView>& digits, const PackedGains& gains);

// Ten flowers, or stars: so many of them are lit.
void LightUp(const Ref<Node>& row, int count);
