/*
 * Computes a rectangle's size and position from its anchors, pivot and offsets and the parent's
 * rectangle. Setters store values through Change, which marks the node as moved, and Work does the
 * arithmetic later, when a size or position is asked for. Counters on the rectangles record
 * changes for canvases and layouts.
 */
#include "platform/scene/rect.h"

#include "platform/scene/world.h"

REGISTER(Rect);

Vec2 Rect::ParentSize() const { return node->parent_ && node->parent_->rect_ ? node->parent_->rect_->Size() : Vec2(0); }

// In a parent 200 wide with pivot 0.5, anchors at 0 give 200 * (0 - 0.5) = -100: the left edge,
// seen from the parent's origin.
Vec2 Rect::AnchorPoint() const {
  Vec2 parentPivot = node->parent_ && node->parent_->rect_ ? node->parent_->rect_->pivot : Vec2(0.5f);
  return ParentSize() * (anchorMin + (anchorMax - anchorMin) * pivot - parentPivot);
}

void Rect::Work(Vec3& localPosition) const {
  Vec2 size = ParentSize() * (anchorMax - anchorMin) + sizeDelta;
  // Only a changed size is queued, for TellSizes to report later.
  if (std::exchange(size_, size) != size) world.resized.push_back(const_cast<Rect*>(this));
  Vec2 position = AnchorPoint() + anchoredPosition;
  localPosition = {position.x, position.y, localPosition.z};
}

void Rect::MarkDrawing() {
  for (Node* at = node; at; at = at->parent_) {
    if (!at->rect_ || !at->rect_->isCanvas) continue;
    ++at->rect_->drawingChanges;
    ++allDrawingChanges;
    if (at != node) return;  // a canvas also reports to the canvas around it
  }
}

void Rect::MarkLayout() {
  ++layoutChanges;
  for (Node* at = node->parent_; at && at->rect_ && at->rect_->isArranged; at = at->parent_) ++at->rect_->layoutChanges;
}

// An equal value marks nothing. The address tells which field it is, because only sizeDelta also
// concerns layouts.
void Rect::Change(Vec2& field, Vec2 value) {
  if (std::exchange(field, value) == value) return;
  node->MarkMoved();
  if (&field == &sizeDelta && node->parent_) MarkLayout();
}
void Rect::SetPivot(Vec2 value) { Change(pivot, value); }
void Rect::SetAnchoredPosition(Vec2 value) { Change(anchoredPosition, value); }
void Rect::SetSizeDelta(Vec2 value) { Change(sizeDelta, value); }
void Rect::SetAnchors(Vec2 min, Vec2 max) {
  Change(anchorMin, min);
  Change(anchorMax, max);
}
// Reverses Work, without z. It bypasses Change, so marking the node as moved is left to the
// caller.
void Rect::MoveTo(Vec3 localPosition) { anchoredPosition = Vec2(localPosition) - AnchorPoint(); }

Vec2 Rect::OffsetMin() const { return anchoredPosition - sizeDelta * pivot; }
Vec2 Rect::OffsetMax() const { return anchoredPosition + sizeDelta * (Vec2(1) - pivot); }
void Rect::SetOffsets(Vec2 min, Vec2 max) {
  Change(sizeDelta, max - min);
  Change(anchoredPosition, min + (max - min) * pivot);
}

// With anchors 0 and 1 in a parent 200 wide, a size of 150 stores sizeDelta -50.
void Rect::SetSize(Vec2 size) { Change(sizeDelta, size - ParentSize() * (anchorMax - anchorMin)); }

Box2 Rect::Area() const {
  Vec2 size = Size();
  return {-pivot.x * size.x, -pivot.y * size.y, size.x, size.y};
}

std::array<Vec3, 4> Rect::WorldCorners() const {
  Box2 area = Area();
  return {node->ToWorld({area.x, area.y, 0}), node->ToWorld({area.x, area.Top(), 0}),
      node->ToWorld({area.Right(), area.Top(), 0}), node->ToWorld({area.Right(), area.y, 0})};
}
