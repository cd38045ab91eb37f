/*
 * Compares the present scene, event and hunts with those stored at the last switch-off.
 */
#include "entity/players/own_fight.h"

#include "platform/widgets/tap_under_way.h"

REGISTER(OwnFight);

void OwnFight::InitManager() {
  GameEventManager::RegisterEvent(GameEventTypes::ExitScene, {this, [](GameEventTypes, QuickVarList&) { Forget(); }});
}

OwnFight::Fight OwnFight::Now(int hunts) {
  const Ref<NetObject> scene = NetObjectManager::Scene();
  const int event = scene->GetPropInt("EventID");
  // In event 7, hunts 12 and hunts 15 both become 0 and so count as the same fight.
  return {scene->ConfigID(), event, event > 0 ? 0 : hunts};
}
bool OwnFight::MayBegin(int hunts) {
  if (TapUnderWay() != 0) Forget();
  // An empty optional differs from every Fight, so after Forget() the answer is true.
  return *Instance()->off_ != Now(hunts);
}
void OwnFight::SwitchOff(int hunts) { Instance()->off_ = Now(hunts); }
