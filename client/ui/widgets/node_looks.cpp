/*
 * Brings rows of nodes to a wanted number of entries, and sets the state of buttons, orientations
 * and sliders. The row functions copy an existing node when there are too few, and hide surplus
 * ones instead of destroying them, so that a later call can use them again. ShowBeforeLast and
 * ShowCopies add their copies first and leave the showing and hiding to ShowChildren.
 */
#include "ui/widgets/node_looks.h"

#include <cmath>

#include "platform/scene/scene.h"
#include "ui/look/narrow_layout.h"
#include "ui/look/pulled_row.h"

Refs<Node> ShowChildren(const Ref<Node>& row, int count, int headings) {
  if (!row) return {};
  PulledRow::AddTo(row);
  // The first child after the headings is the pattern. Without one nothing can be copied, and the
  // result stays empty.
  while (row->ChildCount() > headings && row->ChildCount() < headings + count)
    NarrowLayout::CopyBeside(row->Child(headings));
  Refs<Node> shown;
  for (int i = headings; i < row->ChildCount(); ++i) {
    const Ref<Node> child = row->Child(i);
    child->SetActive(i < headings + count);
    if (i < headings + count) shown.push_back(child);
  }
  return shown;
}

Refs<Node> ShowBeforeLast(const Ref<Node>& row, int count) {
  const Ref<Node> last = row->Children().back();
  // ShowChildren hides whatever follows the first count children, including the last one, so its
  // state is kept here and restored afterwards.
  const bool isShown = last->IsActiveSelf();
  while (row->ChildCount() <= count) {
    NarrowLayout::CopyBeside(row->Child(0));
    last->SetAsLast();
  }
  Refs<Node> shown = ShowChildren(row, count);
  last->SetActive(isShown);
  return shown;
}
Refs<Node> ShowCopies(const Ref<Node>& row, const Ref<Node>& pattern, int count) {
  while (row->ChildCount() < count) NarrowLayout::CopyInto(row, pattern);
  return ShowChildren(row, count);
}
Refs<Node> ShowNumbered(WidgetOf<Node> row, const std::string& name, int count, int from) {
  Refs<Node> shown;
  const Ref<Node> first = row ? row->Find(Format(name, {from})) : nullptr;
  if (first) PulledRow::AddTo(first->Parent());
  for (int number = from; first; ++number) {
    Ref<Node> child = row->Find(Format(name, {number}));
    // Goes on past the wanted count to hide leftovers, up to the first missing number: with from
    // 1, count 3 and five children, 4 and 5 are hidden and 6 ends the loop.
    if (!child && number >= from + count) break;
    if (!child) {
      child = NarrowLayout::CopyBeside(first);
      child->name = Format(name, {number});
    }
    child->SetActive(number < from + count);
    if (number < from + count) shown.push_back(child);
  }
  return shown;
}
void SetSelected(WidgetOf<TriggerListener> button, bool selected) {
  if (!button) return;
  if (selected) button->DoSelectDontExcute();
  else if (button->Selected()) button->DoDeselect();
}

namespace GameItemUtil {
// An angle of 0 looks along x, and a quarter turn along z.
void SetOrient(const Ref<Node>& node, float radians) {
  node->SetRotation(LookRotation({std::cos(radians), 0, std::sin(radians)}));
}

void SetSliderSlowMotion(const Ref<ObjectTimer>& timer, const Ref<Slider>& slider, float startValue, float endValue) {
  if (!timer || startValue == endValue) return;
  constexpr float step = 0.05f, interval = 0.1f, longest = 200;
  // The slider only moves upwards. From 0.8 to 0.3 it first fills up to 1, then starts again at 0
  // and climbs to 0.3.
  auto grow = [timer, slider, endValue, value = startValue, startsAnew = startValue > endValue](QuickVarList&) mutable {
    value += step;
    if (!slider) return timer->Destroy();
    slider->value = std::min(value, 1.0f);
    if (startsAnew) {
      if (value >= 1) {
        value = 0;
        startsAnew = false;
      }
    } else if (value >= endValue) {
      timer->Destroy();
    }
  };
  timer->Run(interval, longest, {}, {timer.get(), grow});
}
}  // namespace GameItemUtil
