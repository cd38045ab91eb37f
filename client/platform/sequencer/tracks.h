#pragma once
#include "platform/anim/animator.h"
#include "platform/assets/kinds.h"
#include "platform/sequencer/sequence_item.h"

// Sequence items that the engine provides. All points are in the sequencer's space.

// Returns a point on a smooth curve through `points`, at `share` of its length. Like the next function, returns the
// origin if there are no points.
Vec3 PointOnCurve(const std::vector<Vec3>& points, float share);
// A point on the straight lines between `points`, `metres` from the start.
Vec3 PointOnWay(const std::vector<Vec3>& points, float metres);

// Moves the camera on its node along one path while it looks along another.
class ShotItem : public SequenceItem {
 public:
  FIELD(std::vector<Vec3>, way);  // a smooth curve through these points; with a single point the camera stays there
  FIELD(std::vector<Vec3>, looks);  // the same for the point that the camera looks at
  FIELD(std::vector<float>, lens);  // field of view in degrees, from the first value to the last; empty: unchanged
  FIELD(bool, soft);  // starts and stops gently

 private:
  void Move(float time) override;
};

// Adds a copy of a figure below its node, with an animation state for each of its clips.
class StagedFigure : public Component {
 public:
  FIELD(Ref<NodeTemplate>, pattern);
  FIELD(Ref<AnimatorController>, moves);

 private:
  void OnCreate() override;
};

// The figure that items on the same node move. It may be replaced before the sequence plays.
class SequenceActor : public Component {
 public:
  FIELD(Ref<Node>, actor);
  static Ref<Node> For(const Component& item);  // none if the item's node has no actor
};

// Moves the actor along its path at a steady pace, looking ahead.
class WalkItem : public SequenceItem {
 public:
  FIELD(std::vector<Vec3>, way);
  FIELD(bool, slides);  // keeps its direction, like a boat

 private:
  void Begin() override;
  void Move(float time) override;
  float length_ = 0;
  Quat before_{1, 0, 0, 0};
};

// Shows its node only while the item runs.
class ShowItem : public SequenceItem {
  void Begin() override {
    if (Ref<Node> actor = SequenceActor::For(*this)) actor->SetActive(true);
  }
  void End() override {
    if (Ref<Node> actor = SequenceActor::For(*this)) actor->SetActive(false);
  }
};

// Turns the actor towards a point.
class TurnItem : public SequenceItem {
 public:
  FIELD(Vec3, to);

 private:
  void Begin() override;
  void Move(float time) override;
  Quat before_{1, 0, 0, 0};
};

// An animation state that the actor takes on at time `at`.
struct AnimationCue {
  FIELD(float, at);
  FIELD(std::string, state);
  FIELD(float, stride, 1);  // sets the animator's parameter "stride"
};
class AnimationTimeline : public SequenceItem {
 public:
  FIELD(std::vector<AnimationCue>, cues);  // sorted by time
  void SetAnimator(Ref<Animator> animator) { animator_ = std::move(animator); }  // default: the actor's animator

 private:
  void Begin() override { next_ = 0; }
  void Move(float time) override;
  Ref<Animator> animator_;
  size_t next_ = 0;
};
