#pragma once
#include "platform/widgets/layout.h"
#include "platform/widgets/pointer.h"
#include "platform/widgets/slider.h"

ENUM(MovementType, Unrestricted = 0, Elastic = 1, Clamped = 2);
ENUM(ScrollbarVisibility, Permanent = 0, AutoHide = 1, AutoHideAndExpandViewport = 2);

// Shows a part of larger content. The player scrolls by dragging, by the wheel or by scroll bars. Positions go from 0
// to 1, and 0 0 shows the lower left end of the content. Lists that create rows only when they are visible derive from
// this class.
class ScrollRect : public LayoutPart, public PointerReceiver {
 public:
  FIELD(Ref<Rect>, content);
  FIELD(Ref<Rect>, viewport);  // none: the node's own rectangle
  FIELD(bool, horizontal, true);
  FIELD(bool, vertical, true);
  FIELD(MovementType, movementType, MovementType::Elastic);
  FIELD(float, elasticity, 0.1f);  // seconds that the content takes to spring back
  FIELD(bool, inertia, true);
  FIELD(float, decelerationRate, 0.135f);  // the share of the speed that remains after a second
  FIELD(float, scrollSensitivity, 1.0f);   // canvas units per step of the wheel
  FIELD(Ref<Scrollbar>, horizontalScrollbar);
  FIELD(Ref<Scrollbar>, verticalScrollbar);
  FIELD(ScrollbarVisibility, horizontalScrollbarVisibility);
  FIELD(ScrollbarVisibility, verticalScrollbarVisibility);
  FIELD(float, horizontalScrollbarSpacing);
  FIELD(float, verticalScrollbarSpacing);
  FIELD(std::vector<SheetListener>, onValueChanged);
  CallbackList<Vec2> changed;  // called when view or content have moved, with the position from 0 to 1

  Vec2 velocity{0};  // in canvas units per second
  void StopMovement() { velocity = {0, 0}; }

  Vec2 NormalizedPosition() { return {NormalizedPosition(0), NormalizedPosition(1)}; }
  float NormalizedPosition(int axis);
  void SetNormalizedPosition(float position, int axis);

  PointerKinds Receives() const override;
  void OnPointer(PointerKind kind, PointerEvent& event) override;

 protected:
  // For lists: creates or removes rows at the ends of the content. Called again while it returns true.
  virtual bool UpdateItems(const Box2& /*view*/, const Box2& /*content*/) { return false; }
  virtual Box2 Reachable() const { return contentBox_; }  // the content, including rows that could still be created
  struct Span {
    float whole, seen, before;  // in canvas units; `before` is the part below the view or left of it
    float Position() const;     // from 0 to 1
  };
  virtual Span SpanOfBar(int axis) const { return SpanOfContent(axis); }  // lists also count rows not made yet
  virtual bool IsReady() const { return bool(content); }
  virtual bool MayDrag(Vec2 /*delta*/) { return true; }
  virtual void DragEnded() {}
  virtual void CameToRest() {}
  virtual void SetContentAnchoredPosition(Vec2 position);

  void UpdateBounds(bool updateItems);
  void ShiftContent(Vec2 by);  // keeps the visible part in place when rows in front of it were added or removed
  const Box2& ViewBox() const { return view_; }
  const Box2& ContentBox() const { return contentBox_; }

  void OnEnable() override;
  void OnDisable() override;
  void OnLateUpdate() override;
  void PlaceChildren(int axis) override;

 private:
  Rect& View() const { return viewport ? *viewport : *node->GetRect(); }
  Vec2 OffsetAt(Vec2 delta) const;  // the distance back to the edge if the content moved by `delta`
  void Drag(PointerEvent& event);
  void Scroll(Vec2 steps);
  void MoveOn(float seconds);
  Span SpanOfContent(int axis) const;
  void MoveTo(float position, const Span& span, int axis);
  void BarMoved(float);
  void UpdateBars(Vec2 offset);
  void ShowBars();
  bool NeedsBar(int axis) const;

  Box2 view_, contentBox_, seenView_, seenContent_;  // in the space of the view
  Vec2 seenPosition_{0}, dragStart_{0}, contentStart_{0};
  bool dragging_ = false, settingBars_ = false;
  int finger_ = 0;
};

// Moves `from` towards `to` like a damped spring, and returns the new value. Pass the same `speed` in each call.
float SpringTowards(float from, float to, float& speed, float time, float seconds);
