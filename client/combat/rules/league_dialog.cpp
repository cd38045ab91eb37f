#include "combat/rules/league_dialog.h"

#include "core/config/system_cfg.h"
#include "tables/rules.h"

static int LeagueEvent() { return ParseInt(ConfigManager::Get<SystemCfgLoader>()->GetSystemConfig("guild_league", "EventID")); }

static RuleList Dialogs() {
  Ref<RuleCfg> rule = ConfigManager::Get<RuleConfigCfgLoader>()->GetRuleCfgByID(LeagueEvent());
  const RuleList inputs = rule ? rule->FindChildByExecute("input") : RuleList();
  return inputs.empty() ? RuleList() : inputs.front()->RecursiveFindChildByExecute("op_spring_npc_dialog");
}

LeagueDialog RuleUtils::GuildLeagueDialog(int npc) {
  LeagueDialog found;
  for (auto& dialog : Dialogs()) {
    found = {dialog->ID, ParseInt(dialog->GetProp("config")), LeagueEvent()};
    if (found.npc == npc) break;
  }
  return found;
}
std::string RuleUtils::GuildLeagueDialogContent() {
  const RuleList dialogs = Dialogs();
  return dialogs.empty() ? "" : dialogs.front()->GetProp("text");
}
