/*
 * Leads the registered BrokenOff objects through a lost connection. An unintended loss in the
 * world calls Keep and notes role and scene. The next MainUIReady calls ComesBack if both are the
 * same, and GoOn once the server's answers have come; otherwise it calls GiveUp.
 */
#include "net/way_back.h"

#include <algorithm>

#include "net/cross_manager.h"
#include "net/disconnected_manager.h"
#include "net/net_object_manager.h"
#include "net/role_here.h"
#include "net/server_answers.h"

REGISTER(WayBack);

static int SceneHere() { return NetObjectManager::Scene()->ConfigID(); }

void WayBack::InitManager() {
  stages_ = MakeFound<GameStages>();
  for (const ClassInfo* info : ClassesOf(typeid(BrokenOff))) all_.push_back(info->Make().As<BrokenOff>());
  // Moves those with IsLast to the end and otherwise keeps the order, which all later calls
  // follow.
  std::ranges::stable_partition(all_, [](const Ref<BrokenOff>& each) { return !each->IsLast(); });
  GameEventManager::RegisterEvent(GameEventTypes::DisconnectedFromServer, {this, &WayBack::OnDisconnected});
  GameEventManager::RegisterEvent(GameEventTypes::ExitScene, {this, &WayBack::OnExitScene});
  GameEventManager::RegisterEvent(GameEventTypes::MainUIReady, {this, &WayBack::OnMainUIReady});
}

// Whoever leaves, or is led to another server, loses nothing. Who loses his line once more on his way back finds what
// he left the first time.
void WayBack::OnDisconnected(GameEventTypes, QuickVarList&) {
  const bool isMeant = DisconnectedManager::Instance()->DisconnectType != DisconnectedType::None;
  // The exchange comes first, so isThere_ is cleared by a meant disconnection too. It is set again
  // only when a scene has fully begun or gone on.
  if (!std::exchange(isThere_, false) || isMeant || CrossManager::IsMoving()) return;
  if (stages_->Current() != GameStage::World) return;
  role_ = RoleHere();
  scene_ = SceneHere();
  for (const Ref<BrokenOff>& each : all_) Guarded([&] { each->Keep(); });
}

void WayBack::OnExitScene(GameEventTypes, QuickVarList&) {
  StopRoutine("back");
  // role_ and scene_ stay, because OnMainUIReady compares them after the scene is entered again.
  isThere_ = isBack_ = false;
}

void WayBack::OnMainUIReady(GameEventTypes, QuickVarList&) {
  isBack_ = role_ != 0 && role_ == RoleHere() && scene_ == SceneHere();
  if (isBack_) {
    for (const Ref<BrokenOff>& each : all_) Guarded([&] { each->ComesBack(); });
    return StartRoutine(GoOnOnceTold(), "back");
  }
  // role_ is cleared before the calls, so IsUnderWay is already false in GiveUp.
  if (std::exchange(role_, 0) != 0) for (const Ref<BrokenOff>& each : all_) Guarded([&] { each->GiveUp(); });
  isThere_ = true;
}

Routine WayBack::GoOnOnceTold() {
  const int told = ServerAnswers::Expect();
  while (!ServerAnswers::HaveCome(told)) co_await NextFrame();
  // role_ is still set here, so the next return can go on with what was kept.
  if (!ServerAnswers::WasHeard(told)) co_return;  // lost again
  role_ = 0;
  isThere_ = true;
  for (const Ref<BrokenOff>& each : all_) Guarded([&] { each->GoOn(); });
}
