#pragma once
#include "base/variant.h"
#include "platform/scene/scene.h"

// A countdown in real time, on its own node. It goes on while the game is paused or slowed down. Unless it repeats, its
// node is destroyed after the end. The caller keeps the argument lists.
class ObjectTimer : public Component {
 public:
  using TimerFinish = Callback<void(QuickVarList& args)>;
  using TimerRunning = Callback<void(QuickVarList& args)>;

  static Ref<ObjectTimer> CreateTimer(std::string timerName);  // doesn't start it

  // Calls `onRunning` every `duration` seconds and `onFinish` after `total` seconds. With a `total` of 0 it never ends.
  void Run(float duration, float total, TimerFinish onFinish, TimerRunning onRunning = {}, bool repeate = false,
      Ref<QuickVarList> args = nullptr);
  void Pause();
  void Connitue();
  void ReStart();  // starts from 0; a paused timer stays paused
  void ChangeTotalTime(float val) { total_ += val; }  // lasting
  void Destroy();

  bool IsRun() const { return isRun_; }

 private:
  void OnUpdate() override;
  void OnDestroy() override {
    isRun_ = false;
    isFinish_ = true;
  }
  bool IsOver() const;

  TimerFinish onFinish_;
  TimerRunning onRunning_;
  // Keeps the callbacks' objects alive, because nothing else may refer to them.
  Ref<Object> finishTarget_, runningTarget_;
  Ref<QuickVarList> args_;
  double start_ = 0, total_ = 0, duration_ = 1;
  double pausedAt_ = 0, paused_ = 0;  // start of the current pause, and the length of all pauses
  double elapsed_ = 0, nextTick_ = 0;
  bool repeate_ = false, isRun_ = false, isFinish_ = false;
};
