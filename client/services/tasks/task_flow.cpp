#include "services/tasks/task_flow.h"

#include "base/clock.h"
#include "net/role_here.h"

REGISTER(TaskFlow);

double TaskFlow::Now() { return FrameClock::Now(); }
bool TaskFlow::IsFinishImmediately() {
  constexpr double Patience = 3;
  return Now() - State().finishedAt_ < Patience;
}

void TaskFlow::InitManager() {
  scenes_.Listen(GameEventTypes::EnterScene, {this, &TaskFlow::OnEnterScene});
  scenes_.Listen(GameEventTypes::ExitScene, {this, [this](GameEventTypes, QuickVarList&) { finishedAt_ = Never; }});
}

void TaskFlow::OnEnterScene(GameEventTypes, QuickVarList&) {
  const int64_t before = std::exchange(role_, RoleHere());
  if (role_ == before) return;
  lineType = 1;
  guildIDChange = isStopPromit = needPromitMain = false;
  promitTaskID = mainTaskID = 0;
  deferred_ = {};
}
