/*
 * Gives the prizes of a won event at once for a ticket, without a scene. Sweep first checks the
 * wish and works out the prizes, then takes the whole price in one payment, counts the entry and
 * gives prizes and experience. At the end it raises EventEnded as a win, so listeners treat it
 * like a fought one.
 */
#include "core/config/system_cfg.h"
#include "records/events.h"
#include "sandbox/answers/events/course.h"
#include "sandbox/answers/fight/strength.h"
#include "sandbox/world/coins.h"
#include "tables/event_entries.h"
#include "tables/event_prizes.h"

// Completing an event without a fight, for the same prizes.
namespace sandbox {

// False for events with stages, with other players, or with unlimited entries.
static bool MayBeSwept(Player& p, const RuleCfg& event) {
  const EventKind& kind = KindOfEvent(event);
  return kind.swept ||
      (kind.way == Way::Own && !kind.mayCome && !kind.countsVictories && EventsLeft(p, event) != RuleUtils::NoLimit);
}

static void Sweep(Player& p, int event, int goldBosses) {
  const Ref<RuleCfg> rule = FindRule(event);
  const std::string ticketCost = PriceNamed("Sweeping", "SweepingCost"),
                    goldCost = PriceNamed("Mingjie", "GoldBossCost");
  const auto ticket = Split(ticketCost, ','), gold = Split(goldCost, ',');
  if (!rule || !MayBeSwept(p, *rule) || ticket.size() < 2 || goldBosses < 0 ||
      goldBosses > ParseInt(SystemValue("Mingjie", "MaxGoldBoss")))
    return;
  const EventKind& kind = KindOfEvent(*rule);
  const Amounts prizes = kind.swept ? kind.swept(p, *rule, goldBosses) : PrizesOf(p, *rule);
  // Without a swept rule of its own, an event needs at least one counted victory of this player.
  if (kind.swept ? prizes.empty() : Victories(p, event) == 0) return p.Notice("system_91000194");
  if (!IsOpenFor(p, *rule)) return;
  Amounts price{{ParseInt(ticket[0]), ParseInt(ticket[1])}};
  // At a cost of 5 for each boss, 2 gold bosses add 10 to the price.
  if (goldBosses > 0 && gold.size() > 1)
    price.push_back({CapitalType(ParseInt(gold[0])), goldBosses * ParseInt(gold[1])});
  if (!HasPrice(p, price) || !Pay(p, price)) return;
  // Counted only after the payment, so that a refusal uses up no entry.
  CountEntry(p, *rule);
  Give(p, prizes);
  if (const int64_t experience = RuleUtils::SweptExperience(*rule, goldBosses, p.Get(prop::Level)); experience > 0)
    GainExperience(p, experience);
  EventEnded(p, event, true);
  p.Send(EventSwept{.prizes = AsThings(prizes).Text(), .goldBosses = goldBosses});
}

ANSWERS {
  On<SweepEvent>([](Player& p, const SweepEvent& wish) { Sweep(p, wish.event, wish.goldBosses); });
}

}  // namespace sandbox
