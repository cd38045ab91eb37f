#pragma once
#include <string>

#include "base/enum_names.h"
#include "base/math.h"
#include "platform/scene/component.h"

class BaseEntity;

ENUM(DISTANCE_TYPE, DISTANCE_NONE = 0, DISTANCE_FIX, DISTANCE_TARGET, DISTANCE_CUS_FIX);

// A move made by the animation of an action. The clip covers the distance disAction; each step is stretched so that the
// entity covers disReal.
struct ActionMoveArgs {
  bool hasActionMove = false;
  std::string action;
  DISTANCE_TYPE disType = DISTANCE_TYPE::DISTANCE_NONE;  // DISTANCE_CUS_FIX: not stretched
  float disAction = 0, disReal = 0;
  float disDelta = 0;  // how much of disAction is done
  Vec3 destination{0};
  bool hasHeight = false;  // keeps the entity at `height` during the move
  float height = 0;

  float Stretch() const {
    return disAction > 0 && disType != DISTANCE_TYPE::DISTANCE_CUS_FIX ? disReal / disAction : 1;
  }
};

// On the node of a model's animator: plays the sounds of its steps, and moves the entity along with its actions.
class MoveFootStep : public Component {
  void OnCreate() override;
  HANDLER(Footstep);
  void Footstep(int sound);  // called by clips
  void Travel(Vec3 step);
  bool CheckStepDistance(Vec3 ahead);

  Ref<BaseEntity> entity_;
  int blockedSteps_ = 0;  // in a row
};
