#include "services/tasks/task_flow.h"

#include "base/clock.h"
#include "net/role_here.h"
#include "tables/scene_kind.h"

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

void TaskFlow::WalksOff() { if (!IsFBScene()) hasWalkedOff_ = true; }

void TaskFlow::Defer(int task, int link) {
  deferred_ = {task, link, IsFBScene() ? std::nullopt : std::optional(Wish::Begin())};
}
TaskFlow::Deferred TaskFlow::TakeDeferred() {
  const Deferred deferred = std::exchange(deferred_, {});
  return !deferred.wish || deferred.wish->StillMeant() ? deferred : Deferred();
}

void TaskFlow::TakesDoor() {
  door_ = Wish::Begin();
  deferred_ = {};
}

void TaskFlow::OnEnterScene(GameEventTypes, QuickVarList&) {
  if (std::exchange(door_, {}).StillMeant() && TaskAtHand() == 0) WalksOff();
  waiting_ = {};  // he has been taken elsewhere meanwhile: what waited there would lead him back
  const int64_t before = std::exchange(role_, RoleHere());
  if (role_ == before) return;
  lineType = 1;
  guildIDChange = isStopPromit = needPromitMain = false;
  promitTaskID = mainTaskID = 0;
  deferred_ = {};
  led_ = {};
  hasWalkedOff_ = false;
}
