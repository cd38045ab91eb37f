#pragma once
#include "base/variant.h"
#include "platform/scene/manager.h"

// A countdown in game time. ObjectLifeManager advances it each frame until the player leaves the scene. It can be set
// again at any time.
class ObjectLife : public Object {
 public:
  using TimeFinish = Callback<void(QuickVarList& args, float time)>;
  using TimeRunning = Callback<void(QuickVarList& args, float time, float allTime)>;

  static Ref<ObjectLife> CreateLeft();

  // Calls `onRunning` every `duration` seconds, with `isZeroRaise` also at the start, and `onFinish` after `total`.
  void Set(float duration, float total, bool run, TimeFinish onFinish, TimeRunning onRunning = {}, bool repeate = false,
      Ref<QuickVarList> args = nullptr, bool isZeroRaise = false);
  void Update();
  void ReStart(bool run);
  void Run() { isRun_ = true; }
  void Pause() { isRun_ = false; }
  void Connitue() { isRun_ = true; }
  void ImmediateFinish();  // calls `onFinish` now and stops, even if it repeats
  void ChangeArgs(Ref<QuickVarList> args) { args_ = std::move(args); }  // lasting
  void ChangeTotalTime(float val) { total_ += val; }  // lasting
  bool Contains(int value, int index) const { return args_ && args_->GetInt(index) == value; }
  bool IsOver() const { return !isRun_; }

 private:
  Ref<QuickVarList> Args();
  TimeFinish onFinish_;
  TimeRunning onRunning_;
  // Keeps the callbacks' objects alive, because nothing else may refer to them.
  Ref<Object> finishTarget_, runningTarget_;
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
