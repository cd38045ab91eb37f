/*
 * Keeps a list of bones whose places are the indexes of every pose. names_, nodes_ and rest_ run
 * in parallel and only grow, so the places in an earlier pose keep their meaning when new clips
 * are bound. Bind turns the tracks of each clip into such places; Take and TakeDifference use them
 * to fill a pose, and Show writes it to the nodes.
 */
#include "platform/anim/bone_set.h"

// An empty name is the root itself. A name whose node is gone is looked up again and gets a new
// place; the old place stays empty.
int BoneSet::Find(const Ref<Node>& root, const std::string& name) {
  for (size_t i = 0; i < names_.size(); ++i)
    if (names_[i] == name && nodes_[i]) return int(i);
  Ref<Node> bone = name.empty() ? root : root->FindBelow(name);
  if (!bone) return -1;
  names_.push_back(name);
  nodes_.push_back(bone);
  rest_.push_back({bone->LocalPosition(), bone->LocalRotation(), bone->LocalScale()});
  return int(nodes_.size()) - 1;
}

// Clips mostly name their bones in the same order, so the search starts at the next bone.
void BoneSet::Bind(const Ref<Node>& root, const std::vector<Ref<AnimationClip>>& clips) {
  bound_.clear();
  bound_.reserve(clips.size());
  for (auto& clip : clips) {
    Bound& bound = bound_.emplace_back(Bound{clip, {}});
    bound.bones.reserve(clip->tracks.size());
    int next = 0;
    for (auto& track : clip->tracks) {
      const bool isNext = size_t(next) < names_.size() && names_[size_t(next)] == track.bone && nodes_[size_t(next)];
      bound.bones.push_back(isNext ? next : Find(root, track.bone));
      // After a missing bone, -1, the guess starts again at place 0.
      next = bound.bones.back() + 1;
    }
  }
}

void BoneSet::Take(int clip, float share, Pose& pose) const {
  pose = rest_;
  const Bound& bound = bound_[size_t(clip)];
  for (size_t i = 0; i < bound.bones.size(); ++i)
    if (int bone = bound.bones[i]; bone >= 0) bound.clip->tracks[i].Take(share, pose[size_t(bone)]);
}

void BoneSet::TakeDifference(int clip, float share, Pose& pose) const {
  pose.assign(rest_.size(), {});
  const Bound& bound = bound_[size_t(clip)];
  for (size_t i = 0; i < bound.bones.size(); ++i) {
    if (bound.bones[i] < 0) continue;
    BonePlace first, now;
    bound.clip->tracks[i].Take(0, first);
    bound.clip->tracks[i].Take(share, now);
    // Each part takes away the start of the clip: a scale that goes from 2 to 3 gives 1.5.
    pose[size_t(bound.bones[i])] = {
        now.position - first.position, glm::conjugate(first.rotation) * now.rotation, now.scale / first.scale};
  }
}

void BoneSet::Complete(Pose& pose, bool difference) const {
  for (size_t i = pose.size(); i < rest_.size(); ++i) pose.push_back(difference ? BonePlace() : rest_[i]);
}

void BoneSet::Show(const Pose& pose) const {
  for (size_t i = 0; i < pose.size(); ++i) {
    Node* node = nodes_[i].get();
    if (!node) continue;
    node->SetLocalPosition(pose[i].position);
    node->SetLocalRotation(pose[i].rotation);
    node->SetLocalScale(pose[i].scale);
  }
}
