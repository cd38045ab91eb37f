#pragma once
#include "platform/scene/manager.h"

// Provides one delay and one countdown for the whole game, in game time.
class TimerManger : public ManagerTemplate<TimerManger> {
 public:
  CallbackList<> CallBack;      // called after the delay, then cleared
  CallbackList<int> CallBack1;  // called each second with the remaining seconds, at last with -1, then cleared
  CallbackList<> CallBack2;     // called at a pause, then cleared

  void SetTimer(float seconds);  // lasting
  // The first call of `callback` comes in the next frame.
  void SetTimer1(int seconds, Callback<void(int remaining)> callback);
  void SetPasue();  // stops the countdown until SetTimer or SetTimer1 is called

 private:
  void OnUpdate() override;
  bool waiting_ = false, counting_ = false, paused_ = false;
  float waited_ = 0, wait_ = 1;
  float sinceStep_ = 1;
  int remaining_ = 1;
};
