#pragma once
#include "base/variant.h"
#include "platform/scene/scene.h"

// A countdown on a node of its own, in real time: it goes on while the game is slowed or paused.
// Without repetition its node goes after the finish. Lists given as arguments stay their owner's.
class ObjectTimer : public Component {
 public:
  using TimerFinish = Callback<void(QuickVarList& args)>;
  using TimerRunning = Callback<void(QuickVarList& args)>;

  static Ref<ObjectTimer> CreateTimer(std::string timerName);  // not running yet

  // Calls onRunning every `duration` seconds and onFinish after `total`, which 0 never reaches.
  void Run(float duration, float total, TimerFinish onFinish, TimerRunning onRunning = {}, bool repeate = false,
      Ref<QuickVarList> args = nullptr);
  void Pause();
  void Connitue();
  void ReStart();  // from 0; a pause stays a pause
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
  Ref<Object> finishTarget_, runningTarget_;  // the timer may be the only one that knows them
  Ref<QuickVarList> args_;
  double start_ = 0, total_ = 0, duration_ = 1;
  double pausedAt_ = 0, paused_ = 0;  // when the last pause began; all pauses together
  double elapsed_ = 0, nextTick_ = 0;
  bool repeate_ = false, isRun_ = false, isFinish_ = false;
};
