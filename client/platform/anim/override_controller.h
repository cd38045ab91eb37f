#pragma once
#include "platform/anim/controller.h"

// A controller with some clips replaced, such as the skills that one player has learned. Animators that run it keep
// their states, times and parameters.
class OverrideController : public Object {
 public:
  explicit OverrideController(Ref<AnimatorController> base = nullptr) { SetBase(std::move(base)); }

  struct Pair {
    Ref<AnimationClip> base, replacement;  // without a replacement the base clip plays
  };
  void SetBase(Ref<AnimatorController> base);  // removes all replacements
  const Ref<AnimatorController>& Base() const { return base_; }
  const std::vector<Pair>& Pairs() const { return pairs_; }  // one for each clip of the base
  // Finds the base clips by name. Clips that the base doesn't have are skipped.
  void Apply(const std::vector<Pair>& changes);

  const Ref<AnimationClip>& Clip(int index) const;
  int Version() const { return version_; }  // changes with each replacement

 private:
  Ref<AnimatorController> base_;
  std::vector<Pair> pairs_;
  int version_ = 0;
};
