/*
 * Blends bone places and whole poses. Poses that are combined must list the same bones in the same
 * order, as they are matched by index.
 */
#include "platform/anim/pose.h"

Quat MixTurns(Quat from, Quat to, float share) {
  // A quaternion and its negative are the same turn. Flipping the sign picks the nearer of the
  // two.
  float sign = glm::dot(from, to) < 0 ? -1.0f : 1.0f;
  return glm::normalize(from * (1 - share) + to * (sign * share));
}

BonePlace Mix(const BonePlace& from, const BonePlace& to, float share) {
  return {glm::mix(from.position, to.position, share), MixTurns(from.rotation, to.rotation, share),
      glm::mix(from.scale, to.scale, share)};
}

void MixInto(Pose& pose, const Pose& other, float share) {
  if (share <= 0) return;
  if (share >= 1) {
    pose = other;
    return;
  }
  for (size_t i = 0; i < pose.size(); ++i) pose[i] = Mix(pose[i], other[i], share);
}

void AddTo(Pose& pose, const Pose& difference, float share) {
  if (share <= 0) return;
  for (size_t i = 0; i < pose.size(); ++i) {
    pose[i].position += difference[i].position * share;
    pose[i].rotation = pose[i].rotation * MixTurns({1, 0, 0, 0}, difference[i].rotation, share);
    // Scales multiply, so the neutral value is 1: a difference of 3 at share 0.5 doubles the
    // scale.
    pose[i].scale *= glm::mix(Vec3(1), difference[i].scale, share);
  }
}
