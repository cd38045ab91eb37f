#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "ui/buttons/auto_raise.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/widgets/shortcuts.h"

// Shared by the pages of heart locks and children. A gain is a packed number: its first digits are the property, the
// rest is the value.

// Shows a gain in a row, and how much the next level adds. `next` is none at the highest level.
void ShowGain(
    const Ref<Node>& row, WidgetOf<Text> name, WidgetOf<Node> rises, int64_t now, std::optional<int64_t> next);
// The same for a lock or child that doesn't exist yet. `isShared` means that the partner's one gives the gain.
void ShowFirstGain(const Ref<Node>& row, WidgetOf<Text> name, int64_t gain, bool isShared = false);

// The progress to the next level, such as "20/30".
void ShowProgress(const Ref<Slider>& bar, const Ref<Text>& text, int has, int need);

// Shows the estimated fight power of the gains in rolling digits.
void ShowCouplePower(const Ref<LoopHorizontalScrollView>& digits, const std::vector<int64_t>& gains);

// Lights the stars or flowers of a level, three of them for level 23. Each light is the first child of its place.
void LightUp(const Ref<Node>& row, int level);
std::string StageText(int stage);

// True if the player can request the next step, which costs one `thing`. Otherwise tells why not, and stops auto-raise.
bool MayRaise(AutoRaise& raises, bool isHighest, int thing);
