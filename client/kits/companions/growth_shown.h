#pragma once  // To show what a companion's level gives: GrowthOf, ShowGrowth
// To show the cost of its next step: ShowStepItem, ShowProgress
#include "kits/companions/companion.h"
#include "ui/widgets/shortcuts.h"

// A property that a companion gives: "Attack", "120", and "8" more at the next level. For one that isn't unlocked yet,
// PromiseOf returns the first two.
struct GrowthLine {
  std::string name, value, more;
};
std::vector<GrowthLine> GrowthOf(const Companion& whom);
std::vector<GrowthLine> PromiseOf(const Companion& whom);
// Fills rows with "attribute_name" and "value". `more` is the node for the increase, which may have a "rise" next to
// it.
void ShowGrowth(const Ref<Rect>& rows, const std::vector<GrowthLine>& lines, const std::string& more);

void ShowProgress(WidgetOf<Slider> slider, WidgetOf<Text> text, int64_t has, int64_t needs);

// Shows the cost of a step, and how much of it the player has. The widget has "consume" and "possess", each with an
// "icon" or "item_icon" and a "value".
void ShowStepItem(const ItemInfo& step, const Ref<Rect>& place);
