#pragma once
#include "platform/anim/animated.h"
#include "platform/anim/bone_set.h"

// Plays single clips by name, without a controller, such as a camera shake or a swinging sign. A track without a bone
// name moves the player's own node.
class ClipPlayer : public Animated {
 public:
  void AddClip(Ref<AnimationClip> clip);  // under its own name; replaces a clip of that name
  bool Play(std::string_view name);  // from the start; stops any other clip; false if there is no such clip
  void Stop() { playing_ = -1; }     // the nodes stay where they are
  bool IsPlaying() const { return playing_ >= 0; }  // false once a clip that doesn't loop has ended

  void Step(float seconds) override;

 private:
  int Find(std::string_view name) const;
  std::vector<Ref<AnimationClip>> clips_;
  BoneSet bones_;
  Pose pose_;
  int playing_ = -1;
  double time_ = 0;
};
