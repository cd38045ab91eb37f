/*
 * Takes a component through creation, showing, hiding and its end, and runs its coroutines. Follow
 * compares the wanted state (IsShown) with the last one it told (shown_) and calls the handlers
 * for the difference. Flags change before a handler is called, so a nested Follow sees the new
 * state and doesn't repeat the call.
 */
#include "platform/scene/component.h"

#include "platform/scene/world.h"

bool Component::IsShown() const { return !ended_ && enabled_ && node->IsActive(); }

std::string Component::Describe() const { return Object::Describe() + " on " + (node ? node->name : "no node"); }

void Component::SetEnabled(bool enabled) {
  if (std::exchange(enabled_, enabled) != enabled) Follow();
}

// Creates, shows or hides the component to match its node. Handlers may change that again meanwhile.
void Component::Follow() {
  // Comes before Show, which ignores components without a place in the list.
  if (!ended_ && place_ < 0 && node->IsInScene()) world.components.Add(*this);
  if (!ended_ && !created_ && node->IsActive()) {
    created_ = true;
    Guarded(*this, [&] { OnCreate(); });
  }
  // Asked only after OnCreate, which may have hidden or disabled the component.
  if (shown_ == IsShown()) return;
  shown_ = !shown_;
  world.components.Show(*this, shown_);
  node->MarkChanged();
  if (shown_) return Guarded(*this, [&] { OnEnable(); });
  // Merely disabling a component lets its coroutines go on.
  if (!node->IsActive() || ended_) StopAllRoutines();
  Guarded(*this, [&] { OnDisable(); });
}

void Component::End() {
  if (std::exchange(ended_, true)) return;
  // A disabled component is already hidden, so Follow would return before it stops the coroutines.
  if (!enabled_) StopAllRoutines();
  Follow();
  if (created_) Guarded(*this, [&] { OnDestroy(); });
}

// ---- coroutines

void World::Step(Ref<Running> running, Routine::Stage stage) {
  if (!running->owner || !running->routine) return;
  Routine routine = std::move(*running->routine);  // moved out, because a handler may stop it meanwhile
  running->routine.reset();
  // Stays false if the step throws, so that a failed coroutine isn't put back.
  bool goesOn = false;
  Guarded(*Ref<Component>(running->owner), [&] { goesOn = routine.Step(stage); });
  if (goesOn && running->owner) running->routine.emplace(std::move(routine));
}

void Component::StartRoutine(Routine routine, std::string_view name) {
  if (ended_ || !node->IsActive()) return LogError("no routine can start on the hidden node " + node->name);
  Ref<Running> running = New<Running>();
  running->owner = this;
  running->routine.emplace(std::move(routine));
  running->name = name;
  // Listed before its first step, so that the coroutine can already be stopped by name during that
  // step.
  world.routines.push_back(running);
  hasRoutines_ = true;
  world.Step(running, Routine::Stage::Frame);
}

static void StopRoutines(Component* owner, const std::string_view* name) {
  for (size_t i = 0, end = world.routines.size(); i < end; ++i) {  // the list may grow during the loop
    // A copy, because the list may move its elements when it grows.
    const Ref<Running> running = world.routines[i];
    if (running->owner.get() != owner || (name && running->name != *name)) continue;
    running->owner = nullptr;
    running->routine.reset();  // destroys its local objects; if it is running now, that happens at its next pause
  }
}
void Component::StopRoutine(std::string_view name) {
  if (hasRoutines_) StopRoutines(this, &name);
}
void Component::StopAllRoutines() {
  if (hasRoutines_) StopRoutines(this, nullptr);
}

void Component::CallLater(double seconds, Callback<void()> action) {
  world.laterCalls.push_back({FrameClock::Now() + seconds, this, std::move(action)});
}
