#include "kits/instances/trial_page.h"

#include "core/config/system_cfg.h"
#include "net/any_change.h"
#include "records/daily.h"
#include "records/events.h"
#include "records/team.h"
#include "records/vip.h"
#include "tables/drops.h"
#include "tables/event_shows.h"
#include "tables/vip.h"
#include "ui/items/offers.h"
#include "ui/items/spend_on_click.h"
#include "world/instance_entry.h"
#include "world/team_entry.h"

void TrialPage::OnStart() {
  events.clear();
  mayBuy = true;
  const std::string listed = ConfigManager::Get<CommonEventShowLoader>()->GetConfig(uiName);
  for (std::string_view id : SplitList(listed, ','))
    if (Ref<RuleCfg> rule = ParseInt(id) > 0 ? FindRule(ParseInt(id)) : nullptr) events.push_back(rule);
  event = events.empty() ? nullptr : events.front();
  ShowEvent();
}
void TrialPage::Register() {
  for (const char* record :
      {VipLimits::Record, MissedActivities::Record, EventCounts::Record, EntriesOfThings::Record})
    Listen(MainPlayer(), record, AnyChange({this, &TrialPage::ShowLeft}));
  for (const char* counter : {"StageTempleCount", "FactionCloneCount"})
    Listen(MainPlayer(), counter, {this, &TrialPage::ShowLeft});
  for (const char* money : {"GoldCoin", "BindGoldCoin"})
    Listen(MainPlayer(), money, {this, [this] {
      mayBuy = true;
      ShowOffer();
    }});
  Listen(VIEW_ID_EQUIP_BAG, {this, [this] {
    mayBuy = true;
    ShowOffer();
  }});
}
void TrialPage::OnUpdate() {
  if (!mayBuy || !page.autoBuy || !page.autoBuy->isOn || !page.costItem) return;
  if (event && !RuleUtils::event_completed_check(*event)) return;  // today it would open nothing
  for (const DropItem& item : Cost())
    if (CountOf(item.ItemID) < item.Count) {
      mayBuy = false;
      GameItemUtil::BuyMissing(item.ItemID, item.Count);
    }
}

void TrialPage::ShowEvent() {
  SetText(page.levelText, event ? std::to_string(RuleUtils::GetEventLevelLimit(*event)) : "");
  Things drops;
  if (event) for (int thing : ConfigManager::Get<DropShowLoader>()->GetDrops(event->ID)) drops.emplace_back(thing, 1);
  SetActive(page.dropView, !drops.empty());
  ShowItems(page.dropView, drops);
  ShowOffer();
  ShowLeft();
}
static std::vector<std::string_view> TicketForSweeps() {
  static std::string cost;
  cost = SystemValue("Sweeping", "SweepingCost");
  return SplitList(cost, ',');
}
void TrialPage::ShowOffer() {  // nothing is bought whose price he hasn't seen
  const auto ticket = TicketForSweeps();
  const auto cost = Cost();
  ThingCount need(0, 1);
  if (page.costItem && !cost.empty()) need = cost.front();
  if (!page.costItem && ticket.size() > 1) need = {ParseInt(ticket[0]), ParseInt(ticket[1])};
  ::ShowOffer(page.buyCoin, page.buyPrice, need.thing, int(need.count));
}
void TrialPage::ShowLeft() {
  SetText(page.leftText, event ? RuleUtils::EventsLeftText(*event) : "");
  const bool isOver = event && !RuleUtils::event_completed_check(*event);
  if (!page.costItem) return SetGrey(page.startBtn, isOver);
  SpendOnClick(page.startBtn, page.costItem, event ? event->ID : 0, Cost(), {this, &TrialPage::DoSingle},
      isOver ? GetLanguageText("richang_02") : "");
  LeadsAway(page.startBtn);
}

// ---- ways into it

void TrialPage::DoSingle() {
  if (event && RuleUtils::EventChallenge(*event))
    Send(JoinEvent{.event = Counted()});
}
void TrialPage::DoTeam() {
  if (!event) return;
  TeamEntry::SetOutThen(
      event->ID, [wanted = Counted()] { GameItemUtil::TeamPrePareEnterClone(MainPlayer(), wanted); });
}

void TrialPage::Match(int event) {
  if (MainPlayer()->GetPropInt("TeamAutoMatch") > 0) Send(LookForTeam{event});
  Send(LookForTeam{event});
  OpenPanel("TeamsPanel", UILAYER::NORMAL, {-1, event});
}
void TrialPage::DoAutoMatch() {
  if (!event) return;
  Ref<NetObject> player = MainPlayer();
  const int wanted = Counted(), target = player->GetPropInt("TeamTarget");
  const int64_t leader = player->GetPropLong("LeaderID");
  if (leader == 0) return Match(wanted);
  if (leader == player->GetPropLong("RGuid")) {
    if (target > 0 && target != wanted) Send(ChangeTeamTarget{wanted});
    Send(LookForMates{wanted});
    OpenPanel("TeamsPanel", UILAYER::NORMAL, {-1, wanted});
    return;
  }
  GameItemUtil::CommonMessage({this, [wanted] {
    Send(QuitTeam{});
    Match(wanted);
  }}, {}, GameItemUtil::NothingToPay(GetLanguageText("public_42")));
}

void TrialPage::DoSweep() {
  const bool buys = page.autoBuy && page.autoBuy->isOn && !page.costItem;  // there the tick is for what an entry takes
  if (!event || !RuleUtils::EventSweepCheck(*event, buys)) return;
  if (const auto ticket = TicketForSweeps(); buys && ticket.size() > 1)
    GameItemUtil::BuyMissing(ParseInt(ticket[0]), ParseInt(ticket[1]));
  OpenPanel("MopUpNeedItemPanel", UILAYER::NORMAL, {event->ID, hasLords});
}
void TrialPage::OnBuyEvent() { if (event) OpenPanel("VIPPromptUIPanel", UILAYER::NORMAL, {MoreEntries(), event->ID}); }
