#pragma once
#include "base/clock.h"
#include "core/panels.h"
#include "play/input/input_manager.h"

// Decides when the player's functions fold by themselves: at a touch of the world, or after ten seconds without a
// choice. They stay open while a new function is presented. While a guide is open, the ten seconds don't run.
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
