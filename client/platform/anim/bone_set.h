#pragma once
#include "platform/anim/clip.h"
#include "platform/scene/node.h"

// The nodes that the clips of one animator move, found by their names below its own node.
class BoneSet {
 public:
  // Looks up what these clips move; earlier bones keep their places in the poses.
  void Bind(const Ref<Node>& root, const std::vector<Ref<AnimationClip>>& clips);

  const Pose& Rest() const { return rest_; }  // how the bones stood when they were found
  // A pose of the clip with this number; bones that it does not move are at rest.
  void Take(int clip, float share, Pose& pose) const;
  // The same as a difference from the clip's first moment.
  void TakeDifference(int clip, float share, Pose& pose) const;
  void Complete(Pose& pose, bool difference) const;  // with bones that have been found since
  void Show(const Pose& pose) const;

 private:
  struct Bound {
    Ref<AnimationClip> clip;
    std::vector<int> bones;  // of each track; -1: the figure has none of that name
  };
  int Find(const Ref<Node>& root, const std::string& name);

  std::vector<std::string> names_;
  std::vector<Ref<Node>> nodes_;
  Pose rest_;
  std::vector<Bound> bound_;
};
