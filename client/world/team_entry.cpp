#include "world/team_entry.h"

#include "core/texts/language.h"
#include "net/net_object_manager.h"
#include "net/server_time_manager.h"
#include "play/state/travel.h"
#include "services/events/event_checks.h"
#include "tables/event_prizes.h"
#include "tables/rules.h"
#include "ui/items/consume_helper.h"
#include "ui/panels/panel_manager.h"
#include "world/instance_entry.h"

using GameItemUtil::GetLanguageThenFormat;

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
  GameItemUtil::CommonMessage(
      {owner.get(), std::move(go)}, {}, GetLanguageThenFormat("text_helpful_2", {GameItemUtil::GetHelpCount(event)}));
}

static std::string WhatItTakes(int event) {
  const Ref<RuleCfg> rule = FindRule(event);
  if (!rule) return "";
  const std::string price = PriceAtDoor(*rule);
  const Entries entries = EntriesOf(*rule);
  const std::string left = OnlyHelps(*rule) ? GetLanguageThenFormat("team_helps", {GameItemUtil::GetHelpPoint(event)})
      : entries.allowed > 0                 ? GetLanguageThenFormat("team_entries", {entries.left, entries.allowed})
                                            : "";
  const std::string takes = price.empty() ? "" : GetLanguageThenFormat("team_takes", {price});
  return takes + (takes.empty() || left.empty() ? "" : " · ") + left;
}

std::string OpensNext(int event) {
  const Ref<RuleCfg> rule = FindRule(event);
  const DateTime now = ServerTimeManager::GetCurrDateTime();
  if (!rule || rule->Times().IsOpen(now)) return "";
  constexpr int week = 7;
  const RuleTimes& times = rule->Times();
  for (int days = 0; days <= week; ++days) {
    const int day = (now.DayOfWeek() + days) % week;
    std::vector<TimeSpan> starts;
    for (const RuleTimes::FixTime& window : times.FixTimes) starts.push_back(window.StartTime);
    for (const RuleTimes::WeekTime& window : times.WeekTimes)
      if (window.Week == day) starts.push_back(window.StartTime);
    std::erase_if(starts, [&](TimeSpan start) { return days == 0 && start <= now.OfDay(); });
    if (starts.empty()) continue;
    const std::string at = (now.Date() + *std::ranges::min_element(starts)).ToString("HH:mm");
    return days == 0
        ? GetLanguageThenFormat("team_opens_today", {at})
        : GetLanguageThenFormat("team_opens_next", {GameItemUtil::GetLanguage("weekday_" + std::to_string(day)), at});
  }
  return "";
}

void ShowTerms(const Ref<Text>& text, int event) {
  const std::string opens = OpensNext(event), terms = opens.empty() ? WhatItTakes(event) : opens;
  SetText(text, terms);
  SetActive(text, !terms.empty());
}
}  // namespace TeamEntry
