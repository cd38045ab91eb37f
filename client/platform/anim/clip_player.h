#pragma once
#include "platform/anim/animated.h"
#include "platform/anim/bone_set.h"

// Plays single clips by their names, without a controller: a shaking camera, a swinging sign.
// A track without a bone's name moves the player's own node.
class ClipPlayer : public Animated {
 public:
  void AddClip(Ref<AnimationClip> clip);  // under its name; replaces one of the same name
  bool Play(std::string_view name);  // from the start, instead of any other; false without such a clip
  void Stop() { playing_ = -1; }     // the nodes stay where they are
  bool IsPlaying() const { return playing_ >= 0; }  // until the end of a clip that does not loop

  void Step(float seconds) override;

 private:
  int Find(std::string_view name) const;
  std::vector<Ref<AnimationClip>> clips_;
  BoneSet bones_;
  Pose pose_;
  int playing_ = -1;
  double time_ = 0;
};
