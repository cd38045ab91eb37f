#pragma once  // To show a number of children in a row: ShowChildren, ShowCopies, ShowNumbered
// To rotate a node, or move a slider slowly: SetOrient, SetSliderSlowMotion
#include "core/timers/object_timer.h"
#include "platform/widgets/slider.h"
#include "ui/buttons/trigger_listener.h"
#include "ui/look/narrow_layout.h"
#include "ui/widgets/widget_of.h"


// Shows the first `count` children of a row and hides the others. Missing ones are copies of the first. If there isn't
// enough room, players can scroll the row. The first `headings` children aren't counted and stay as they are.
Refs<Node> ShowChildren(const Ref<Node>& row, int count, int headings = 0);
// Does the same for a row whose last child isn't counted and stays as it is.
Refs<Node> ShowBeforeLast(const Ref<Node>& row, int count);
// Does the same for a row that is empty at first. Its children are copies of `pattern`.
Refs<Node> ShowCopies(const Ref<Node>& row, const Ref<Node>& pattern, int count);
// Does the same for numbered children: "item_0", "item_1" and so on for "item_{0}", starting with `from`.
Refs<Node> ShowNumbered(WidgetOf<Node> row, const std::string& name, int count, int from = 0);
// Extends a list of children that a sheet names one by one. Missing ones are copies of the last.
template <class T>
void AddMissing(Refs<T>& parts, size_t count) {
  while (!parts.empty() && parts.size() < count)
    parts.push_back(WidgetOf<T>(NarrowLayout::CopyBeside(WidgetOf<Node>(parts.back()))));
}
// Makes a cell's button look selected or not. Calls no listeners.
void SetSelected(WidgetOf<TriggerListener> button, bool selected);

namespace GameItemUtil {
void SetOrient(const Ref<Node>& node, float radians);  // `radians` as in the orientation of entities
// Lasting: moves the slider from `startValue` to `endValue`. If that is lower, the slider runs to its end and on from
// the beginning.
void SetSliderSlowMotion(const Ref<ObjectTimer>& timer, const Ref<Slider>& slider, float startValue, float endValue);
}  // namespace GameItemUtil
