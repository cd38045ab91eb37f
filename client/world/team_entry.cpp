#include "world/team_entry.h"

#include "core/texts/language.h"
#include "net/net_object_manager.h"
#include "services/events/event_checks.h"
#include "tables/rules.h"
#include "ui/panels/panel_manager.h"
#include "world/instance_entry.h"

namespace TeamEntry {
static int Missed() { return RuleUtils::GetActivityCount(8001004); }  // entries of days before

Entries EntriesOf(const RuleCfg& event) {
  return {std::max(0, MainPlayer()->Get(prop::TestBossCount)), RuleUtils::GetEeventTotalCount(event.ID) + Missed()};
}
bool OnlyHelps(const RuleCfg& event) {
  constexpr int aDay = 3;
  return EventDefine(ParseInt(event.GetProp("EventDefine"))) == EventDefine::Trial &&
      aDay - std::max(0, MainPlayer()->Get(prop::TestBossCount)) >= Missed() + aDay;
}
void SetOutThen(int event, std::function<void()> go) {
  const Ref<RuleCfg> rule = FindRule(event);
  if (!rule || !OnlyHelps(*rule)) return go();
  const Ref<PanelManager> owner = PanelManager::Instance();  // the screen that asks may close
  GameItemUtil::CommonMessage({owner.get(), std::move(go)}, {},
      GameItemUtil::GetLanguageThenFormat("text_helpful_2", {GameItemUtil::GetHelpCount(event)}));
}
}  // namespace TeamEntry
