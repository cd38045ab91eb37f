#pragma once
#include "base/clock.h"
#include "core/panels.h"
#include "play/input/input_manager.h"

// When the player's functions fold by themselves: at a touch of the world, or after ten seconds in which nobody
// has opened one. They stay while a new function is presented; a guide that points at them only keeps the seconds.
//
//   if (idle_.IsOver(isUnfolded, isPresenting)) Fold();      every frame
class IdleFold {
 public:
  bool IsOver(bool isUnfolded, bool isPresenting) {
    if (!isUnfolded) {
      seconds_ = 0;
      return false;
    }
    if (isPresenting) return false;
    if (InputManager::GetButton(InputManager::touchScreenName)) {
      seconds_ = 0;
      return true;
    }
    if (GetPanel("GuidePanel")) return false;
    seconds_ += FrameClock::FrameTime();
    if (seconds_ < 10) return false;
    seconds_ = 0;
    return true;
  }

 private:
  double seconds_ = 0;
};
