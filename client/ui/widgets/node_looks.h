#pragma once  // To show so many children of a row, turn a node, move a slider slowly: small things done with nodes
#include "core/timers/object_timer.h"
#include "platform/widgets/slider.h"
#include "ui/buttons/trigger_listener.h"
#include "ui/look/narrow_layout.h"
#include "ui/widgets/widget_of.h"

// Small things that many screens do with their nodes.

// Shows the first `count` children of a row and hides the others; those that are missing are made like the first.
Refs<Node> ShowChildren(const Ref<Node>& row, int count);
// The same where the row is empty at first: its children are made like a pattern beside it.
Refs<Node> ShowCopies(const Ref<Node>& row, const Ref<Node>& pattern, int count);
// The same where children are known by their numbers: "item_0", "item_1" … for "item_{0}", or from another one on.
Refs<Node> ShowNumbered(WidgetOf<Node> row, const std::string& name, int count, int from = 0);
// The same where a sheet names each of them: those that are missing are made like the last.
template <class T>
void AddMissing(Refs<T>& parts, size_t count) {
  while (!parts.empty() && parts.size() < count)
    parts.push_back(WidgetOf<T>(NarrowLayout::CopyBeside(WidgetOf<Node>(parts.back()))));
}
// Of a cell with a button: it looks chosen, or no longer does. Nobody is told.
void SetSelected(WidgetOf<TriggerListener> button, bool selected);

namespace GameItemUtil {
void SetOrient(const Ref<Node>& node, float radians);  // an orientation as entities have it
// Lasting: the slider grows from one value to the other; when that is lower, past its end and on from the beginning.
void SetSliderSlowMotion(const Ref<ObjectTimer>& timer, const Ref<Slider>& slider, float startValue, float endValue);
}  // namespace GameItemUtil
