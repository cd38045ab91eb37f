/*
 * Brings a cell to the middle of a list, or turns a reel. UICenterOnChild puts its own handlers
 * into the list: the drag test notes the cell where a drag began and sums up its way, and at the
 * end Recenter picks a cell and starts a glide towards it, after which CenterOn reports it. The
 * member gliding_ names the glide in progress, so changing it ends an older one. CenterOnChild
 * shares none of this and moves its own node a step per call.
 */
#include "ui/lists/center_on_child.h"

#include <limits>

#include "platform/scene/scene.h"

REGISTER(UICenterOnChild);
REGISTER(CenterOnChild);

void UICenterOnChild::OnCreate() {
  if (!mScrollView) mScrollView = node->GetAbove<LoopScrollView>();
  if (!mScrollView) return;
  mScrollView->onDragEnded = {this, &UICenterOnChild::Recenter};
  mScrollView->canDrag = [self = Weak<UICenterOnChild>(this)](Vec2 delta) {
    Ref<UICenterOnChild> center = self.Get();
    if (!center) return true;
    // A new drag ends the glide, which compares this with its own cell after each frame.
    center->gliding_ = nullptr;
    if (!center->turning_) {
      center->turning_ = center->Closest();
      center->dragged_ = Vec2(0);
    }
    center->dragged_ += delta;
    return !center->canDrag || center->canDrag(center->Closest(), delta);
  };
}

Vec2 UICenterOnChild::WayTo(const Node& target) const {
  const Node& content = *mScrollView->content->node;
  const auto corners = mScrollView->node->GetRect()->WorldCorners();
  const Vec2 way = Vec2(content.ToLocal(target.Position()) - content.ToLocal((corners[0] + corners[2]) / 2.0f));
  return {mScrollView->horizontal ? way.x : 0, mScrollView->vertical ? way.y : 0};
}

Ref<Node> UICenterOnChild::Closest() const {
  Ref<Node> closest;
  for (auto& child : mScrollView->content->node->Children())
    if (child->IsActiveSelf() && (!closest || glm::length(WayTo(*child)) < glm::length(WayTo(*closest))))
      closest = child;
  return closest;
}

// Returns the cell that a drag turns to. A drag to the left or upwards leads to the next one.
Ref<Node> UICenterOnChild::Turned(const Ref<Node>& closest) const {
  // A drag of (-30, 0) in a horizontal list gives 30, so the next sibling is taken; (30, 0) gives
  // -30 and the previous one.
  const float way = mScrollView->horizontal ? -dragged_.x : dragged_.y;
  // If the drag has already brought another cell nearest, it doesn't turn one further.
  if (!pages || closest != turning_ || way == 0) return closest;
  Ref<Node> next = mScrollView->content->node->Child(closest->SiblingIndex() + (way > 0 ? 1 : -1));
  return next && next->IsActiveSelf() ? next : closest;
}

void UICenterOnChild::CenterOn(Ref<Node> target) {
  gliding_ = nullptr;
  if (!mScrollView || !mScrollView->content) return;
  if (target) {
    centered_ = target;
    Node& content = *mScrollView->content->node;
    content.SetLocalPosition(content.LocalPosition() + offset - Vec3(WayTo(*target), 0));
  }
  onChildCenterFinished(centered_);
}

void UICenterOnChild::Recenter() {
  if (!mScrollView || !mScrollView->content) return;
  Ref<Node> closest = Closest();
  if (closest) closest = Turned(closest);
  // Cleared before the early return too, so that the next drag notes its own first cell.
  turning_ = nullptr;
  if (!closest || (customRecenter && customRecenter(closest))) return;
  mScrollView->StopMovement();
  gliding_ = closest;
  closest->GetRect()->StopRoutine("glide");
  closest->GetRect()->StartRoutine(Glide(closest), "glide");
}

// Glides until `cell` is in the middle. It runs on the cell, so it ends when the list takes the cell back for another
// row.
Routine UICenterOnChild::Glide(Ref<Node> cell) {
  constexpr float there = 2;
  float nearest = std::numeric_limits<float>::max();
  // Ten frames in a row without getting 0.1 nearer end the glide, and CenterOn then covers the
  // rest at once.
  for (int stands = 0; stands < 10;) {
    co_await NextFrame();
    if (gliding_ != cell) co_return;
    const Vec2 way = WayTo(*cell) - Vec2(offset);
    // the first and last cell may never get there, because the list springs back at its ends
    if (glm::length(way) < there) break;
    stands = glm::length(way) < nearest - 0.1f ? 0 : stands + 1;
    nearest = std::min(nearest, glm::length(way));
    Node& content = *mScrollView->content->node;
    // At 60 frames a second this covers a quarter of the rest per frame. The cap of 1 prevents
    // overshooting after a long frame.
    content.SetLocalPosition(content.LocalPosition() - Vec3(way * std::min(1.0f, FrameClock::RealFrameTime() * 15), 0));
    mScrollView->StopMovement();
  }
  CenterOn(cell);
}

void CenterOnChild::CenterOn(const Ref<Node>& target, float speed) {
  if (!ScrollView || !target) return;
  const Vec3 at = node->LocalPosition();
  node->SetLocalPosition({at.x, at.y + speed, 0});
  distance_ += speed;
  if (distance_ < 120 || node->ChildCount() == 0) return;
  distance_ = 0;
  Ref<Node> first = node->Child(0);
  first->SetAsLast();
  // Ten children 120 apart span 1200, so the old first child lands one place below the last. At a
  // speed of 30 this happens on the fourth call.
  first->SetLocalPosition({0, first->LocalPosition().y - 1200, 0});
  onChildCenterFinished(node->Child(0));
}
