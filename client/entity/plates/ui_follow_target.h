#pragma once  // To show words over somebody's head: UIFollowTarget, as in NPCTalkPanel.sheet
#include "entity/base/base_entity.h"
#include "ui/widgets/widget_of.h"

// Keeps its node where a node of the world is on the screen. What it lists hides while the entity there is
// hidden or no camera sees it.
class UIFollowTarget : public Component {
 public:
  FIELD(Vec2, offsetPosition, 0.0f, 0.0f);  // from there, in canvas units
  Ref<Rect> range;  // the rectangle that it moves in

  void FollowTransform(Ref<Node> target);  // lists what is shown in its node; without a target it expires
  void UnFollowTransform();                // shows what it lists, and forgets it

  // Shows a node in it and lists it, so that it hides with the entity; or hides it and takes it off the list.
  void SetUiFollow(WidgetOf<Node> child, bool add);

  bool Active() const { return state_ == FollowState::Active; }
  bool Expired() const { return !Active(); }  // also before the first target

 private:
  enum class FollowState { None, Active, Expired };  // Expired: the target is gone
  void OnLateUpdate() override;
  void EntityVisibleCam();
  bool IsSeen() const;
  void ChildActive(bool show);

  Ref<Node> target_;
  Ref<BaseEntity> entity_;  // that the target belongs to, if any
  std::vector<Ref<Node>> children_;
  FollowState state_ = FollowState::None;
};
