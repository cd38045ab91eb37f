#include "sandbox/answers/events/events.h"
#include "tables/event_entries.h"

// Beasts for a whole team. Whoever has no entries left may still help others: he gets a thank-you instead of a prize.
namespace sandbox {
namespace {
constexpr int EntriesADay = 3, HelpsADay = 20, Reputation = -7;
enum CompletedColumn { OfEvent, Helps = 3 };

struct Helping { bool isHelping = false; };  // of a player, until the event is over

int HelpsOf(Player& p, const RuleCfg& event) {
  Records done = p.Record("event_completed_rec");
  return done.Get(done.Find(OfEvent, RuleUtils::CountedAs(event)), Helps).GetInt();
}
bool MayJoinTeamFight(Player& p, const RuleCfg& event) {
  return p.Int("TestBossCount") > 0 || HelpsOf(p, event) < HelpsADay || (p.Notice("system_91000076"), false);
}
void JoinTeamFight(Player& p, const RuleCfg& event) {
  const bool helps = p.State<Helping>().isHelping = p.Int("TestBossCount") <= 0;
  if (!helps) return p.Add("TestBossCount", -1);
  Records done = p.Record("event_completed_rec");
  done.Set(done.Find(OfEvent, RuleUtils::CountedAs(event)), Helps, HelpsOf(p, event) + 1);
}
Amounts TeamPrizes(Player& p, const RuleCfg& event, bool won) {
  if (!won) return {};
  return p.State<Helping>().isHelping ? Amounts{{Reputation, ParseInt(event.GetProp("HelpPoint"))}} : PrizesOf(p, event);
}
void GiveTeamEntries(Player& p) { p.Set("TestBossCount", EntriesADay); }
}  // namespace

ANSWERS {
  for (int event : {20441, 20442, 20443}) Event(event, {.countsEntries = false, .mayCome = MayJoinTeamFight, .entered = JoinTeamFight, .prizes = TeamPrizes});
  When(NewRole, GiveTeamEntries);
  When(NewDay, GiveTeamEntries);
}

}  // namespace sandbox
