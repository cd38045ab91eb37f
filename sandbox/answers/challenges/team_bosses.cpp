#include "sandbox/answers/events/events.h"
#include "tables/event_entries.h"

// Beasts for a whole team. Whoever has no entries left may still help others: he gets a thank-you instead of a prize.
namespace sandbox {
namespace {
constexpr int EntriesADay = 3, HelpsADay = 20, Reputation = -7;
enum Column { EventColumn, Helps = 3 };

struct Helping { bool isHelping = false; };  // of a player, until the event is over

int HelpsOf(Player& p, const RuleCfg& event) {
  Records done = p.Record("event_completed_rec");
  return done.Get(done.Find(EventColumn, RuleUtils::CountedAs(event)), Helps).GetInt();
}
bool MayCome(Player& p, const RuleCfg& event) {
  return p.Int("TestBossCount") > 0 || HelpsOf(p, event) < HelpsADay || (p.Notice("system_91000076"), false);
}
void Enter(Player& p, const RuleCfg& event) {
  const bool helps = p.State<Helping>().isHelping = p.Int("TestBossCount") <= 0;
  if (!helps) return p.Add("TestBossCount", -1);
  Records done = p.Record("event_completed_rec");
  done.Set(done.Find(EventColumn, RuleUtils::CountedAs(event)), Helps, HelpsOf(p, event) + 1);
}
Amounts Prizes(Player& p, const RuleCfg& event, bool won) {
  if (!won) return {};
  return p.State<Helping>().isHelping ? Amounts{{Reputation, ParseInt(event.GetProp("HelpPoint"))}} : PrizesOf(p, event);
}
void BeginDay(Player& p) { p.Set("TestBossCount", EntriesADay); }
}  // namespace

ANSWERS {
  for (int event : {20441, 20442, 20443}) Event(event, {.countsEntries = false, .mayCome = MayCome, .entered = Enter, .prizes = Prizes});
  When(NewRole, BeginDay);
  When(NewDay, BeginDay);
}

}  // namespace sandbox
