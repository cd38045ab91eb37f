#pragma once
#include "platform/anim/clip.h"
#include "platform/scene/node.h"

// The nodes that an animator's clips move. They are found by name below the animator's node.
class BoneSet {
 public:
  // Finds the bones that `clips` move. Bones found earlier keep their places in the poses.
  void Bind(const Ref<Node>& root, const std::vector<Ref<AnimationClip>>& clips);

  const Pose& Rest() const { return rest_; }  // how the bones stood when they were found
  // Fills `pose` from the clip with this number. Bones that the clip doesn't move are at rest.
  void Take(int clip, float share, Pose& pose) const;
  // The same, as a difference from the start of the clip.
  void TakeDifference(int clip, float share, Pose& pose) const;
  void Complete(Pose& pose, bool difference) const;  // adds bones that have been found since `pose` was made
  void Show(const Pose& pose) const;

 private:
  struct Bound {
    Ref<AnimationClip> clip;
    std::vector<int> bones;  // for each track; -1: the figure has no bone of that name
  };
  int Find(const Ref<Node>& root, const std::string& name);

  std::vector<std::string> names_;
  std::vector<Ref<Node>> nodes_;
  Pose rest_;
  std::vector<Bound> bound_;
};
