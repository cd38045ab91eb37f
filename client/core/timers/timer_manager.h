#pragma once
#include "platform/scene/manager.h"

// One wait and one countdown in whole seconds for the whole game, in game time.
class TimerManger : public ManagerTemplate<TimerManger> {
 public:
  CallbackList<> CallBack;      // when the wait is over; then the list is emptied
  CallbackList<int> CallBack1;  // every second: what remains, at last -1; then the list is emptied
  CallbackList<> CallBack2;     // at a pause; then the list is emptied

  void SetTimer(float seconds);  // lasting
  void SetTimer1(int seconds, Callback<void(int remaining)> callback);  // the first call comes with the next frame
  void SetPasue();  // the countdown stands still until one of the two is set again

 private:
  void OnUpdate() override;
  bool waiting_ = false, counting_ = false, paused_ = false;
  float waited_ = 0, wait_ = 1;
  float sinceStep_ = 1;
  int remaining_ = 1;
};
