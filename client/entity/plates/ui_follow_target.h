#pragma once  // To show a text over a character's head: UIFollowTarget, as in NPCTalkPanel.sheet
#include "entity/base/base_entity.h"
#include "ui/widgets/widget_of.h"

// Keeps its node on the screen where a node of the world is. It hides its children while the entity there is hidden, or
// no camera sees it.
class UIFollowTarget : public Component {
 public:
  FIELD(Vec2, offsetPosition, 0.0f, 0.0f);  // the distance from there, in canvas units
  Ref<Rect> range;  // the area that it stays in

  void FollowTransform(Ref<Node> target);  // adds the visible children of its node; without a `target` it expires
  void UnFollowTransform();  // shows and removes all children

  // Shows `child` and adds it, so that it hides with the entity. With `add` false, hides and removes it.
  void SetUiFollow(WidgetOf<Node> child, bool add);

  bool Active() const { return state_ == FollowState::Active; }
  bool Expired() const { return !Active(); }  // also true before the first target

 private:
  enum class FollowState { None, Active, Expired };  // Expired: the target is gone
  void OnLateUpdate() override;
  void EntityVisibleCam();
  bool IsSeen() const;
  void ChildActive(bool show);

  Ref<Node> target_;
  Ref<BaseEntity> entity_;  // the entity that the target belongs to, if any
  std::vector<Ref<Node>> children_;
  FollowState state_ = FollowState::None;
};
