/*
 * Moves content behind a view by drag, wheel, scroll bar or code. UpdateBounds measures both boxes
 * in the space of the view and lets lists make rows. The other methods work with these stored
 * boxes, so they must be measured again after each move. OffsetAt tells how far the content is
 * from its allowed place, and drag, wheel and MoveOn use it to stop or spring back. In each frame,
 * OnLateUpdate measures, shows or hides bars, moves the content, updates the bars and then tells
 * listeners if something changed.
 */
#include "platform/widgets/scroll_rect.h"

#include "base/clock.h"
#include "platform/widgets/canvas.h"

REGISTER(ScrollRect);

static bool IsNear(Vec2 a, Vec2 b) { return glm::dot(a - b, a - b) < 0.0001f; }
static Vec2 Low(const Box2& box) { return {box.x, box.y}; }
static Vec2 Extent(const Box2& box) { return {box.width, box.height}; }

// A critically damped spring, where `decay` approximates e to the power of -x, so long frames stay
// stable. From 0 to 10 with speed 0, time 0.1 and seconds 0.05: x is 1, decay about 0.37, and the
// result about 2.6.
float SpringTowards(float from, float to, float& speed, float time, float seconds) {
  if (seconds <= 0) return from;
  float omega = 2 / std::max(0.0001f, time), x = omega * seconds;
  float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
  float away = from - to, push = (speed + omega * away) * seconds;
  speed = (speed - omega * push) * decay;
  float at = to + (away + push) * decay;
  // Doesn't move past the target.
  if ((to > from) == (at > to)) {
    at = to;
    speed = 0;
  }
  return at;
}

// ---- the positions of view and content

void ScrollRect::UpdateBounds(bool updateItems) {
  // May run code that destroys the content, so callers that go on using it must check it again.
  if (!content) return;
  Rect& view = View();
  auto measure = [&] {
    view_ = view.Area();
    contentBox_ = Around(glm::inverse(view.node->WorldMatrix()) * content->node->WorldMatrix(), content->Area());
  };
  measure();
  // New rows need their layout before they can be measured. The limit ends the loop if UpdateItems
  // keeps returning true.
  for (int rows = 0; rows < 200 && updateItems && UpdateItems(view_, contentBox_) && content; ++rows) {
    Layouts::Now(content->node);
    measure();
  }
  if (!content) return;  // code that fills the rows may destroy the content
  // Content that is smaller than the view rests at its pivot.
  Vec2 room = glm::max(Extent(view_) - Extent(contentBox_), 0.0f), pivot = content->Pivot();
  // Widens the box to the size of the view, so that OffsetAt finds no gap at rest. Content 60 high
  // in a view of 100 with pivot 1 gets 40 more below it and so rests at the top.
  contentBox_.x -= room.x * pivot.x;
  contentBox_.y -= room.y * pivot.y;
  contentBox_.width += room.x;
  contentBox_.height += room.y;
}

Vec2 ScrollRect::OffsetAt(Vec2 delta) const {
  Vec2 offset{0};
  if (movementType == MovementType::Unrestricted) return offset;
  const Box2 reachable = Reachable();
  Vec2 low = Low(reachable) + delta, high = low + Extent(reachable);
  Vec2 viewLow = Low(view_), viewHigh = viewLow + Extent(view_);
  // With the view from 0 to 100 and content from -150 to 50, the offset is 50. If there are gaps
  // at both ends, the left and the upper edge win.
  if (horizontal) offset.x = low.x > viewLow.x ? viewLow.x - low.x : high.x < viewHigh.x ? viewHigh.x - high.x : 0;
  if (vertical) offset.y = high.y < viewHigh.y ? viewHigh.y - high.y : low.y > viewLow.y ? viewLow.y - low.y : 0;
  return offset;
}

void ScrollRect::SetContentAnchoredPosition(Vec2 position) {
  Vec2 now = content->AnchoredPosition();
  if (!horizontal) position.x = now.x;
  if (!vertical) position.y = now.y;
  if (position == now) return;
  content->SetAnchoredPosition(position);
  UpdateBounds(true);
  // If there are now fewer rows, scrolls back to the end of the content.
  if (Vec2 offset = OffsetAt({0, 0}); movementType == MovementType::Clamped && offset != Vec2(0)) {
    // Starts from the current position and not from `position`, because UpdateItems may have
    // shifted the content.
    content->SetAnchoredPosition(content->AnchoredPosition() + offset);
    UpdateBounds(true);
  }
}

// Moves the remembered positions too. Otherwise the shift would count as speed in OnLateUpdate,
// and a running drag would jump back.
void ScrollRect::ShiftContent(Vec2 by) {
  content->SetAnchoredPosition(content->AnchoredPosition() + by);
  seenPosition_ += by;
  contentStart_ += by;
}

ScrollRect::Span ScrollRect::SpanOfContent(int axis) const {
  return {Extent(contentBox_)[axis], Extent(view_)[axis], Low(view_)[axis] - Low(contentBox_)[axis]};
}
float ScrollRect::Span::Position() const {
  constexpr float noticed = 0.5f;  // less than a pixel, because short content doesn't rest exactly in place
  // With whole 500, seen 100 and before 100 the position is 0.25. Content that fits has nothing to
  // divide by and gives just 0 or 1.
  return whole - seen > noticed ? before / (whole - seen) : before > noticed ? 1 : 0;
}
float ScrollRect::NormalizedPosition(int axis) {
  // Makes no rows, so asking for the position doesn't change the list.
  UpdateBounds(false);
  return SpanOfContent(axis).Position();
}

void ScrollRect::SetNormalizedPosition(float position, int axis) {
  if (!IsReady()) return;
  UpdateBounds(true);
  MoveTo(position, SpanOfContent(axis), axis);
}
void ScrollRect::MoveTo(float position, const Span& span, int axis) {
  // With whole 500, seen 100 and before 100, position 0.5 gives -100: the content moves down or
  // left until 200 lies before the view.
  float by = span.before - position * (span.whole - span.seen);
  // Written with a negation so that a position that isn't a number also ends here.
  if (!(std::abs(by) > 0.01f)) return;
  Vec2 at = content->AnchoredPosition();
  at[axis] += by;
  // Set directly, so code and bars can also move a direction that is closed to dragging. Nothing
  // limits `position` to 0 to 1 here.
  content->SetAnchoredPosition(at);
  velocity[axis] = 0;
  UpdateBounds(true);
}

// ---- input from the player

PointerKinds ScrollRect::Receives() const {
  return {
      PointerKind::Scroll, PointerKind::PotentialDrag, PointerKind::BeginDrag, PointerKind::Drag, PointerKind::EndDrag};
}

void ScrollRect::OnPointer(PointerKind kind, PointerEvent& event) {
  if (!IsReady() || (dragging_ && event.finger != finger_)) return;  // ignores a second finger
  if (kind == PointerKind::Scroll) return Scroll(event.scroll);
  // Touching coasting content stops it, even if no drag follows.
  if (kind == PointerKind::PotentialDrag) return StopMovement();
  if (kind == PointerKind::Drag) return Drag(event);
  if (kind == PointerKind::BeginDrag) {
    UpdateBounds(true);
    std::optional<Vec2> at =
        event.pressCamera ? ScreenToLocal(*View().node, event.position, *event.pressCamera) : std::nullopt;
    if (!at) return;
    // Starts where the drag was noticed and not at the press, so the content doesn't jump by the
    // distance that the finger needed to start it.
    dragStart_ = *at;
    contentStart_ = content->AnchoredPosition();
    dragging_ = true;
    finger_ = event.finger;
  } else if (kind == PointerKind::EndDrag && std::exchange(dragging_, false)) {
    // Only runs if this object had started the drag. The velocity stays, so that MoveOn can let
    // the content coast.
    DragEnded();
  }
}

void ScrollRect::Drag(PointerEvent& event) {
  if (!dragging_ || !event.pressCamera) return;
  std::optional<Vec2> at = ScreenToLocal(*View().node, event.position, *event.pressCamera);
  if (!at) return;
  if (!MayDrag(event.delta)) {
    // The start follows the finger while dragging isn't allowed, so the content doesn't jump once
    // it is.
    dragStart_ = *at;
    contentStart_ = content->AnchoredPosition();
    return;
  }
  UpdateBounds(true);
  // Counts from the start of the drag and not from the last event, so the content stays under the
  // finger even after it was held at an edge.
  Vec2 position = contentStart_ + *at - dragStart_;
  Vec2 offset = OffsetAt(position - content->AnchoredPosition());
  // Puts the content at the edge first. Elastic content then gets a part of the way beyond it
  // back.
  position += offset;
  if (movementType == MovementType::Elastic)
    for (int axis : {0, 1}) {
      float length = Extent(view_)[axis];
      if (offset[axis] == 0 || length <= 0) continue;
      // Grows ever more slowly and stays below the length of the view: 100 units past the edge of
      // a view of 100 move the content only about 35.
      float give = (1 - 1 / (std::abs(offset[axis]) * 0.55f / length + 1)) * length;
      position[axis] -= give * glm::sign(offset[axis]);
    }
  SetContentAnchoredPosition(position);
}

void ScrollRect::Scroll(Vec2 steps) {
  UpdateBounds(true);
  Vec2 delta(steps.x, -steps.y);
  // If only one direction scrolls, the stronger one of the wheel is used for it, so a sideways
  // wheel also moves a vertical list.
  float most = std::abs(delta.x) > std::abs(delta.y) ? delta.x : delta.y;
  if (vertical && !horizontal) delta = {0, most};
  if (horizontal && !vertical) delta = {most, 0};
  Vec2 by = delta * scrollSensitivity;
  // Elastic content may pass the edge here. MoveOn brings it back.
  if (movementType == MovementType::Clamped) by += OffsetAt(by);
  SetContentAnchoredPosition(content->AnchoredPosition() + by);
}

// ---- movement in each frame

void ScrollRect::MoveOn(float seconds) {
  Vec2 offset = OffsetAt({0, 0});
  // Content at rest leaves here, so CameToRest isn't called again in each frame.
  if (dragging_ || (IsNear(offset, {0, 0}) && IsNear(velocity, {0, 0}))) return;
  // The content may have become shorter while it wasn't moving.
  if (movementType == MovementType::Clamped && offset != Vec2(0))
    SetContentAnchoredPosition(content->AnchoredPosition() + offset);
  Vec2 position = content->AnchoredPosition();
  for (int axis : {0, 1}) {
    if (movementType == MovementType::Elastic && offset[axis] != 0) {
      // The spring also changes the velocity, so content that coasts past the edge slows down and
      // returns without a jolt.
      position[axis] =
          SpringTowards(position[axis], position[axis] + offset[axis], velocity[axis], elasticity, seconds);
    } else if (inertia) {
      // The power makes the slowing independent of the frame rate: with 0.135, a speed of 1000 is
      // 135 after one second, however many frames that took.
      velocity[axis] *= std::pow(decelerationRate, seconds);
      // The speed would otherwise shrink for long without reaching 0, and the content would come
      // to rest late.
      if (std::abs(velocity[axis]) < 1) velocity[axis] = 0;
      position[axis] += velocity[axis] * seconds;
    } else {
      velocity[axis] = 0;
    }
  }
  if (!IsNear(velocity, {0, 0})) {
    if (movementType == MovementType::Clamped) position += OffsetAt(position - content->AnchoredPosition());
    SetContentAnchoredPosition(position);
  }
  if (IsNear(OffsetAt({0, 0}), {0, 0}) && IsNear(velocity, {0, 0})) CameToRest();
}

void ScrollRect::OnLateUpdate() {
  if (!IsReady()) return;
  UpdateBounds(true);
  if (!content) return;
  ShowBars();
  float seconds = FrameClock::RealFrameTime();
  MoveOn(seconds);
  if (dragging_ && inertia && seconds > 0) {
    // Compares with the position of the last frame, so it measures what the content did and not
    // the finger. A frame of 0.02 seconds counts for a fifth, so one jerky frame hardly changes
    // the throw.
    Vec2 measured = (content->AnchoredPosition() - seenPosition_) / seconds;
    velocity = glm::mix(velocity, measured, std::min(1.0f, seconds * 10));
  }
  UpdateBars(OffsetAt({0, 0}));
  if (view_ == seenView_ && contentBox_ == seenContent_ && content->AnchoredPosition() == seenPosition_) return;
  // Stored before the listeners are called, so that a move made by one of them is noticed in the
  // next frame.
  seenView_ = view_;
  seenContent_ = contentBox_;
  seenPosition_ = content->AnchoredPosition();
  Vec2 position = NormalizedPosition();
  changed.CallPresent(position);
  CallAll(onValueChanged, position);
}

// ---- scroll bars

void ScrollRect::OnEnable() {
  LayoutPart::OnEnable();
  for (auto& bar : {horizontalScrollbar, verticalScrollbar})
    if (bar) bar->changed.AddOnce({this, &ScrollRect::BarMoved});
  // Makes the next OnLateUpdate see a changed view and tell the listeners the position, even if
  // nothing moved.
  seenView_ = {};
}
void ScrollRect::OnDisable() {
  LayoutPart::OnDisable();
  for (auto& bar : {horizontalScrollbar, verticalScrollbar})
    if (bar) bar->changed.RemoveFirst({this, &ScrollRect::BarMoved});
  // Ends the drag without calling DragEnded. Later Drag events of this finger are then ignored.
  dragging_ = false;
  StopMovement();
}

void ScrollRect::BarMoved(float) {
  // UpdateBars writes to the bars itself. Without this flag, a call caused by that would move the
  // content again.
  if (settingBars_ || !IsReady()) return;
  UpdateBounds(true);
  // The call doesn't say which bar moved, so both are applied. MoveTo does nothing for a bar that
  // already matches the content.
  if (horizontalScrollbar && horizontal) MoveTo(horizontalScrollbar->value, SpanOfBar(0), 0);
  if (verticalScrollbar && vertical) MoveTo(verticalScrollbar->value, SpanOfBar(1), 1);
}

void ScrollRect::UpdateBars(Vec2 offset) {
  constexpr float least = 0.06f;  // the least length of the handle as a share of the track, so that players can grab it
  settingBars_ = true;
  for (int axis : {0, 1}) {
    Ref<Scrollbar> bar = axis == 0 ? horizontalScrollbar : verticalScrollbar;
    if (!bar) continue;
    const Span span = SpanOfBar(axis);
    // The handle shrinks while content is pulled past its edge: 100 seen of 500 give 0.2, and with
    // an offset of 20 only 0.16.
    bar->size = span.whole > 0 ? glm::clamp((span.seen - std::abs(offset[axis])) / span.whole, least, 1.0f) : 1;
    bar->value = span.Position();
  }
  settingBars_ = false;
}

bool ScrollRect::NeedsBar(int axis) const {
  const Span span = SpanOfBar(axis);
  // The small margin keeps rounding errors from showing a bar for content that just fits. The
  // content must exist here.
  return content->node->IsActiveSelf() && span.whole > span.seen + 0.01f;
}

void ScrollRect::ShowBars() {
  auto show = [&](const Ref<Scrollbar>& bar, ScrollbarVisibility visibility, int axis) {
    if (!bar || visibility == ScrollbarVisibility::Permanent || bar->node->IsActiveSelf() == NeedsBar(axis)) return;
    bar->node->SetActive(NeedsBar(axis));
    // Only on a change, because the view may now take the bar's room or give it back.
    MarkLayout();
  };
  show(horizontalScrollbar, horizontalScrollbarVisibility, 0);
  show(verticalScrollbar, verticalScrollbarVisibility, 1);
}

// Places scroll bars along the edges of the view. The view takes the room of hidden ones. Only for bars that are
// children of this node; others stay where they are.
void ScrollRect::PlaceChildren(int axis) {
  using enum ScrollbarVisibility;
  // Both directions are placed in the pass for axis 0, so the other pass has nothing to do.
  if (axis != 0 || !viewport || viewport->node->Parent().get() != node) return;
  auto isBeside = [&](const Ref<Scrollbar>& bar, ScrollbarVisibility visibility) {
    return bar && visibility == AutoHideAndExpandViewport && bar->node->Parent().get() == node;
  };
  const bool besideFoot = isBeside(horizontalScrollbar, horizontalScrollbarVisibility),
             besideRight = isBeside(verticalScrollbar, verticalScrollbarVisibility);
  if (!besideFoot && !besideRight) return;
  auto room = [](const Ref<Scrollbar>& bar, bool expands, int across, float spacing) {
    return expands && bar->node->IsActiveSelf() ? bar->node->GetRect()->Size()[across] + spacing : 0;
  };
  const float foot = room(horizontalScrollbar, besideFoot, 1, horizontalScrollbarSpacing),
              right = room(verticalScrollbar, besideRight, 0, verticalScrollbarSpacing);
  viewport->SetAnchors({0, 0}, {1, 1});
  // A visible bar 20 high with a spacing of 4 raises the lower edge of the view by 24. A hidden
  // one takes nothing.
  viewport->SetOffsets({0, foot}, {-right, 0});
  auto lay = [](Rect& bar, int along, float before, float after) {  // only changes the direction `along`
    Vec2 low = bar.AnchorMin(), high = bar.AnchorMax(), from = bar.OffsetMin(), to = bar.OffsetMax();
    low[along] = 0;
    high[along] = 1;
    from[along] = before;
    to[along] = -after;
    bar.SetAnchors(low, high);
    bar.SetOffsets(from, to);
  };
  // Each bar ends where the other one begins, so that they don't overlap in the lower right
  // corner.
  if (besideFoot) lay(*horizontalScrollbar->node->GetRect(), 0, 0, right);
  if (besideRight) lay(*verticalScrollbar->node->GetRect(), 1, foot, 0);
}
