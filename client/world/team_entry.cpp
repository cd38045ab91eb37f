#include "world/team_entry.h"

#include "core/texts/language.h"
#include "net/net_object_manager.h"
#include "services/events/event_checks.h"
#include "tables/rules.h"
#include "ui/panels/panel_manager.h"
#include "world/instance_entry.h"

namespace TeamEntry {
Entries EntriesOf(const RuleCfg& event) {
  constexpr int beastsOfTheDay = 8001004;  // adds entries that were missed
  if (EventDefine(ParseInt(event.GetProp("EventDefine"))) == EventDefine::Trial) {
    const int more = RuleUtils::GetActivityCount(beastsOfTheDay);
    return {
        std::max(0, MainPlayer()->Get(prop::TestBossCount) + more), RuleUtils::GetEeventTotalCount(event.ID) + more};
  }
  const int allowed = RuleUtils::EventsAllowed(event);
  return allowed == RuleUtils::NoLimit ? Entries() : Entries{RuleUtils::EventsLeft(event), allowed};
}
bool OnlyHelps(const RuleCfg& event) {
  const Entries entries = EntriesOf(event);
  return entries.allowed > 0 && entries.left == 0 && !GameItemUtil::GetHelpPoint(event.ID).empty() &&
      GameItemUtil::GetHelpCount(event.ID) > 0;
}
void SetOutThen(int event, std::function<void()> go) {
  const Ref<RuleCfg> rule = FindRule(event);
  if (!rule || !OnlyHelps(*rule)) return go();
  const Ref<PanelManager> owner = PanelManager::Instance();  // the screen that asks may close
  GameItemUtil::CommonMessage({owner.get(), std::move(go)}, {},
      GameItemUtil::GetLanguageThenFormat("text_helpful_2", {GameItemUtil::GetHelpCount(event)}));
}
}  // namespace TeamEntry
