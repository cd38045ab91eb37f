#include "records/bosses.h"
#include "records/daily.h"
#include "sandbox/answers/events/helping.h"

// Bosses for a whole team. Players without entries can still help others, and get a small reward instead of the prize.
namespace sandbox {
namespace {
constexpr int FirstBeast = 20441, LastBeast = 20446, GreatBeasts = 8001004, EntriesADay = 3;

int EntriesLeft(Player& p) {  // "TestBossCount" falls below 0 by entries that were bought back
  const auto missed = MissedActivities::Find(p, GreatBeasts);
  return p.Get(prop::TestBossCount) + (missed ? missed->added : 0);
}
bool MayJoinTeamFight(Player& p, const RuleCfg& event) { return EntriesLeft(p) > 0 || MayHelp(p, event); }
void JoinTeamFight(Player& p, const RuleCfg& event) {
  const bool helps = EntriesLeft(p) <= 0;
  Comes(p, event, helps);
  if (!helps) p.Add(prop::TestBossCount, -1);
}
// Shows the prizes, because this event has no result screen of its own.
Amounts Spoils(Scene& scene, Player& p, const RuleCfg& event, bool won) {
  const Amounts prizes = PrizesOrThanks(scene, p, event, won);
  if (won && !prizes.empty()) p.Send(BossChestOpened{prizes.Text()});
  return prizes;
}
void SayItIsOver(Scene& scene, Player&, const RuleCfg&, bool) {
  constexpr int lastRound = 5;
  scene.Set(prop::Temp0, lastRound);  // otherwise the board next to the fight would wait for another round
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
