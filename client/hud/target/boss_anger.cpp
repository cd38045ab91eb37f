/*
 * Looks a boss up in a fixed series of rules and takes its anger from the first ForbiddenAreaTick
 * change in the matching rule; a rule without such a change gives 0, a boss without a rule
 * nullopt.
 */
#include "hud/target/boss_anger.h"

#include "tables/rules.h"

static int AngerOf(const RuleCfg& rule) {
  for (auto& change : rule.RecursiveFindChildByExecute("exe_modify_property"))
    if (change->GetProp("prop") == "ForbiddenAreaTick") return ParseInt(change->GetProp("value"));
  return 0;
}

std::optional<int> AngerOfBoss(int boss) {
  auto rules = ConfigManager::Get<RuleConfigCfgLoader>();
  for (int number : {2020202, 2020201, 2020203, 2020204, 2020205, 2020206, 2020207, 2020208, 2020209, 2020210, 2020211,
           2020212, 2020213}) {
    Ref<RuleCfg> rule = rules->GetRuleCfgByName(Format("{0}_35", {number}));
    if (rule && ParseInt(rule->GetProp("config")) == boss) return AngerOf(*rule);
  }
  return std::nullopt;
}
