#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "ui/buttons/auto_raise.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/widgets/shortcuts.h"

// What the pages of heart locks and children have in common. A gain is packed: its first digits say what grows, the
// others how much.

// A gain in its row, and how much more the next level gives; without one there is nothing more.
void ShowGain(
    const Ref<Node>& row, WidgetOf<Text> name, WidgetOf<Node> rises, int64_t now, std::optional<int64_t> next);
// The same while there is nothing yet, of his own or of what his partner shares.
void ShowFirstGain(const Ref<Node>& row, WidgetOf<Text> name, int64_t gain, bool isShared = false);

void ShowProgress(const Ref<Slider>& bar, const Ref<Text>& text, int has, int need);  // to the next level, "20/30"

// An estimate of the power that they add, in rolling digits.
void ShowCouplePower(const Ref<LoopHorizontalScrollView>& digits, const std::vector<int64_t>& gains);

// At level 23 three flowers, or stars, are lit: the first child of each place.
void LightUp(const Ref<Node>& row, int level);
std::string StageText(int stage);

// Whether the next step may be asked for, which takes one such thing. Else it tells why not, and ends what goes on.
bool MayRaise(AutoRaise& raises, bool isHighest, int thing);
