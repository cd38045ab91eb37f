#include "records/bosses.h"
#include "records/daily.h"
#include "sandbox/answers/events/helping.h"

// Beasts for a whole team. Whoever has no entries left may still help others: he gets a thank-you instead of a prize.
namespace sandbox {
namespace {
constexpr int FirstBeast = 20441, LastBeast = 20446, GreatBeasts = 8001004, EntriesADay = 3;

int EntriesLeft(Player& p) {  // "TestBossCount" falls below 0 with those that were made up for
  const auto missed = MissedActivities::Find(p, GreatBeasts);
  return p.Get(prop::TestBossCount) + (missed ? missed->added : 0);
}
bool MayJoinTeamFight(Player& p, const RuleCfg& event) { return EntriesLeft(p) > 0 || MayHelp(p, event); }
void JoinTeamFight(Player& p, const RuleCfg& event) {
  const bool helps = EntriesLeft(p) <= 0;
  Comes(p, event, helps);
  if (!helps) p.Add(prop::TestBossCount, -1);
}
// No screen of its own tells what they have left.
Amounts Spoils(Scene& scene, Player& p, const RuleCfg& event, bool won) {
  const Amounts prizes = PrizesOrThanks(scene, p, event, won);
  if (won && !prizes.empty()) p.Send(BossChestOpened{prizes.Text()});
  return prizes;
}
void SayItIsOver(Scene& scene, Player&, const RuleCfg&, bool) {
  constexpr int lastRound = 5;
  scene.Set(prop::Temp0, lastRound);  // the board beside the fight would wait for the next one
}
void GiveTeamEntries(Player& p) { p.Set(prop::TestBossCount, EntriesADay); }
}  // namespace

ANSWERS {
  for (int event = FirstBeast; event <= LastBeast; ++event)
    Event(event,
        {.countsEntries = false,
            .mayCome = MayJoinTeamFight,
            .entered = JoinTeamFight,
            .prizes = Spoils,
            .ended = SayItIsOver});
  When(NewRole, GiveTeamEntries);
  When(NewDay, GiveTeamEntries);
}

}  // namespace sandbox
