#include "entity/plates/ui_follow_target.h"

#include "platform/widgets/canvas.h"
#include "platform/widgets/canvas_group.h"
#include "ui/panels/panel_manager.h"
#include "ui/widgets/keeps_clear.h"

REGISTER(UIFollowTarget);

void UIFollowTarget::FollowTransform(Ref<Node> target) {
  if (!target) return void(state_ = FollowState::Expired);
  target_ = std::move(target);
  state_ = FollowState::Active;
  EntityVisibleCam();
}
void UIFollowTarget::UnFollowTransform() {
  state_ = FollowState::None;
  ChildActive(true);
  children_.clear();
}

void UIFollowTarget::EntityVisibleCam() {
  const bool listsHidden = node->name.find("playerSlider") != std::string::npos;
  for (auto& child : node->Children())
    if ((child->IsActiveSelf() || listsHidden) && std::ranges::count(children_, child) == 0) children_.push_back(child);
  entity_ = target_->GetAbove<BaseEntity>();
  if (!entity_ || !entity_->visibleCam()) ChildActive(false);
}

void UIFollowTarget::ChildActive(bool show) {
  for (auto& child : children_) if (child) child->SetActive(show);
}

void UIFollowTarget::OnLateUpdate() {
  if (state_ != FollowState::Active) return;
  if (!target_) return void(state_ = FollowState::Expired);
  const bool isSeen = IsSeen();
  ChildActive(isSeen);
  Ref<Camera> world = Camera::Main(), screen = PanelManager::uiCamera();
  if (!isSeen || !world || !screen || !range) return;
  const Vec3 point = world->WorldToScreen(target_->Position());
  if (auto place = ScreenToLocal(*range->node, {point.x, point.y}, *screen)) node->SetLocalPosition(Vec3(*place + offsetPosition, 0));
  if (words.x > 0) GiveWay();
}

// It fades where the main screen has something to read, and comes again behind it.
void UIFollowTarget::GiveWay() {
  constexpr float fading = 6;  // a second
  const Box2 own = node->GetRect()->Area();
  const bool isCovered = KeepsClear::Meets(WorldAreaOf(*node, {own.x + (own.width - words.x) / 2, own.y, words.x, words.y}));
  Ref<CanvasGroup> group = isCovered ? node->GetOrAdd<CanvasGroup>() : node->Get<CanvasGroup>();
  const float goal = isCovered ? 0.0f : 1.0f;
  if (!group || group->opacity == goal) return;
  const float step = fading * FrameClock::FrameTime();
  group->opacity = glm::clamp(goal, group->opacity - step, group->opacity + step);
}

void UIFollowTarget::SetUiFollow(WidgetOf<Node> child, bool add) {
  if (!child) return;
  const Ref<Node> listed = child;
  std::erase(children_, listed);
  listed->SetActive(add);
  if (add) children_.push_back(listed);
}
