#pragma once
#include "platform/anim/animator.h"
#include "platform/assets/kinds.h"
#include "platform/sequencer/sequence_item.h"

// What the engine itself can do in a sequence. All points are in the sequencer's space.

// of a smooth curve through all of them; as below, the origin for none
Vec3 PointOnCurve(const std::vector<Vec3>& points, float share);
Vec3 PointOnWay(const std::vector<Vec3>& points, float metres);   // so far along the straight lines between them

// The camera on its node flies along its way, looking along another one.
class ShotItem : public SequenceItem {
 public:
  FIELD(std::vector<Vec3>, way);    // a smooth curve through these; a single point: it stands
  FIELD(std::vector<Vec3>, looks);  // the same, of what it looks at
  FIELD(std::vector<float>, lens);  // degrees of the view, from the first to the last; none: as it is
  FIELD(bool, soft);                // it sets off and arrives gently

 private:
  void Move(float time) override;
};

// Puts a copy of a figure below its node, with what it can do here: a state for each of its clips.
class StagedFigure : public Component {
 public:
  FIELD(Ref<NodeTemplate>, pattern);
  FIELD(Ref<AnimatorController>, moves);

 private:
  void OnCreate() override;
};

// The figure that the items on the same node move. Another one may take its place before the sequence plays.
class SequenceActor : public Component {
 public:
  FIELD(Ref<Node>, actor);
  static Ref<Node> For(const Component& item);  // none without one
};

// Somebody goes his way at an even pace, looking ahead.
class WalkItem : public SequenceItem {
 public:
  FIELD(std::vector<Vec3>, way);
  FIELD(bool, slides);  // keeps its facing, as a boat on the water does

 private:
  void Begin() override;
  void Move(float time) override;
  float length_ = 0;
  Quat before_{1, 0, 0, 0};
};

// It is there only meanwhile.
class ShowItem : public SequenceItem {
  void Begin() override {
    if (Ref<Node> actor = SequenceActor::For(*this)) actor->SetActive(true);
  }
  void End() override {
    if (Ref<Node> actor = SequenceActor::For(*this)) actor->SetActive(false);
  }
};

// Somebody turns to a point.
class TurnItem : public SequenceItem {
 public:
  FIELD(Vec3, to);

 private:
  void Begin() override;
  void Move(float time) override;
  Quat before_{1, 0, 0, 0};
};

// What somebody does, one thing after the other: states of his animator.
struct AnimationCue {
  FIELD(float, at);
  FIELD(std::string, state);
  FIELD(float, stride, 1);  // the value "stride" of the animator
};
class AnimationTimeline : public SequenceItem {
 public:
  FIELD(std::vector<AnimationCue>, cues);  // by their times
  void SetAnimator(Ref<Animator> animator) { animator_ = std::move(animator); }  // else the actor's own

 private:
  void Begin() override { next_ = 0; }
  void Move(float time) override;
  Ref<Animator> animator_;
  size_t next_ = 0;
};
