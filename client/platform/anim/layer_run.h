#pragma once
#include "platform/anim/bone_set.h"
#include "platform/anim/controller.h"

// The progress of one layer of an animator: the state that plays, and the pose it blends from.
struct LayerRun {
  int state = 0;
  double time = 0;  // in lengths of the clip, counting every pass
  int visit = 0;    // goes up with each state that begins

  float share = 1;    // how far the state has blended in
  float mixSeconds = 0;
  Pose pose, before;  // as shown last, and as shown when the state began
  float cover = 0, coverBefore = 0;  // how much each of them hides the layers below

  void Enter(int newState, float seconds, double startTime) {
    state = newState;
    time = startTime;
    ++visit;
    mixSeconds = seconds;
    share = seconds > 0 ? 0.0f : 1.0f;
    // without a pose the last clip was never shown, so the one before it goes on fading
    if (!pose.empty() || cover <= 0) {
      before = std::exchange(pose, {});
      coverBefore = cover;
    }
  }

  // Computes the pose. `clip` is -1 for a state that moves nothing. The lowest layer then shows the figure at rest.
  void Show(const BoneSet& bones, int clip, float clipShare, bool adds, bool lowest, float seconds);
};
