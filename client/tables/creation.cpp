/*
 * Traces an object back to its event nodes: it searches the rule events of the current scene for
 * the creating node, then the children of that node for the matching definition.
 */
#include "tables/creation.h"

#include "net/net_object_manager.h"

Creation Creation::Of(NetObject& created, bool (*counts)(const RuleCfg& create)) {
  const int creator = created.Get(prop::ExeCreator);
  if (creator <= 0) return {};
  // A creating node without a matching definition doesn't end the search; later nodes are still
  // tried.
  for (auto& event :
      ConfigManager::Get<RuleConfigCfgLoader>()->GetRuleEventByScene(NetObjectManager::Scene()->ConfigID()))
    for (auto& create : event->RecursiveFindChildByExecute("exe_create_npc"))
      if (create->ID == creator && (!counts || counts(*create)))
        for (auto& object : create->RecursiveFindChildByExecute("object_define_configid"))
          if (object->Int("config") == created.ConfigID()) return {create, object};
  return {};
}
