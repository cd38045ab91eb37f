/*
 * Measures and places the children of rows, columns and grids, one axis at a time. Wanted sums up
 * what a group asks for, and PlaceChildren shares out the size that its node really got; both
 * begin with Placed, so they count the same children. Place then turns a distance from the left or
 * upper edge into anchors and a position. Heights may rely on widths that were set before, as the
 * row count of a flexible grid does.
 */
#include "platform/widgets/layout_groups.h"

REGISTER(HorizontalLayout);
REGISTER(VerticalLayout);
REGISTER(GridLayout);

std::vector<Ref<Node>> LayoutGroup::Placed() const {
  std::vector<Ref<Node>> placed;
  for (auto& child : node->Children()) {
    if (!child->IsActiveSelf() || !child->GetRect()) continue;
    // Nodes with a layout part have their rectangle marked as arranged, which saves the search on
    // all others. A disabled element can't exempt its child.
    Ref<LayoutElement> element = child->GetRect()->isArranged ? child->Get<LayoutElement>() : nullptr;
    if (!element || !element->IsEnabled() || !element->ignored) placed.push_back(child);
  }
  return placed;
}

void LayoutGroup::Place(const Node& child, int axis, float from) {
  Rect& rect = *child.GetRect();
  Vec2 min = rect.AnchorMin(), max = rect.AnchorMax(), position = rect.AnchoredPosition(), size = rect.Size();
  // Both anchors go to the left or upper edge, so the position counts from there. With `from` 10,
  // size 40 and a pivot in the middle it is 30, or -30 on the vertical axis.
  min[axis] = max[axis] = axis == 0 ? 0 : 1;
  position[axis] = axis == 0 ? from + size.x * rect.Pivot().x : -from - size.y * (1 - rect.Pivot().y);
  rect.SetAnchors(min, max);
  rect.SetSize(size);  // comes after the anchors, because the size depends on them
  rect.SetAnchoredPosition(position);
}
void LayoutGroup::Place(const Node& child, int axis, float from, float length) {
  Vec2 size = child.GetRect()->Size();
  size[axis] = length;
  // Must come first, because the other Place uses the size to find the pivot.
  child.GetRect()->SetSize(size);
  Place(child, axis, from);
}

// ---- LinearLayout

std::vector<LayoutSize> LinearLayout::SizesOf(const std::vector<Ref<Node>>& children, int axis) const {
  std::vector<LayoutSize> sizes;
  for (auto& child : children) {
    LayoutSize size;
    if (axis == 0 ? controlWidth : controlHeight) {
      size = WantedBy(*child, axis);
    } else {
      size.least = size.preferred = Layouts::OwnSize(*child, axis);
      // The default of -1 would lower the sum of the shares in Together.
      size.flexible = 0;
    }
    // Applies to children that keep their size, too: they get a wider slot and are aligned in it.
    if (axis == 0 ? expandWidth : expandHeight) size.flexible = std::max(1.0f, size.flexible);
    sizes.push_back(size);
  }
  return sizes;
}

// Adds sizes up along the group and takes the largest across it. Widths of 50, 30 and 20 with
// spacing 5 and padding 8 make 118 in a row, but 58 in a column.
LayoutSize LinearLayout::Together(const std::vector<LayoutSize>& children, int axis) const {
  LayoutSize all{0, 0, 0};
  for (const LayoutSize& size : children) {
    if (axis == along_) {
      all.least += size.least;
      all.preferred += size.preferred;
      all.flexible += size.flexible;
    } else {
      all.least = std::max(all.least, size.least);
      all.preferred = std::max(all.preferred, size.preferred);
      all.flexible = std::max(all.flexible, size.flexible);
    }
  }
  // Without the check for no children, the unsigned size minus 1 would wrap to a huge number.
  const float between = axis == along_ && !children.empty() ? spacing * (children.size() - 1) : 0;
  all.least += between + Padding(axis);
  all.preferred += between + Padding(axis);
  return all;
}
LayoutSize LinearLayout::Wanted(int axis) { return Together(SizesOf(Placed(), axis), axis); }

void LinearLayout::PlaceChildren(int axis) {
  auto children = Placed();
  if (reversed) std::ranges::reverse(children);
  bool controls = axis == 0 ? controlWidth : controlHeight;
  // Measured after reversing, so that sizes and children share their indices.
  const std::vector<LayoutSize> sizes = SizesOf(children, axis);
  float room = node->GetRect()->Size()[axis] - Padding(axis);
  auto put = [&](const Node& child, float from, float length) {
    if (controls) Place(child, axis, from, length);
    else Place(child, axis, from + (length - child.GetRect()->Size()[axis]) * Align(axis));
  };

  if (axis != along_) {
    for (size_t i = 0; i < children.size(); ++i) {
      const LayoutSize& size = sizes[i];
      // With room for 100, a preferred 60 stays 60 and a flexible child gets 100, but a least size
      // of 120 sticks out.
      float length = std::max(size.least, size.flexible > 0 ? room : std::min(room, size.preferred));
      put(*children[i], PaddingBefore(axis) + (room - length) * Align(axis), length);
    }
    return;
  }
  const LayoutSize all = Together(sizes, axis);
  // The totals from Together include the padding, so the room must as well.
  room += Padding(axis);
  float left = std::max(0.0f, room - all.preferred);
  float share = all.flexible > 0 ? left / all.flexible : 0;
  // Runs from 0 for least to 1 for preferred sizes: least 100, preferred 200 and room 150 give
  // 0.5. Extra room exists only at 1, so shrinking and sharing never mix.
  float ease = all.preferred > all.least ? glm::clamp((room - all.least) / (all.preferred - all.least), 0.0f, 1.0f) : 1;
  float at = PaddingBefore(axis) +
      (all.flexible > 0 ? 0 : (room - std::max(all.least, std::min(room, all.preferred))) * Align(axis));
  for (size_t i = 0; i < children.size(); ++i) {
    const LayoutSize& size = sizes[i];
    const float length = glm::mix(size.least, size.preferred, ease) + size.flexible * share;
    put(*children[i], at, length);
    at += length + spacing;
  }
}

// ---- GridLayout

int GridLayout::Columns(int cells) const {
  int fixed = std::max(1, int(count));
  if (constraint == GridCount::Columns) return fixed;
  // Rounds up: 7 cells in 3 rows need 3 columns.
  if (constraint == GridCount::Rows) return std::max(1, (cells + fixed - 1) / fixed);
  float step = cellSize->x + spacing->x;
  if (step <= 0) return std::max(1, cells);
  // The last column needs no spacing after it, so one is added to the width: 320 with cells of 100
  // and spacing 10 gives 330 / 110 = 3. The small extra keeps rounding from losing a column.
  return std::max(1, int((node->GetRect()->Width() - Padding(0) + spacing->x + 0.001f) / step));
}

LayoutSize GridLayout::Wanted(int axis) {
  int cells = int(Placed().size());
  int columns = Columns(cells), lines = axis == 0 ? columns : (cells + columns - 1) / columns;
  int least = axis == 0 && constraint == GridCount::Flexible ? 1 : lines;
  // Prefers a roughly square grid, such as 4 columns for 10 cells, though one column is enough as
  // the least width.
  if (axis == 0 && constraint == GridCount::Flexible) lines = int(std::ceil(std::sqrt(float(cells))));
  float step = cellSize.Get()[axis] + spacing.Get()[axis], end = Padding(axis) - spacing.Get()[axis];
  // Without cells, `end` alone would be the padding minus one spacing, hence the lower limit.
  return {std::max(Padding(axis), least * step + end), std::max(Padding(axis), lines * step + end), -1};
}

void GridLayout::PlaceChildren(int axis) {
  auto children = Placed();
  int cells = int(children.size()), columns = Columns(cells), rows = (cells + columns - 1) / columns;
  float length = cellSize.Get()[axis], between = spacing.Get()[axis];
  if (axis == 0 && fillWidth)
    length = std::max(length, (node->GetRect()->Width() - Padding(0) + between) / columns - between);
  float step = length + between;
  // Two cells in five columns are aligned as a block of two, unless the cells were widened for all
  // five.
  int lines = axis == 0 ? (fillWidth ? columns : std::min(columns, cells)) : rows;
  float left = node->GetRect()->Size()[axis] - Padding(axis) - (lines * step - between);
  if (reversed) std::ranges::reverse(children);
  for (int i = 0; i < cells; ++i) {
    const bool down = downwards && constraint == GridCount::Rows;
    const int across = down ? std::max(1, int(count)) : columns;  // number of cells in a row, or in a column if `down`
    // With 3 per line, cell 5 is in column 2 and row 1, counted from 0, or in column 1 and row 2
    // if `down`.
    const int line = (axis == 0) == down ? i / across : i % across;
    Place(*children[i], axis, PaddingBefore(axis) + left * Align(axis) + line * step, length);
  }
}
