/*
 * Keeps the time of the last request to finish a quest at once, which counts for 3 seconds or
 * until a scene ends.
 */
#include "services/tasks/task_flow.h"

#include "base/clock.h"

REGISTER(TaskFlow);

double TaskFlow::Now() { return FrameClock::Now(); }
bool TaskFlow::IsFinishImmediately() {
  constexpr double Patience = 3;
  return Now() - State().askedAt_ < Patience;
}

void TaskFlow::InitManager() {
  scenes_.Listen(GameEventTypes::ExitScene, {this, [this](GameEventTypes, QuickVarList&) { askedAt_ = Never; }});
}
