#include "kits/instances/trial_page.h"

#include "core/config/system_cfg.h"
#include "records/daily.h"
#include "records/events.h"
#include "records/team.h"
#include "records/vip.h"
#include "tables/drops.h"
#include "tables/event_shows.h"
#include "tables/vip.h"
#include "ui/buttons/begun.h"
#include "ui/buttons/kept_choice.h"
#include "ui/items/offers.h"
#include "ui/items/spend_on_click.h"
#include "world/instance_entry.h"
#include "world/team_entry.h"

static bool& KeepsBuying(const std::string& panel) { return KeptChoice("trials/" + panel); }

void TrialPage::Init() {
  ReadManifest(page);
  if (page.autoBuy)
    page.autoBuy->changed.Add({this, [this](bool on) {
      KeepsBuying(uiName) = on;
      ShowLeft();
    }});
}
void TrialPage::OnStart() {
  events.clear();
  if (page.autoBuy) page.autoBuy->SetSilently(KeepsBuying(uiName));
  const std::string listed = ConfigManager::Get<CommonEventShowLoader>()->GetConfig(uiName);
  for (std::string_view id : SplitList(listed, ','))
    if (Ref<RuleCfg> rule = ParseInt(id) > 0 ? FindRule(ParseInt(id)) : nullptr) events.push_back(rule);
  event = events.empty() ? nullptr : events.front();
  ShowEvent();
}
void TrialPage::Register() {
  for (const char* count : {VipLimits::Record, MissedActivities::Record, EventCounts::Record, EntriesOfThings::Record,
           "StageTempleCount", "FactionCloneCount"})
    Listen(MainPlayer(), count, {this, &TrialPage::ShowLeft});
  for (const char* money : {"GoldCoin", "BindGoldCoin"})
    Listen(MainPlayer(), money, {this, &TrialPage::ShowPrices});
  Listen(VIEW_ID_EQUIP_BAG, {this, &TrialPage::ShowPrices});
}

// ---- what an entry takes

Things TrialPage::Cost() const { return event ? Things(RuleUtils::GetItemCost(*event)) : Things(); }
bool TrialPage::BuysMissing() const {
  return page.costItem && page.autoBuy && page.autoBuy->isOn && event && RuleUtils::event_completed_check(*event);
}
Things TrialPage::Taken() const {
  const Things cost = Cost();
  if (!BuysMissing() || ConsumeHelper::Has(cost)) return cost;
  const Things offer = OfferFor(cost.front().thing, int(cost.front().count));
  return offer.empty() ? cost : offer;
}
bool TrialPage::MayEnter(Callback<void()> enter) {
  if (!BuysMissing()) return true;
  const Begun::Step step(Ref<Object>(this), std::move(enter));
  return ConsumeHelper::BuyFor(Cost());
}
void TrialPage::ShowPrices() {
  ShowOffer();
  ShowLeft();
}

void TrialPage::ShowEvent() {
  SetText(page.levelText, event ? std::to_string(RuleUtils::GetEventLevelLimit(*event)) : "");
  Things drops;
  if (event) for (int thing : ConfigManager::Get<DropShowLoader>()->GetDrops(event->ID)) drops.emplace_back(thing, 1);
  SetActive(page.dropView, !drops.empty());
  ShowItems(page.dropView, drops);
  ShowPrices();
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
  ShowCost(page.costItem, Cost());
  SpendOnClick(page.startBtn, Ref<Node>(), event ? event->ID : 0, Taken(), {this, &TrialPage::DoSingle},
      isOver ? GetLanguageText("richang_02") : "");
  LeadsAway(page.startBtn);
}

// ---- ways into it

void TrialPage::DoSingle() {
  if (event && MayEnter({this, &TrialPage::DoSingle}) && RuleUtils::EventChallenge(*event))
    Send(JoinEvent{.event = Counted()});
}
void TrialPage::DoTeam() {
  if (!event || !MayEnter({this, &TrialPage::DoTeam})) return;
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
