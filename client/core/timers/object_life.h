#pragma once
#include "base/variant.h"
#include "platform/scene/manager.h"

// A countdown in game time. ObjectLifeManager takes it one step further every frame until the
// scene is left; it may be set anew as often as one likes.
class ObjectLife : public Object {
 public:
  using TimeFinish = Callback<void(QuickVarList& args, float time)>;
  using TimeRunning = Callback<void(QuickVarList& args, float time, float allTime)>;

  static Ref<ObjectLife> CreateLeft();

  // Ticks every `duration` seconds, at 0 too if wanted, and finishes after `total`.
  void Set(float duration, float total, bool run, TimeFinish onFinish, TimeRunning onRunning = {}, bool repeate = false,
      Ref<QuickVarList> args = nullptr, bool isZeroRaise = false);
  void Update();
  void ReStart(bool run);
  void Run() { isRun_ = true; }
  void Pause() { isRun_ = false; }
  void Connitue() { isRun_ = true; }
  void ImmediateFinish();  // calls the finish now and stops, also when it repeats
  void ChangeArgs(Ref<QuickVarList> args) { args_ = std::move(args); }  // lasting
  void ChangeTotalTime(float val) { total_ += val; }  // lasting
  bool Contains(int value, int index) const { return args_ && args_->GetInt(index) == value; }
  bool IsOver() const { return !isRun_; }

 private:
  Ref<QuickVarList> Args();
  TimeFinish onFinish_;
  TimeRunning onRunning_;
  Ref<Object> finishTarget_, runningTarget_;  // the timer may be the only one that knows them
  Ref<QuickVarList> args_;
  float total_ = 0, duration_ = 1, elapsed_ = 0, sinceTick_ = 0;
  bool repeate_ = false, isRun_ = false, isZeroRaise_ = false, zeroDue_ = false;
};

class ObjectLifeManager : public ManagerTemplate<ObjectLifeManager> {
 public:
  static void AddLife(Ref<ObjectLife> life);

 private:
  void InitManager() override;
  void OnUpdate() override;
  std::vector<Ref<ObjectLife>> lives_;
};
