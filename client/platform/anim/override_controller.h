#pragma once
#include "platform/anim/controller.h"

// A controller with some of its clips exchanged, such as the skills that one player has learned.
// Animators that run it go on from where they are: states, times and parameters stay.
class OverrideController : public Object {
 public:
  explicit OverrideController(Ref<AnimatorController> base = nullptr) { SetBase(std::move(base)); }

  struct Pair {
    Ref<AnimationClip> base, replacement;  // no replacement: the base clip itself plays
  };
  void SetBase(Ref<AnimatorController> base);  // forgets what was exchanged
  const Ref<AnimatorController>& Base() const { return base_; }
  const std::vector<Pair>& Pairs() const { return pairs_; }  // one for each clip of the base
  // Finds the base clips by their names; those it has not are left out.
  void Apply(const std::vector<Pair>& changes);

  const Ref<AnimationClip>& Clip(int index) const;
  int Version() const { return version_; }  // another one after each change

 private:
  Ref<AnimatorController> base_;
  std::vector<Pair> pairs_;
  int version_ = 0;
};
