/*
 * Sorts the children by kind, then places them along one axis per call. The widths have to come
 * first, because they decide in isStacked_ whether the value gets a line of its own, and
 * PlaceHeights reads that.
 */
#include "ui/look/entry_layout.h"

#include "platform/text/text.h"

REGISTER(EntryLayout);

constexpr float kBetween = 16, kLine = 4;  // the space between texts, across and down

EntryLayout::Parts EntryLayout::Sort() const {
  Parts parts;
  for (const Ref<Node>& child : Placed()) {
    // After the first text, each child without a Text goes to the right, even if it is between two
    // texts.
    if (child->Get<Text>()) parts.texts.push_back(child);
    else (parts.texts.empty() ? parts.before : parts.after).push_back(child);
  }
  return parts;
}

void EntryLayout::PlaceChildren(int axis) {
  if (axis == 0) PlaceWidths(Sort());
  else PlaceHeights(Sort());
}

void EntryLayout::PlaceWidths(const Parts& parts) {
  float left = PaddingBefore(0) + (parts.before.empty() ? kBetween : 0), right = node->GetRect()->Width() - padding->z;
  for (auto& each : parts.before) {
    Place(*each, 0, left, Layouts::Preferred(*each, 0));
    left += each->GetRect()->Width() + spacing;
  }
  // Goes from the last part to the first, so that they keep their order and the last one ends at
  // the right padding.
  for (size_t i = parts.after.size(); i-- > 0;) {
    const float width = Layouts::Preferred(*parts.after[i], 0);
    Place(*parts.after[i], 0, right -= width, width);
    right -= spacing;
  }
  const Node *name = parts.Text(0), *note = parts.Text(1), *value = parts.Text(2);
  float noteLeft = left;
  isStacked_ = false;
  if (value) {
    const float width = std::min(Layouts::Preferred(*value, 0), right - left);
    Place(*value, 0, IsShort() ? left : right - width, width);
    const float noteWidth = note ? Layouts::Preferred(*note, 0) : 0;
    // With 400 units of room, a value of 150 and a note of 250 need 416 and are stacked. A note of
    // 230 needs 396, so it starts 166 after the value's left edge.
    isStacked_ = IsShort() && width > 0 && noteWidth > 0 && width + kBetween + noteWidth > right - left;
    if (IsShort() && width > 0 && !isStacked_) noteLeft += width + kBetween;
    if (!IsShort() && width > 0) right -= width + kBetween;
  }
  if (name) Place(*name, 0, left, std::max(0.0f, right - left));
  if (note) Place(*note, 0, noteLeft, std::max(0.0f, right - noteLeft));
}

void EntryLayout::PlaceHeights(const Parts& parts) {
  const float height = node->GetRect()->Height();
  auto middle = [&](const Node& child, float wanted) { Place(child, 1, (height - wanted) / 2, wanted); };
  for (auto& side : {parts.before, parts.after})
    for (auto& each : side) middle(*each, Layouts::Preferred(*each, 1));
  const Node *name = parts.Text(0), *note = parts.Text(1), *value = parts.Text(2);
  auto heightOf = [](const Node* text) {
    // An empty text counts as 0 high, so the name is centred alone if nothing is below it.
    return text && !text->Get<Text>()->text->empty() ? Layouts::Preferred(*text, 1) : 0;
  };
  const float first = heightOf(name), second = std::max(heightOf(note), IsShort() ? heightOf(value) : 0);
  // The value is the third text, so a stacked row has all three and needs no null checks.
  if (isStacked_) {
    const float top = (height - first - 2 * second) / 2;
    Place(*name, 1, top, first);
    Place(*value, 1, top + first, second);
    return Place(*note, 1, top + first + second, second);
  }
  // In a height of 132, a name of 40 and a note of 30 start at 29 and 73.
  const float top = (height - first - (second > 0 ? second + kLine : 0)) / 2;
  if (name) Place(*name, 1, top, first);
  if (note) Place(*note, 1, top + first + kLine, second);
  if (value && IsShort()) Place(*value, 1, top + first + kLine, second);
  else if (value) middle(*value, heightOf(value));
}
