#pragma once
#include "base/callback.h"
#include "platform/scene/rect.h"

// Describes a new skill that flies to its button, for the panel that shows the flight.
class AddSkillInfo : public Object {
 public:
  int skillID = 0;
  Ref<Rect> target;
  bool isLock = false;
  Callback<void(Ref<Rect> target, int skill, bool isLock)> onFinish;
  void DoFinish() {
    if (onFinish) onFinish(target, skillID, isLock);
  }
};
