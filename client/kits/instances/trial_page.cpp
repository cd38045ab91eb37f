/*
 * Drives a page about an event: what it drops and costs, how many entries are left, and the ways
 * in. OnStart reads the events listed under the panel's name and shows the first; ShowLeft then
 * runs again when counts, records or the bag change. The ways in send a request or open another
 * panel, and most use the number from Counted, taken at the click. `event` is null when nothing
 * usable is listed, so methods check it before they use it.
 */
#include "kits/instances/trial_page.h"

#include "core/config/system_cfg.h"
#include "records/daily.h"
#include "records/events.h"
#include "records/team.h"
#include "records/vip.h"
#include "tables/drops.h"
#include "tables/event_shows.h"
#include "tables/vip.h"
#include "ui/items/consume_helper.h"
#include "ui/items/drop_cell.h"
#include "ui/items/item_slot.h"
#include "ui/openings/instances.h"
#include "ui/openings/teams.h"
#include "world/instance_entry.h"
#include "world/team_entry.h"

void CloseBy(UIBase& panel, const Ref<Rect>& wayOut) {
  if (wayOut)
    EventTriggerListener::Get(wayOut->node)->AddEventListener(
        PointerKind::Click, {&panel, [&panel](PointerKind, PointerEvent&) { panel.Close(); }});
}

void TrialPage::Init() { ReadManifest(page); }
void TrialPage::OnStart() {
  events.clear();
  canBuy_ = true;
  const std::string listed = ConfigManager::Get<CommonEventShowLoader>()->GetConfig(uiName);
  // Entries that aren't a positive number or have no rule are left out, so `events` holds no null
  // and its order is that of the table.
  for (std::string_view id : SplitList(listed, ','))
    if (Ref<RuleCfg> rule = ParseInt(id) > 0 ? FindRule(ParseInt(id)) : nullptr) events.push_back(rule);
  event = events.empty() ? nullptr : events.front();
  ShowEvent();
}
void TrialPage::Register() {
  for (const char* count : {VipLimits::Record, MissedActivities::Record, EventCounts::Record, EntriesOfThings::Record,
           "StageTempleCount", "FactionCloneCount"})
    Listen(MainPlayer(), count, {this, &TrialPage::ShowLeft});
  // New money may make a purchase possible again after one has failed, so OnUpdate may try once
  // more.
  for (const char* money : {"GoldCoin", "BindGoldCoin"})
    Listen(MainPlayer(), money, {this, [this] { canBuy_ = true; }});
  Listen(VIEW_ID_EQUIP_BAG, {this, &TrialPage::ShowLeft});
}

// ---- what an entry takes

Things TrialPage::Cost() const { return event ? Things(RuleUtils::GetItemCost(*event)) : Things(); }
void TrialPage::OnUpdate() {
  const Things cost = Cost();
  // Runs every frame, so it buys only when none of the item is left, the player has switched it
  // on, the last attempt didn't fail and enough time has passed since then. Without the clock it
  // would send one purchase after the other before the first has arrived.
  if (!page.sweepItem || !page.autoBuy || !page.autoBuy->isOn || cost.empty() || CountOf(cost.front().thing) > 0 ||
      !canBuy_ || FrameClock::Now() - boughtAt_ <= 1)
    return;
  boughtAt_ = FrameClock::Now();
  // Keeps the outcome: after a failure nothing more is tried until the money changes or the page
  // starts again.
  canBuy_ = GameItemUtil::TryAutoBuyItem(cost.front().thing, 1);
}

// Needs an event, as it reads it without a check; ShowEvent asks first.
std::string TrialPage::LevelText() const { return std::to_string(RuleUtils::GetEventLevelLimit(*event)); }
void TrialPage::ShowEvent() {
  if (event) SetText(page.limitLevelText, LevelText());
  Things drops;
  if (event)
    for (int thing : ConfigManager::Get<DropShowLoader>()->GetDrops(event->ID)) drops.emplace_back(thing, 0);
  // Only the first drop counts here. If it isn't in the table of items, the list becomes empty and
  // the view is hidden, rather than the second drop taking its place.
  if (tellsOneDrop && !drops.empty()) {
    drops.resize(1);
    if (!GameItemUtil::GetItemMainCfg(drops.front().thing)) drops.clear();
  }
  SetActive(page.dropView, !drops.empty());
  if (page.dropView) {
    const auto slots = SlotsOf(page.dropView->node, int(drops.size()));
    for (size_t i = 0; i < drops.size(); ++i) ShowDrop(slots[i], drops[i].thing);
  }
  ShowLeft();
}
void TrialPage::ShowLeft() {
  SetText(page.limitCount, event ? Left().Text() : "");
  const Things cost = Cost();
  if (!page.sweepItem || cost.empty()) return;
  const int64_t has = CountOf(cost.front().thing);
  const std::string count = Format("{0}/{1}", {has, cost.front().count});
  // The count is coloured only when the player has none of the item: "0/1" is, "2/1" isn't.
  ShowItem(SlotsOf(page.sweepItem->node, 1).front(), FindLook(cost.front().thing),
      has > 0 ? count : Format("<color={0}>{1}</color>", {GetLanguageText("words_color_2"), count}));
}

// ---- ways into it

void TrialPage::DoSingle() {
  if (event && RuleUtils::EventChallenge(*event)) Send(JoinEvent{.event = Counted()});
}
void TrialPage::DoTeam() {
  if (!event) return;
  // The number is taken now and kept in the callback, so a later change of the chosen event
  // doesn't alter which one the team enters.
  TeamEntry::SetOutThen(event->ID, [wanted = Counted()] { GameItemUtil::TeamPrePareEnterClone(MainPlayer(), wanted); });
}

void TrialPage::Match(int event) {
  if (MainPlayer()->Get(prop::TeamAutoMatch) > 0) Send(LookForTeam{event});
  Send(LookForTeam{event});
  OpenPanel(SeeTeamsFor{.event = event});
}
void TrialPage::DoAutoMatch() {
  if (!event) return;
  Ref<NetObject> player = MainPlayer();
  const int wanted = Counted(), target = player->Get(prop::TeamTarget);
  const int64_t leader = player->Get(prop::LeaderID);
  // Three cases: without a team he looks for one, as its leader he looks for members, and as a
  // member of another's team he is asked first, since he has to leave it.
  if (leader == 0) return Match(wanted);
  if (leader == player->Get(prop::RGuid)) {
    // A team without a target starts to look for mates, one with another target changes it, and
    // one that has the wanted target already sends nothing. The panel opens in all three cases.
    if (target < 1) Send(LookForMates{wanted});
    else if (target != wanted) Send(ChangeTeamTarget{wanted});
    if (namesTarget) OpenPanel(SeeTeamsFor{.event = wanted});
    else OpenPanel("TeamsPanel");
    return;
  }
  GameItemUtil::CommonMessage({this,
                                  [wanted] {
    // Leaves the team before looking for a new one; the order matters, as Match is meant for a
    // player without a team.
    Send(QuitTeam{});
    Match(wanted);
  }},
      {}, GetLanguageText("public_42"));
}

void TrialPage::DoSweep() {
  const bool buys = page.autoBuy && page.autoBuy->isOn;
  // The check is told whether missing items may be bought.
  if (!event || !RuleUtils::EventSweepCheck(*event, buys)) return;
  OpenPanel(OfferSweep{.event = event->ID});
}
void TrialPage::OnBuyEvent() {
  if (event) OpenPanel(BuyEntries{.kind = MoreEntries(), .event = event->ID});
}
