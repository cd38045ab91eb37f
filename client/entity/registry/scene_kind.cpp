/*
 * Looks up the rule named by the scene's "EventID" and returns its "EventDefine", or None without
 * such a rule.
 */
#include "entity/registry/scene_kind.h"

#include "combat/rules/rule_cfg.h"

EventDefine GameItemUtil::GetCloneCommon() {
  const int event = NetObjectManager::Scene()->GetPropInt("EventID");
  Ref<RuleCfg> rule = event > 0 ? ConfigManager::Get<RuleConfigCfgLoader>()->GetRuleCfgByID(event) : nullptr;
  return rule ? EventDefine(ParseInt(rule->GetProp("EventDefine"))) : EventDefine::None;
}
