#pragma once
#include "platform/widgets/layout.h"

// What a node wants of all three: its components' opinions, or 0. To ask once matters, as each question goes
// down to the last child.
LayoutSize WantedBy(const Node& node, int axis);

// Places its shown children one after the other. Those that a LayoutElement calls ignored stay
// where they are.
class LayoutGroup : public LayoutPart {
 public:
  FIELD(Setting<Vec4>, padding, this, Vec4(0));   // left, bottom, right, top
  // where children stand in room that is left over: 0 1 is the upper left
  FIELD(Setting<Vec2>, align, this, Vec2(0, 1));
  FIELD(Setting<bool>, reversed, this);           // the last child comes first
  std::vector<Ref<Node>> Placed() const;          // the children that it places, in order

 protected:
  // At `from` from the left or upper edge.
  static void Place(const Node& child, int axis, float from);
  static void Place(const Node& child, int axis, float from, float size);
  float Padding(int axis) const { return axis == 0 ? padding->x + padding->z : padding->y + padding->w; }
  float PaddingBefore(int axis) const { return axis == 0 ? padding->x : padding->w; }
  float Align(int axis) const { return axis == 0 ? align->x : 1 - align->y; }
};

// A row or a column. Children keep their sizes, unless the group controls them: then they get what
// they prefer, less where there is no room, and share what is left over by their flexible sizes.
class LinearLayout : public LayoutGroup {
 public:
  FIELD(Setting<float>, spacing, this);
  FIELD(Setting<bool>, controlWidth, this);
  FIELD(Setting<bool>, controlHeight, this);
  FIELD(Setting<bool>, expandWidth, this);   // all children are flexible
  FIELD(Setting<bool>, expandHeight, this);
  LayoutSize Wanted(int axis) override;
  void PlaceChildren(int axis) override;

 protected:
  explicit LinearLayout(int along) : along_(along) {}

 private:
  std::vector<LayoutSize> SizesOf(const std::vector<Ref<Node>>& children, int axis) const;
  LayoutSize Together(const std::vector<LayoutSize>& children, int axis) const;
  const int along_;
};

class HorizontalLayout : public LinearLayout {
 public:
  HorizontalLayout() : LinearLayout(0) {}
};
class VerticalLayout : public LinearLayout {
 public:
  VerticalLayout() : LinearLayout(1) {}
};

ENUM(GridCount, Flexible, Columns, Rows);

// Cells of one size, in rows from the upper left.
class GridLayout : public LayoutGroup {
 public:
  FIELD(Setting<Vec2>, cellSize, this, Vec2(100));
  FIELD(Setting<Vec2>, spacing, this, Vec2(0));
  FIELD(Setting<GridCount>, constraint, this);  // what `count` counts; Flexible: as many columns as there is room for
  FIELD(Setting<int>, count, this, 2);
  FIELD(Setting<bool>, fillWidth, this);  // cells grow wider until no room is left beside them
  bool downwards = false;  // so many rows are filled column by column, as in a list that runs to the right
  int Columns(int cells) const;  // of so many cells, in the width that it has
  LayoutSize Wanted(int axis) override;
  void PlaceChildren(int axis) override;
};
