/*
 * Finds the kind of the current instance through its event's rule; without either it is None.
 */
#include "tables/scene_kind.h"

#include "tables/rules.h"

EventDefine GameItemUtil::GetCloneCommon() {
  const int event = NetObjectManager::Scene()->Get(prop::EventID);
  Ref<RuleCfg> rule = event > 0 ? FindRule(event) : nullptr;
  return rule ? EventDefine(rule->Int("EventDefine")) : EventDefine::None;
}
