#pragma once
#include "platform/widgets/layout.h"

// Returns the least, preferred and flexible size that the components of `node` ask for, or 0. Cheaper than separate
// calls, because each call visits everything below the node.
LayoutSize WantedBy(const Node& node, int axis);

// Base of layouts that place their shown children one after the other. Children whose LayoutElement has `ignored` set
// stay where they are.
class LayoutGroup : public LayoutPart {
 public:
  FIELD(Setting<Vec4>, padding, this, Vec4(0));  // left, bottom, right, top
  // Where children are placed if there is room left: 0 1 is the upper left.
  FIELD(Setting<Vec2>, align, this, Vec2(0, 1));
  FIELD(Setting<bool>, reversed, this);          // starts with the last child
  std::vector<Ref<Node>> Placed() const;         // the children that it places, in order

 protected:
  // Places a child. `from` is the distance from the left or upper edge.
  static void Place(const Node& child, int axis, float from);
  static void Place(const Node& child, int axis, float from, float size);
  float Padding(int axis) const { return axis == 0 ? padding->x + padding->z : padding->y + padding->w; }
  float PaddingBefore(int axis) const { return axis == 0 ? padding->x : padding->w; }
  float Align(int axis) const { return axis == 0 ? align->x : 1 - align->y; }
};

// Places children in a row or a column. They keep their sizes, unless the group controls the width or height. Then
// children get their preferred size, or less if there isn't enough room. Extra room is shared by their flexible sizes.
class LinearLayout : public LayoutGroup {
 public:
  FIELD(Setting<float>, spacing, this);
  FIELD(Setting<bool>, controlWidth, this);
  FIELD(Setting<bool>, controlHeight, this);
  FIELD(Setting<bool>, expandWidth, this);  // treats all children as flexible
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

// Places cells of equal size in rows, from the upper left.
class GridLayout : public LayoutGroup {
 public:
  FIELD(Setting<Vec2>, cellSize, this, Vec2(100));
  FIELD(Setting<Vec2>, spacing, this, Vec2(0));
  FIELD(Setting<GridCount>, constraint, this);  // the meaning of `count`; Flexible: as many columns as fit
  FIELD(Setting<int>, count, this, 2);
  FIELD(Setting<bool>, fillWidth, this);  // widens the cells to fill the whole width
  bool downwards = false;  // with a fixed number of rows: fills column by column, for lists that scroll sideways
  int Columns(int cells) const;  // the number of columns for `cells` cells at the current width
  LayoutSize Wanted(int axis) override;
  void PlaceChildren(int axis) override;
};
