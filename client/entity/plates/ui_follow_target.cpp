/*
 * Moves a plate at each late update to the screen point of its target, and shows or hides the
 * listed children with the entity. FollowTransform fills the list and starts this,
 * UnFollowTransform ends it, and a lost target leads to Expired, by which Plates::RemoveLost finds
 * the plate.
 */
#include "entity/plates/ui_follow_target.h"

#include "platform/widgets/canvas.h"
#include "ui/panels/panel_manager.h"

REGISTER(UIFollowTarget);

void UIFollowTarget::FollowTransform(Ref<Node> target) {
  if (!target) {
    state_ = FollowState::Expired;
    return;
  }
  target_ = std::move(target);
  state_ = FollowState::Active;
  EntityVisibleCam();
}
void UIFollowTarget::UnFollowTransform() {
  state_ = FollowState::None;
  // Shown before the list is cleared, so that a plate goes back to its pool with no child left
  // hidden.
  ChildActive(true);
  children_.clear();
}

static bool IsInSight(const BaseEntity& entity) {  // checks all parts, because some may be hidden
  return entity.visibleCam() ||
      std::ranges::any_of(entity.Renderers(), [](auto& part) { return part && part->WasSeen(); });
}
// A target without an entity counts as seen.
bool UIFollowTarget::IsSeen() const { return !entity_ || (IsInSight(*entity_) && entity_->IsVisible()); }
void UIFollowTarget::EntityVisibleCam() {
  // Nodes with this name list hidden children too, so these appear once the target is seen.
  const bool listsHidden = node->name.find("playerSlider") != std::string::npos;
  for (auto& child : node->Children())
    if ((child->IsActiveSelf() || listsHidden) && std::ranges::count(children_, child) == 0) children_.push_back(child);
  entity_ = target_->GetAbove<BaseEntity>();
  if (!entity_ || !IsInSight(*entity_)) ChildActive(false);
}

void UIFollowTarget::ChildActive(bool show) {
  for (auto& child : children_)
    if (child) child->SetActive(show);
}

void UIFollowTarget::OnLateUpdate() {
  if (state_ != FollowState::Active) return;
  if (!target_) {
    state_ = FollowState::Expired;
    return;
  }
  Ref<Camera> world = Camera::Main(), screen = PanelManager::uiCamera();
  const Vec3 point = world ? world->WorldToScreen(target_->Position()) : Vec3(0);
  const bool isSeen = IsSeen() && point.z >= 0;  // not behind the camera
  ChildActive(isSeen);
  if (!isSeen || !world || !screen || !range) return;
  if (auto place = ScreenToLocal(*range->node, {point.x, point.y}, *screen))
    node->GetRect()->SetAnchoredPosition(*place + offsetPosition);
}

void UIFollowTarget::SetUiFollow(WidgetOf<Node> child, bool add) {
  if (!child) return;
  const Ref<Node> listed = child;
  // Erased first, so adding a child twice lists it once.
  std::erase(children_, listed);
  listed->SetActive(add);
  if (add) children_.push_back(listed);
}
