#pragma once  // To show what somebody who grows is worth, and what his next step takes: GrowthOf, ShowProgress, ShowStepItem
#include "kits/companions/companion.h"
#include "ui/widgets/shortcuts.h"

// What he gives: "Attack", "120", and "8" that his next level adds. Who isn't won yet promises the first two.
struct GrowthLine {
  std::string name, value, more;
};
std::vector<GrowthLine> GrowthOf(const Companion& whom);
std::vector<GrowthLine> PromiseOf(const Companion& whom);
// In rows with "attribute_name" and "value", and `more` for what is added, which may have a "rise" beside it.
void ShowGrowth(const Ref<Rect>& rows, const std::vector<GrowthLine>& lines, const std::string& more);

void ShowProgress(WidgetOf<Slider> slider, WidgetOf<Text> text, int64_t has, int64_t needs);

// What a step takes, and how much of it he has. The widget has "consume" and "possess", each an "icon" or "item_icon" and a "value".
void ShowStepItem(const ItemInfo& step, const Ref<Rect>& place);
