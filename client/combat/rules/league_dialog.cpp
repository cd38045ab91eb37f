/*
 * Reads the data of the guild league out of its event's rule, a tree of nodes that is looked up
 * anew for each query. LeagueNodes collects the nodes of one kind, and the queries take their
 * answers from the properties of those nodes. If the rule, the child or the nodes are missing, the
 * list is empty and the queries return zeros or empty text.
 */
#include "combat/rules/league_dialog.h"

#include "tables/guild_league.h"
#include "tables/rules.h"

static int LeagueEvent() { return GuildLeagueCfgLoader::Event(); }

// Returns all nodes of a kind below a child of the event, or below the event itself.
static RuleList LeagueNodes(std::string_view child, std::string_view name) {
  Ref<RuleCfg> rule = FindRule(LeagueEvent());
  if (!rule || child.empty()) return rule ? rule->RecursiveFindChildByExecute(name) : RuleList();
  const RuleList children = rule->FindChildByExecute(child);
  return children.empty() ? RuleList() : children.front()->RecursiveFindChildByExecute(name);
}
static RuleList Dialogs() { return LeagueNodes("input", "op_spring_npc_dialog"); }

LeagueDialog RuleUtils::GuildLeagueDialog(int npc) {
  LeagueDialog found;
  for (auto& dialog : Dialogs()) {
    // Set before the test, so without a match the last dialog in the list remains. A caller that
    // needs this very person must compare `npc` in the result.
    found = {dialog->ID, dialog->Int("config"), LeagueEvent()};
    if (found.npc == npc) break;
  }
  return found;
}
std::string RuleUtils::GuildLeagueDialogContent() {
  const RuleList dialogs = Dialogs();
  return dialogs.empty() ? "" : dialogs.front()->GetProp("text");
}

std::string RuleUtils::GuildLeague() {
  const RuleList listeners = LeagueNodes("", "op_property_listener");
  Ref<RuleCfg> first = listeners.empty() ? nullptr : listeners.front()->FindChildByIndex(0);
  const RuleList compared = first ? first->FindChildByExecute("condi_compare_value") : RuleList();
  return compared.empty() ? "" : compared.front()->GetProp("compare_value2");
}
Vec3 RuleUtils::GuildLeagueBorn(int camp) {
  for (auto& born : LeagueNodes("start", "op_born"))
    if (born->Int("camp") == camp)
      return {float(ParseDouble(born->GetProp("x"))), 0, float(ParseDouble(born->GetProp("z")))};
  return Vec3(0);
}
