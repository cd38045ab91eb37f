#pragma once
#include "base/clock.h"
#include "base/object.h"

// The seconds until the player may change his fighting style again.
class FactionStruct : public Object {
 public:
  FactionStruct(int style, int seconds) : factionID(style), timer(seconds) {}

  int factionID = 0;        // the one that he has changed to
  int timer = 0;            // seconds left
  bool IsTimer = false;     // it counts
  bool isDestory = false;   // it has come to its end

  void SetIsTimer(bool counts) {
    IsTimer = counts;
    isDestory = false;
  }
  void Update() {  // every frame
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
