/*
 * Moves a layer's blend on by one step, and works out its pose and how much it hides the layers
 * below.
 */
#include "platform/anim/layer_run.h"

void LayerRun::Show(const BoneSet& bones, int clip, float clipShare, bool adds, bool lowest, float seconds) {
  if (share < 1) share = std::min(1.0f, share + seconds / mixSeconds);
  float coverNow = clip >= 0 || lowest ? 1.0f : 0.0f;
  cover = lowest ? 1.0f : glm::mix(coverBefore, coverNow, share);
  if (cover <= 0) return;
  if (clip < 0) pose = lowest ? bones.Rest() : before;
  else if (adds) bones.TakeDifference(clip, clipShare, pose);
  else bones.Take(clip, clipShare, pose);
  if (share >= 1 || coverBefore <= 0) return;
  // Each of the two poses counts by how much it covers.
  Pose now = std::exchange(pose, before);
  // With `coverBefore` 0.5, `coverNow` 1 and `share` 0.5, `cover` is 0.75 and the new pose counts
  // 0.5 / 0.75, about 0.67.
  MixInto(pose, now, share * coverNow / cover);
}
