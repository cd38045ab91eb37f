/*
 * Checks whether a player can enter an event, without taking anything. MayEnterEvent finds the
 * rule, and MayCome goes through the obstacles: state of the player, opening times, conditions of
 * the rule, level, entries left, price, and last the test of the event's kind. The checks stop at
 * the first obstacle, and No both tells the player the reason and yields false, so their order
 * decides which message appears.
 */
#include "base/date_time.h"
#include "sandbox/answers/events/course.h"
#include "tables/event_entries.h"
#include "tables/event_prizes.h"
#include "tables/event_rules.h"
#include "tables/teams.h"

// Who may enter an event, and at what price.
namespace sandbox {

Amounts PriceOf(Player& p, const RuleCfg& event) {
  // A price function of the event's kind replaces the item costs of the rule; the two are not
  // added up.
  if (auto special = KindOfEvent(event).price) return special(p, event);
  Amounts price;
  for (auto& items : {RuleUtils::GetItemCost(event), RuleUtils::GetPersonalBossItemCost(event)})
    for (const DropItem& item : items)
      if (item.Count > 0) price.push_back({item.ItemID, item.Count});
  return price;
}
// Asks for each thing separately so that the message can name the one that is lacking. Negative
// numbers are currencies.
bool HasPrice(Player& p, const Amounts& price) {
  for (auto [thing, count] : price)
    if (!CanPay(p, {{thing, count}}))
      return No(p, "system_91000085",
          {"", thing < 0 ? "capital_" + std::to_string(CurrencyOf(thing)) : "name_" + std::to_string(thing)});
  return true;
}

// RuleUtils does the counting and gets two functions to read the player's state: one for a cell in
// the row whose column 0 holds the key, one for a property.
int EventsLeft(Player& p, const RuleCfg& event) {
  return RuleUtils::EventsLeft(event, {.cell = [&](std::string_view record, int key, int column) {
    Records rows = p.Record(record);
    return rows.Get(rows.Find(0, key), column).GetInt();
  }, .number = [&](std::string_view property) { return p.Int(property); }});
}

static bool Fulfils(Player& p, const RuleCfg& event, const RuleCfg& node) {
  const int config = node.Int("config"), count = node.Int("count");
  if (node.NodeName == "condi_prop") {
    const std::string& property = node.GetProp("prop_name");
    if (RuleUtils::CompareInt(node.Int("operator_type"), p.Long(property), ParseLong(node.GetProp("compare_value"))))
      return true;
    return No(p,
        property == prop::Level           ? "system_91000084"
            : property.ends_with("Count") ? "system_91000082"
                                          : "event_not_yet");
  }
  if (node.NodeName == "condi_has_item" || node.NodeName == "condi_need_item")
    return p.HomeOf(config).Count(config) >= count || No(p, "system_91000085", {"", "name_" + std::to_string(config)});
  // A condition that names the event itself is skipped, since it would demand a victory before the
  // first entry.
  if (node.NodeName == "condi_event_completed" && node.Int("event_id") != event.ID && node.Int("event_id") > 0)
    return Victories(p, node.Int("event_id")) > 0 || No(p, "system_91000194");
  // Nodes with other names count as fulfilled and keep nobody out.
  return true;
}

// Returns the next time at which the event opens, such as "11:30", or "" if that is more than a day away.
static std::string NextOpening(const RuleTimes& times, DateTime now) {
  const auto hasBegun = [&](const RuleTimes::FixTime& window) { return window.StartTime <= now.OfDay(); };
  std::vector<RuleTimes::FixTime> soon = times.FixTimes;
  // A weekly window counts if it starts later today or, when its time of day has passed, tomorrow.
  // On day 3 at 12:00, 20:00 on day 3 and 11:30 on day 4 are included.
  for (const RuleTimes::WeekTime& window : times.WeekTimes)
    if (window.Week == (now.DayOfWeek() + hasBegun(window)) % 7) soon.push_back(window);
  // False sorts before true, so windows still to come today precede those of tomorrow: 20:00 wins
  // over 11:30 in that case.
  const auto next = std::ranges::min_element(
      soon, {}, [&](const RuleTimes::FixTime& window) { return std::pair(hasBegun(window), window.StartTime); });
  return next == soon.end() ? "" : next->StrStartTime.substr(0, 5);
}
bool IsOpenFor(Player& p, const RuleCfg& event) {
  if (const DateTime now = p.world.LocalTime(); !event.Times().IsOpen(now)) {
    const std::string next = NextOpening(event.Times(), now);
    return next.empty() ? No(p, "system_91000222") : No(p, "opens_at", {next});
  }
  for (auto& door : event.FindChildByExecute("condition")) {
    const RuleList inner = door->RecursiveFindChildByExecute("conditions");
    // If a door has nested "conditions", the first such list replaces its direct children.
    for (auto& node : (inner.empty() ? door : inner.front())->Childs())
      if (!Fulfils(p, event, *node)) return false;
  }
  auto target = ConfigManager::Get<GameTargetLoader>()->GetTagetData(event.ID);
  if (target && p.Get(prop::Level) < target->NeedLevel) return No(p, "Composite_3");
  return !KindOfEvent(event).countsEntries || EventsLeft(p, event) > 0 || No(p, "system_91000082");
}
bool MayCome(Player& p, const RuleCfg& event) {
  const EventKind& kind = KindOfEvent(event);
  if (p.Get(prop::EscortState) > 0) return No(p, "system_92002147");  // the cart would wait too long
  return !p.Get(prop::Dead) && IsOpenFor(p, event) && HasPrice(p, PriceOf(p, event)) &&
      (!kind.mayCome || kind.mayCome(p, event));
}
bool MayEnterEvent(Player& p, int event) {
  const Ref<RuleCfg> rule = FindRule(event);
  return rule && MayCome(p, *rule);
}

}  // namespace sandbox
