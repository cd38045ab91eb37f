#pragma once
#include "base/clock.h"
#include "base/object.h"

// The time until the player may change the fighting style again.
class FactionStruct : public Object {
 public:
  FactionStruct(int style, int seconds) : factionID(style), timer(seconds) {}

  int factionID = 0;        // the style changed to
  int timer = 0;            // seconds left
  bool IsTimer = false;     // true while it counts
  bool isDestory = false;   // true when the time is over

  void SetIsTimer(bool counts) {
    IsTimer = counts;
    isDestory = false;
  }
  void Update() {  // to be called every frame
    if (!IsTimer || (time_ += FrameClock::FrameTime()) < 1) return;
    time_ = 0;
    if (timer-- == 0) {
      isDestory = true;
      IsTimer = false;
    }
  }

 private:
  float time_ = 1;
};
