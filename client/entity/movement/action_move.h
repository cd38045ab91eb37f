#pragma once
#include <string>

#include "base/enum_names.h"
#include "base/math.h"
#include "platform/scene/component.h"

class BaseEntity;

ENUM(DISTANCE_TYPE, DISTANCE_NONE = 0, DISTANCE_FIX, DISTANCE_TARGET, DISTANCE_CUS_FIX);

// A move that the animation of an action makes. Its steps are stretched so that the whole way of the
// clip, disAction, covers the real one.
struct ActionMoveArgs {
  bool hasActionMove = false;
  std::string action;
  DISTANCE_TYPE disType = DISTANCE_TYPE::DISTANCE_NONE;  // DISTANCE_CUS_FIX: not stretched
  float disAction = 0, disReal = 0;
  float disDelta = 0;  // of the clip's way so far
  Vec3 destination{0};
  bool hasHeight = false;  // held at `height` meanwhile
  float height = 0;

  float Stretch() const {
    return disAction > 0 && disType != DISTANCE_TYPE::DISTANCE_CUS_FIX ? disReal / disAction : 1;
  }
};

// Beside the animator of a figure: makes its steps heard, and moves the entity by what an action travels.
class MoveFootStep : public Component {
  void OnCreate() override;
  HANDLER(Footstep);
  void Footstep(int sound);  // named by clips
  void Travel(Vec3 step);
  bool CheckStepDistance(Vec3 ahead);

  Ref<BaseEntity> entity_;
  int blockedSteps_ = 0;  // in a row
};
