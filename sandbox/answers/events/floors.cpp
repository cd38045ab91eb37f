#include "properties/trials.h"
#include "records/events.h"
#include "sandbox/answers/events/course.h"
#include "sandbox/answers/events/helping.h"
#include "sandbox/answers/teams/teams.h"
#include "tables/event_entries.h"
#include "tables/laojun.h"
#include "tables/rune_tower.h"

// Events with several stages. After a victory, players go straight on to the next one.
namespace sandbox {
namespace {
bool LeadsOn(const RuleCfg& event, int next) { return next != 0 && next == event.Int("NextCloneEvent"); }

// Brings all participants to the next stage together.
bool Follow(Player& p, Scene& here, int next) {
  auto players = here.Players();
  if (players.size() < 2) return EnterEvent(p, next);
  std::erase_if(players, [](auto& other) { return other->IsLed() || !other->CountsAsOnline(); });
  const Team* team = FindTeam(p);
  return EnterTogether(players, next, team ? team->mates : std::vector<Mate>());
}
void GoOn(Player& p, int next) {
  Ref<Scene> here = p.scene.Get();
  const Ref<RuleCfg> event = here ? EventOf(*here) : nullptr;
  if (!event || !IsOver(*here)) return;
  if (!LeadsOn(*event, next) || Victories(p, event->ID) == 0 || !Follow(p, *here, next)) p.Back();
}

// Returns the next floor, or the last one again if the player has cleared all.
int NextFloor(Player& p) {
  const int cleared = p.Get(prop::LaoJunSchedule),
            next = ConfigManager::Get<LaoJunCloneCfgLoader>()->GetMinTower(cleared);
  return next ? next : cleared;
}

// Players climb one floor after the other. `rule` must fit the floor; otherwise client and server have different
// tables.
void Climb(Player& p, int rule, int floor) {
  auto known = ConfigManager::Get<LaoJunRuleCfgLoader>()->GetRuleByID(floor);
  if (!known || known->RuleID != rule || floor != NextFloor(p)) return;
  EnterEvent(p, floor);
}

// ---- heroes, with several stages

// Only the first stage has an entrance.
bool HasDoor(const RuleCfg& stage) { return stage.Int("CompletedCount") > 0; }
bool MayFightHeroes(Player& p, const RuleCfg& stage) {
  if (HasDoor(stage)) return EventsLeft(p, stage) > 0 || MayHelp(p, stage);
  const Ref<RuleCfg> before = p.scene ? EventOf(*p.scene.Get()) : nullptr;
  return before && LeadsOn(*before, stage.ID);
}
// Players without entries help from the first to the last stage. Their entry doesn't count.
void FightHeroes(Player& p, const RuleCfg& stage) {
  if (!HasDoor(stage)) return;
  auto counts = EventCounts::Of(p);
  const int row = counts.IndexOf(RuleUtils::CountedAs(stage)), entries = counts[row].doneToday;
  counts.Set(row, &EventCounts::doneToday, entries - 1);
  const bool helps = EventsLeft(p, stage) == 0;
  if (!helps) counts.Set(row, &EventCounts::doneToday, entries);
  Comes(p, stage, helps);
}
}  // namespace

ANSWERS {
  On<GoOnToEvent>([](Player& p, const GoOnToEvent& wish) { GoOn(p, wish.event); });
  On<ClimbTower>([](Player& p, const ClimbTower& wish) { Climb(p, wish.rule, wish.floor); });
  On<ClimbOn>([](Player& p, const ClimbOn& wish) { Climb(p, wish.rule, wish.floor); });
  Event(EventDefine::LaoJunGround,
      {
          .mayCome = [](Player& p, const RuleCfg& floor) { return floor.ID == NextFloor(p); },
          .began = [](Scene& scene, const RuleCfg& floor) { scene.Set(prop::RealEventID, floor.ID); },
          .ended =
              [](Scene&, Player& p, const RuleCfg& floor, bool won) {
    if (won) p.Set(prop::LaoJunSchedule, std::max(floor.ID, p.Get(prop::LaoJunSchedule)));
  },
          .swept =
              [](Player& p, const RuleCfg&, int) {  // rewards for all floors that the player has cleared
    std::map<int, int64_t> all;
    for (int id : ConfigManager::Get<LaoJunCloneCfgLoader>()->GetStartAndEndID())
      if (Ref<RuleCfg> floor = FindRule(id); floor && id <= p.Get(prop::LaoJunSchedule))
        for (auto [thing, count] : PrizesOf(p, *floor)) all[thing] += count;
    return Amounts(all.begin(), all.end());
  },
      });
  Event(EventDefine::RuneTower,
      {
          .mayCome =
              [](Player& p, const RuleCfg& floor) {
    return floor.ID == ConfigManager::Get<RuneTowerCfgLoader>()->NextAfter(p.Get(prop::RuneSchedule));
  },
          .ended =
              [](Scene&, Player& p, const RuleCfg& floor, bool won) {
    if (won) p.Set(prop::RuneSchedule, floor.ID);
  },
      });
  constexpr double Breath = 5;
  Event(EventDefine::HeroChallenge,
      {
          .countsEntries = false,
          .mayCome = MayFightHeroes,
          .entered = FightHeroes,
          .prizes = PrizesOrThanks,
          .told =
              // Starts the next stage automatically, because the result screen shows a countdown.
          [](Scene& scene, Player& p, const RuleCfg& stage, bool won) {
    const int next = stage.Int("NextCloneEvent");
    if (!won || next <= 0 || scene.Get(prop::LCScoreLevel) != 0) return;
    scene.After(Breath, {&p, [&p, next](Scene& here) {
      if (p.scene.Get().get() == &here) GoOn(p, next);
    }});
  },
      });
}

}  // namespace sandbox
