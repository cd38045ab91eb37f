#pragma once
#include <array>

#include "platform/scene/node.h"

class Canvas;

// The rectangle of a node in the interface. It depends on the parent's rectangle: anchors are points in that rectangle
// from 0 to 1. Offsets and sizes are in canvas units. The node's origin is at the pivot. All values are computed when
// needed.
class Rect : public Component {
 public:
  Vec2 AnchorMin() const { return anchorMin; }
  Vec2 AnchorMax() const { return anchorMax; }
  Vec2 Pivot() const { return pivot; }
  Vec2 AnchoredPosition() const { return anchoredPosition; }
  Vec2 SizeDelta() const { return sizeDelta; }  // the size minus the distance between the anchors
  void SetAnchors(Vec2 min, Vec2 max);
  void SetPivot(Vec2 value);
  void SetAnchoredPosition(Vec2 value);
  void SetSizeDelta(Vec2 value);
  Vec2 OffsetMin() const;  // from the lower left anchor to the lower left corner
  Vec2 OffsetMax() const;
  void SetOffsets(Vec2 min, Vec2 max);

  Vec2 Size() const {
    node->Place();
    return size_;
  }
  float Width() const { return Size().x; }
  float Height() const { return Size().y; }
  void SetSize(Vec2 size);  // sets the final size for any anchors
  void SetWidth(float width) { SetSize({width, Height()}); }
  void SetHeight(float height) { SetSize({Width(), height}); }
  Box2 Area() const;  // in node space, where the pivot is 0
  std::array<Vec3, 4> WorldCorners() const;  // clockwise, starting at the lower left

  // ---- for platform/widgets: canvases and layouts

  // `drawingChanges` grows on the rectangle of a canvas when its drawing must change. `layoutChanges` grows on
  // rectangles that layouts arrange, when they or their contents may need a different size.
  int drawingChanges = 0, layoutChanges = 0;
  bool isCanvas = false, isArranged = false;
  Canvas* canvas = nullptr;  // the canvas on this node, while it is shown
  static inline int allDrawingChanges = 0;
  void MarkDrawing();
  void MarkLayout();

 private:
  friend class Node;
  FIELD(Vec2, anchorMin, 0.5f, 0.5f);
  FIELD(Vec2, anchorMax, 0.5f, 0.5f);
  FIELD(Vec2, pivot, 0.5f, 0.5f);
  FIELD(Vec2, anchoredPosition, 0.0f, 0.0f);
  FIELD(Vec2, sizeDelta, 100.0f, 100.0f);

  Vec2 ParentSize() const;
  Vec2 AnchorPoint() const;  // the place of anchoredPosition 0, in the parent's space
  void Change(Vec2& field, Vec2 value);
  void MoveTo(Vec3 localPosition);
  void Work(Vec3& localPosition) const;
  mutable Vec2 size_{0};
};
