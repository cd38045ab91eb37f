/*
 * Advances countdowns by the frame time. CreateLeft enters a new life in the manager's list, Set
 * gives it times and callbacks, and the manager updates it each frame. A finished life stays in
 * the list, so it can be set again, until the exit from the scene empties the list.
 */
#include "core/timers/object_life.h"

#include "base/clock.h"
#include "core/game_event_manager.h"

REGISTER(ObjectLifeManager);

Ref<ObjectLife> ObjectLife::CreateLeft() {
  Ref<ObjectLife> life = New<ObjectLife>();
  ObjectLifeManager::AddLife(life);
  return life;
}

void ObjectLife::Set(float duration, float total, bool run, TimeFinish onFinish, TimeRunning onRunning, bool repeate,
    Ref<QuickVarList> args, bool isZeroRaise) {
  // Read before the moves below, which may leave the callbacks empty.
  finishTarget_ = onFinish.Target();
  runningTarget_ = onRunning.Target();
  onFinish_ = std::move(onFinish);
  onRunning_ = std::move(onRunning);
  args_ = std::move(args);
  duration_ = duration;
  total_ = total;
  repeate_ = repeate;
  isZeroRaise_ = isZeroRaise;
  ReStart(run);
}

void ObjectLife::ReStart(bool run) {
  elapsed_ = sinceTick_ = 0;
  isRun_ = run;
  zeroDue_ = isZeroRaise_;
}

Ref<QuickVarList> ObjectLife::Args() {
  if (!args_) args_ = New<QuickVarList>();
  return args_;
}

void ObjectLife::Update() {
  if (!isRun_) return;
  if (std::exchange(zeroDue_, false)) onRunning_(*Args(), elapsed_, total_);
  elapsed_ += FrameClock::FrameTime();
  sinceTick_ += FrameClock::FrameTime();
  if (sinceTick_ >= duration_) {
    // Time beyond the interval is dropped: with an interval of 1 and frames of 0.4 seconds, the
    // calls come at 1.2 and 2.4.
    sinceTick_ = 0;
    onRunning_(*Args(), elapsed_, total_);
  }
  if (elapsed_ < total_) return;
  // Cleared before onFinish, so that the callback can set this life going again.
  isRun_ = false;
  onFinish_(*Args(), total_);
  if (repeate_) ReStart(true);
}

void ObjectLife::ImmediateFinish() {
  onFinish_(*Args(), total_);
  isRun_ = false;
}

void ObjectLifeManager::AddLife(Ref<ObjectLife> life) {
  if (Ref<ObjectLifeManager> manager = Instance()) manager->lives_.push_back(std::move(life));
}
void ObjectLifeManager::InitManager() {
  GameEventManager::RegisterEvent(
      GameEventTypes::ExitScene, {this, [this](GameEventTypes, QuickVarList&) { lives_.clear(); }});
}
void ObjectLifeManager::OnUpdate() {
  // Uses an index, because a callback may add lives or clear the list, which would invalidate
  // iterators.
  for (size_t i = 0; i < lives_.size(); ++i) {
    Ref<ObjectLife> life = lives_[i];  // a copy, because it may change the list
    Guarded([&] { life->Update(); });
  }
}
