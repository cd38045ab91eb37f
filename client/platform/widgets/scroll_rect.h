#pragma once
#include "platform/widgets/layout.h"
#include "platform/widgets/pointer.h"
#include "platform/widgets/slider.h"

ENUM(MovementType, Unrestricted = 0, Elastic = 1, Clamped = 2);
ENUM(ScrollbarVisibility, Permanent = 0, AutoHide = 1, AutoHideAndExpandViewport = 2);

// A view on a larger content, moved by drags, the wheel, scroll bars and code. Positions from 0 to 1
// say where the view stands: 0 0 is the lower left end of the content. Lists that make their rows as
// they are needed derive from it.
class ScrollRect : public LayoutPart, public PointerReceiver {
 public:
  FIELD(Ref<Rect>, content);
  FIELD(Ref<Rect>, viewport);  // none: the rectangle of its own node
  FIELD(bool, horizontal, true);
  FIELD(bool, vertical, true);
  FIELD(MovementType, movementType, MovementType::Elastic);
  FIELD(float, elasticity, 0.1f);  // seconds in which the content springs back
  FIELD(bool, inertia, true);
  FIELD(float, decelerationRate, 0.135f);  // what is left of the speed after a second
  FIELD(float, scrollSensitivity, 1.0f);   // canvas units a step of the wheel
  FIELD(Ref<Scrollbar>, horizontalScrollbar);
  FIELD(Ref<Scrollbar>, verticalScrollbar);
  FIELD(ScrollbarVisibility, horizontalScrollbarVisibility);
  FIELD(ScrollbarVisibility, verticalScrollbarVisibility);
  FIELD(float, horizontalScrollbarSpacing);
  FIELD(float, verticalScrollbarSpacing);
  FIELD(std::vector<SheetListener>, onValueChanged);
  CallbackList<Vec2> changed;  // the view or the content has moved; with the position from 0 to 1

  Vec2 velocity{0};  // canvas units a second
  void StopMovement() { velocity = {0, 0}; }

  Vec2 NormalizedPosition() { return {NormalizedPosition(0), NormalizedPosition(1)}; }
  float NormalizedPosition(int axis);
  void SetNormalizedPosition(float position, int axis);

  PointerKinds Receives() const override;
  void OnPointer(PointerKind kind, PointerEvent& event) override;

 protected:
  // For lists: makes and removes rows at the ends of the content. Asked again as long as it answers true.
  virtual bool UpdateItems(const Box2& /*view*/, const Box2& /*content*/) { return false; }
  virtual Box2 Reachable() const { return contentBox_; }  // the content with all rows that it could still make
  struct Span {
    float whole, seen, before;  // canvas units; the last is what lies below the view, or to its left
    float Position() const;     // 0 to 1
  };
  virtual Span SpanOfBar(int axis) const { return SpanOfContent(axis); }  // a list counts the rows without a cell, too
  virtual bool IsReady() const { return bool(content); }
  virtual bool MayDrag(Vec2 /*delta*/) { return true; }
  virtual void DragEnded() {}
  virtual void CameToRest() {}
  virtual void SetContentAnchoredPosition(Vec2 position);

  void UpdateBounds(bool updateItems);
  void ShiftContent(Vec2 by);  // rows have come or gone before it: what is seen stays where it is
  const Box2& ViewBox() const { return view_; }
  const Box2& ContentBox() const { return contentBox_; }

  void OnEnable() override;
  void OnDisable() override;
  void OnLateUpdate() override;
  void PlaceChildren(int axis) override;

 private:
  Rect& View() const { return viewport ? *viewport : *node->GetRect(); }
  Vec2 OffsetAt(Vec2 delta) const;  // back to the edge, if the content moved so far
  void Drag(PointerEvent& event);
  void Scroll(Vec2 steps);
  void MoveOn(float seconds);
  Span SpanOfContent(int axis) const;
  void MoveTo(float position, const Span& span, int axis);
  void BarMoved(float);
  void UpdateBars(Vec2 offset);
  void ShowBars();
  bool NeedsBar(int axis) const;

  Box2 view_, contentBox_, seenView_, seenContent_;  // in the view's space
  Vec2 seenPosition_{0}, dragStart_{0}, contentStart_{0};
  bool dragging_ = false, settingBars_ = false;
  int finger_ = 0;
};

// Moves `from` towards `to` like a spring that does not swing; `speed` is kept from call to call.
float SpringTowards(float from, float to, float& speed, float time, float seconds);
