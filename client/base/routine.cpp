#include "base/routine.h"

#include "base/clock.h"

using Promise = Routine::promise_type;

std::suspend_always Promise::await_transform(NextFrame) {
  pausedIn = FrameClock::Frame();
  return {};
}
std::suspend_always Promise::await_transform(EndOfFrame) {
  stage = Stage::EndOfFrame;
  return {};
}
std::suspend_always Promise::await_transform(Seconds s) {
  wakeTime = FrameClock::Now() + s.count;
  return await_transform(NextFrame());
}
std::suspend_always Promise::await_transform(RealSeconds s) {
  realWakeTime = FrameClock::RealNow() + s.count;
  return await_transform(NextFrame());
}
std::suspend_always Promise::await_transform(Ref<Operation> awaited) {
  operation = std::move(awaited);
  return await_transform(NextFrame());
}
Promise::Inner Promise::await_transform(Routine routine) {
  if (!routine.Step()) return {*this, true};
  inner = std::make_unique<Routine>(std::move(routine));
  return {*this, false};
}

Routine::~Routine() {
  if (handle_) handle_.destroy();
}

bool Routine::HasLostObject() const { return handle_.promise().self.IsDestroyed(); }

bool Routine::Step(Stage stage) {
  Promise& state = handle_.promise();
  if (HasLostObject()) return false;
  if (state.inner) {
    try {
      if (state.inner->Step(stage)) return true;
    } catch (...) { state.innerError = std::current_exception(); }
    state.inner = nullptr;  // the inner routine has ended, so this one continues at once
  } else {
    if (state.stage != stage || state.pausedIn == FrameClock::Frame()) return true;
    if (FrameClock::Now() < state.wakeTime || FrameClock::RealNow() < state.realWakeTime) return true;
    if (state.operation && !state.operation->IsDone()) return true;
    state.operation = nullptr;
    state.stage = Stage::Frame;
  }
  handle_.resume();
  if (state.error) std::rethrow_exception(std::exchange(state.error, nullptr));
  return !handle_.done();
}
