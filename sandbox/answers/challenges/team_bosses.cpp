#include "sandbox/answers/events/helping.h"

// Beasts for a whole team. Whoever has no entries left may still help others: he gets a thank-you instead of a prize.
namespace sandbox {
namespace {
constexpr int EntriesADay = 3;

bool MayJoinTeamFight(Player& p, const RuleCfg& event) { return p.Int("TestBossCount") > 0 || MayHelp(p, event); }
void JoinTeamFight(Player& p, const RuleCfg& event) {
  const bool helps = p.Int("TestBossCount") <= 0;
  Comes(p, event, helps);
  if (!helps) p.Add("TestBossCount", -1);
}
void GiveTeamEntries(Player& p) { p.Set("TestBossCount", EntriesADay); }
}  // namespace

ANSWERS {
  for (int event : {20441, 20442, 20443}) Event(event, {.countsEntries = false, .mayCome = MayJoinTeamFight, .entered = JoinTeamFight, .prizes = PrizesOrThanks});
  When(NewRole, GiveTeamEntries);
  When(NewDay, GiveTeamEntries);
}

}  // namespace sandbox
