/*
 * Tells how many entries of an event are left and whether the player may enter or sweep it. The
 * counts come from the player's records, the conditions from the nodes of the event's rule.
 * EventChallenge checks the entry conditions and buys nothing, whereas EventSweepCheck can buy
 * missing items and the ticket. Failed checks often show a message through Refuse, so these two
 * are meant for a tap and not for repeated queries while drawing a panel.
 */
#include "services/events/event_checks.h"

#include "core/config/system_cfg.h"
#include "core/texts/language.h"
#include "properties/trials.h"
#include "records/daily.h"
#include "records/events.h"
#include "records/player_records.h"
#include "records/tasks.h"
#include "services/vip.h"
#include "tables/guild_league.h"
#include "tables/named.h"
#include "ui/items/consume_helper.h"
#include "things/things.h"

namespace RuleUtils {

// Returns false so that a check can show its message and fail in one statement. In `condition &&
// Refuse(...)` the result is false either way, and the condition only decides whether the message
// appears.
static bool Refuse(std::string_view text, const std::vector<Variant>& args = {}) {
  GameItemUtil::ShowSystemMessageByLanguage(text, args);
  return false;
}

// ---- entries used, added and left

int GetEventFinishCount(int event) { return EventCounts::Find(MainPlayer(), event)->doneToday; }
int GetEventAddCount(int event) { return AddedEntries::Find(MainPlayer(), event)->extraTimes; }
int GetActivityCount(int activity) { return MissedActivities::Find(MainPlayer(), activity)->added; }
int GetEeventTotalCount(int event) {
  const Ref<RuleCfg> rule = FindRule(event);
  return rule ? std::max(0, rule->Int("CompletedCount")) : 0;
}
std::string GetEventFinishCountStr(const Ref<RuleCfg>& event) {
  const int allowed = event ? event->Int("CompletedCount") : 0;
  // Extra entries raise only the first number: 3 allowed, 1 extra and 2 done give "2/3". An event
  // without a limit gives an empty text.
  return allowed > 0
      ? Format("{0}/{1}", {allowed + GetEventAddCount(event->ID) - GetEventFinishCount(event->ID), allowed})
      : "";
}

// Gives the shared counting functions access to the player's data. A cell is found by the first
// row whose column 0 holds the key, and a missing player or row counts as 0.
static const CountsOfPlayer counts{.cell = [](std::string_view record, int key, int column) {
  Ref<NetObject> player = MainPlayer();
  for (int row = 0; player && row < player->GetRecordRowNum(record); ++row)
    if (player->GetRecordValue(record, row, 0).GetInt() == key)
      return player->GetRecordValue(record, row, column).GetInt();
  return 0;
}, .number = [](std::string_view property) { return MainPlayer()->GetPropInt(property); }};
int EventsLeft(const RuleCfg& event) { return EventsLeft(event, counts); }
int EventsAllowed(const RuleCfg& event) { return EventsAllowed(event, counts); }

std::string Entries::Text() const { return Format("{0}/{1}", {left, allowed}); }
// Here the additional entries raise both numbers: a CompletedCount of 2, 1 more and 1 done give 2
// left of 3. If `countedAs` is 0, the event's own ID is used to look up the finished ones.
Entries EntriesOf(const RuleCfg& event, int more, int countedAs) {
  const int allowed = event.Int("CompletedCount") + more;
  return {allowed - GetEventFinishCount(countedAs ? countedAs : event.ID), allowed};
}
int BoughtEntries(ActionType kind) {
  const auto limit = VipInfoManager::GetLimitRec(kind);
  return limit ? limit->done : 0;
}
int EntriesOfItems() { return EntriesOfThings::Find(MainPlayer(), 1)->entries; }

static EventDefine KindOf(const RuleCfg& event) { return EventDefine(event.Int("EventDefine")); }
// A kind for which AddedBy gives 0 has no activity that adds entries.
static int MadeUpFor(EventDefine kind) { return AddedBy(kind) ? GetActivityCount(AddedBy(kind)) : 0; }
bool event_completed_check(const RuleCfg& event) {
  const EventDefine kind = KindOf(event);
  return EntriesOf(event, GetEventAddCount(int(kind)) + MadeUpFor(kind)).left > 0;
}

// ---- single conditions of a rule

static bool condi_prop_check(const RuleCfg& node) {
  const std::string& property = node.GetProp("prop_name");
  // A node that names no property fails instead of passing unchecked.
  return !property.empty() &&
      CompareInt(node.Int("operator_type"), MainPlayer()->GetPropInt(property), node.Int("compare_value"));
}
static bool HasItem(int item, int count, bool buysMissing) {
  // With `buysMissing` the purchase is tried first. If it gives false, the bag still decides, so a
  // player who holds enough passes anyway.
  return (buysMissing && GameItemUtil::TryAutoBuyItem(item, count)) || CountOf(item, VIEW_ID_EQUIP_BAG) >= count;
}
static bool condi_item_check(const RuleCfg& node, bool buysMissing) {
  return HasItem(node.Int("config"), node.Int("count"), buysMissing);
}
// Buys the ticket that each sweep costs, unless one of the checked `conditions` has done so. False if the player can't
// pay.
static bool BuyTicket(const RuleList& conditions) {
  const std::string cost = SystemValue("Sweeping", "SweepingCost");  // the item and its number, such as "20291991,1"
  const auto ticket = Split(cost, ',');
  // A cost without both parts means that there is nothing to pay. With "20291991,1" the player
  // needs 1 of item 20291991, unless a condition has this item as its `config`.
  return ticket.size() < 2 ||
      std::ranges::any_of(conditions, [&](auto& node) { return node->GetProp("config") == ticket[0]; }) ||
      HasItem(ParseInt(ticket[0]), ParseInt(ticket[1]), true);
}
static bool condi_completed_check(const RuleCfg& node, int allowed) {
  // The limit itself is already too much: with 3 allowed, the third finished run closes the event.
  return GetEventFinishCount(node.Int("event_id")) < allowed || Refuse("system_91000090");
}
static int SweepsAllowed(const RuleCfg& event) {
  // Only PaoXiao and Ruin get more sweeps than the rule says. A CompletedCount of 2, 1 bought and
  // 1 made up give 4 for them, but 2 for other kinds.
  const EventDefine kind = KindOf(event);
  const int bought = kind == EventDefine::PaoXiao ? BoughtEntries(ActionType::VIP_TYPE_CLONE_SOUL)
      : kind == EventDefine::Ruin                 ? BoughtEntries(ActionType::VIP_TYPE_CLONE_GENIE)
                                                  : 0;
  const bool isAdded = kind == EventDefine::PaoXiao || kind == EventDefine::Ruin;
  return event.Int("CompletedCount") + bought + (isAdded ? MadeUpFor(kind) : 0);
}
static bool condi_content_check(const RuleCfg& node, const RuleCfg& event) {
  const std::string& record = node.GetProp("record_name");
  const int wanted = node.Int("compare_value");
  Ref<NetObject> player = MainPlayer();
  for (int row = 0; row < player->GetRecordRowNum(record); ++row)
    if (player->GetRecordValue(record, row, node.Int("record_col")).GetInt() == wanted) return true;
  // One matching row is enough to pass. The message for failing differs when a Ruin event requires
  // an ID other than its own.
  const bool isEarlierRuin = KindOf(event) == EventDefine::Ruin && wanted != event.ID;
  return Refuse(isEarlierRuin ? "system_91000089" : "system_91000194");
}
static std::string NameOfItem(const RuleCfg& node) {
  return GameItemUtil::GetLanguage("name_" + node.GetProp("config"));
}

// Returns the conditions for entering an event. None if everybody may enter.
static Ref<RuleCfg> EntryOf(const RuleCfg& event) {
  // Only the first condition node counts. If it contains a "conditions" node, that one is
  // returned, because the callers look at the direct children.
  const RuleList doors = event.FindChildByExecute("condition");
  if (doors.empty()) return nullptr;
  const RuleList inner = doors.front()->RecursiveFindChildByExecute("conditions");
  return inner.empty() ? doors.front() : inner.front();
}

// ---- checks before entering

bool GoesOn(int event) {
  const Ref<RuleCfg> entrance = FindRule(event);
  const std::string kept = MainPlayer()->Get(prop::KeptEvents);
  // The property holds event IDs separated by commas, and one that this entrance leads to is
  // enough. An event without a rule never goes on.
  return entrance &&
      std::ranges::any_of(Split(kept, ','), [&](std::string_view its) { return LeadsTo(*entrance, ParseInt(its)); });
}

bool EventChallenge(const RuleCfg& event) {
  const Ref<RuleCfg> entry = EntryOf(event);
  // An event that goes on skips the limit and all conditions, so that the player can return to it
  // even with no entries left.
  if (!entry || GoesOn(event.ID)) return true;
  if (!event_completed_check(event)) return Refuse("system_91000082", {""});
  // Nodes of other kinds are ignored here, whereas EventSweepCheck refuses kinds that it doesn't
  // know.
  for (auto& node : entry->Childs()) {
    if (node->NodeName == "condi_prop" && !condi_prop_check(*node)) {
      if (node->GetProp("prop_name") == "Level") return Refuse("system_91000084", {""});
      // Apart from the level, only StageTempleCount has a message; other properties refuse
      // silently.
      return node->GetProp("prop_name") == "StageTempleCount" && Refuse("system_91000082");
    }
    if (node->NodeName == "condi_has_item" && !condi_item_check(*node, false))
      return Refuse("system_91000085", {"", NameOfItem(*node)});
  }
  return true;
}

bool EventSweepCheck(const RuleCfg& event, bool buysMissing) {
  const RuleList groups = event.RecursiveFindChildByExecute("conditions");
  // Without a group of conditions the loop has nothing to check, and only the steps for
  // `buysMissing` below remain.
  RuleList conditions = groups.empty() ? RuleList() : groups.front()->Childs();
  // The partition is stable, so the other conditions keep their order, which decides the message
  // that the player sees first.
  if (buysMissing)  // checks items last, so that nothing is bought for players who may not enter anyway
    std::ranges::stable_partition(conditions, [](auto& node) { return node->NodeName != "condi_has_item"; });
  for (auto& node : conditions) {
    const std::string& kind = node->NodeName;
    if (kind == "condi_prop") {
      if (condi_prop_check(*node)) continue;
      const std::string& property = node->GetProp("prop_name");
      if (property == prop::Level) return Refuse("system_91000087", {node->GetProp("compare_value")});
      // Other properties refuse without a message.
      return (property == prop::StageTempleCount || property == prop::FactionCloneCount) && Refuse("system_91000090");
    }
    if (kind == "condi_has_item") {
      if (!condi_item_check(*node, buysMissing)) return Refuse("system_91000088", {NameOfItem(*node)});
    } else if (kind == "condi_record_content") {
      if (!condi_content_check(*node, event)) return false;
    } else if (kind != "condi_event_completed" || !condi_completed_check(*node, SweepsAllowed(event))) {
      // An unknown kind fails silently, while a failed condi_event_completed has already shown its
      // message.
      return false;
    }
  }
  // This must come before BuyTicket, or a player without entries would pay for a ticket.
  if (buysMissing && EventsLeft(event) < 1) return Refuse("system_91000090");
  // Without `buysMissing` the ticket isn't checked here.
  return !buysMissing || BuyTicket(conditions);
}

bool GuildLeagueChallenge() {
  const Ref<RuleCfg> league = FindRule(GuildLeagueCfgLoader::Event());
  const Ref<RuleCfg> entry = league ? EntryOf(*league) : nullptr;
  // The first failed property decides, and only the level has a message. If the league has no rule
  // or no entry conditions, the check passes.
  if (entry)
    for (auto& node : entry->FindChildByExecute("condi_prop"))
      if (!condi_prop_check(*node)) return node->GetProp("prop_name") == "Level" && Refuse("system_91000084");
  return true;
}

// ---- required quests and events

bool CheckOldTaskSystemCompleted(int event) {
  // An entry in RingProgress takes precedence: while its state isn't 1, the event counts as open
  // even if CompletedTasks has it.
  if (const auto ring = RingProgress::Find(MainPlayer(), event)) return ring->state == 1;
  return CompletedTasks::Has(MainPlayer(), event);
}
bool CheckPreEventCompleted(const Ref<RuleCfg>& event) {
  // A missing event fails, but an event without conditions passes.
  if (!event) return false;
  const RuleList doors = event->FindChildByExecute("condition");
  if (doors.empty()) return true;
  // Every required event must be completed. IDs of 0 or less name none and are skipped.
  for (auto& node : doors.front()->RecursiveFindChildByExecute("condi_event_completed"))
    if (const int before = node->Int("event_id"); before > 0 && !CheckOldTaskSystemCompleted(before)) return false;
  return true;
}
bool CheckNewTaskSystemCompleted(int event) {
  // SecondTaskDuel depends on its task alone, while FirstTaskDuel also passes through its finish
  // count. That count is `doneToday`, which decides for the events without a case of their own
  // too.
  switch (event) {
    case 2010601: return true;
    case Named::SecondTaskDuel: return GameItemUtil::TaskIsComplete(117);
    case Named::FirstTaskDuel: return GameItemUtil::TaskIsComplete(106) || GetEventFinishCount(event) > 0;
    default: return GetEventFinishCount(event) > 0;
  }
}

bool IsDabaoEvent(EventDefine kind) {
  return kind == EventDefine::WorldBoss || kind == EventDefine::BossHome || kind == EventDefine::MoYuDungeon;
}
bool IsBattleScene() {
  const int event = NetObjectManager::Scene()->Get(prop::EventID);
  // A scene without an event has an ID below 1, so no rule is looked up and the answer is false.
  const Ref<RuleCfg> rule = event >= 1 ? FindRule(event) : nullptr;
  return rule && rule->Script == "Battlefield";
}
}  // namespace RuleUtils
