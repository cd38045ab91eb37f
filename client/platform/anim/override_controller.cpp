/*
 * Keeps one pair for each clip of the base, in the same order, so that a clip index of the base
 * also works in Clip. Both ways of changing the pairs raise the version.
 */
#include "platform/anim/override_controller.h"

void OverrideController::SetBase(Ref<AnimatorController> base) {
  base_ = std::move(base);
  pairs_.clear();
  if (base_) pairs_.reserve(base_->clips.size());
  if (base_)
    for (auto& clip : base_->clips) pairs_.push_back({clip, nullptr});
  ++version_;
}

void OverrideController::Apply(const std::vector<Pair>& changes) {
  for (const Pair& change : changes) {
    int index = change.base && base_ ? base_->FindClip(change.base->name) : -1;
    // A change without a replacement brings the base clip back.
    if (index >= 0) pairs_[size_t(index)].replacement = change.replacement;
  }
  ++version_;
}

const Ref<AnimationClip>& OverrideController::Clip(int index) const {
  const Pair& pair = pairs_.at(size_t(index));
  return pair.replacement ? pair.replacement : pair.base;
}
