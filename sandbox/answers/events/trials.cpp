#include "records/instances.h"
#include "sandbox/answers/events/events.h"
#include "sandbox/answers/role/growth.h"
#include "sandbox/world/needs.h"
#include "tables/event_entries.h"
#include "tables/event_prizes.h"

// Special rules of single trials.
namespace sandbox {
namespace {
struct GroundsRecord {
  FIELD(ById<int64_t>, most);  // most experience in one visit, by event
  int64_t before = 0;          // the record before the latest visit
};

int64_t GainedIn(Scene& scene, const Player& p) { return CloneProps::Find(scene, p.guid)->exp; }
void KeepRecord(Scene& scene, Player& p, const RuleCfg& grounds, bool won) {
  if (!won) return;
  GroundsRecord& own = p.State<GroundsRecord>();
  int64_t& most = own.most[grounds.ID];
  own.before = most;
  most = std::max(most, GainedIn(scene, p));
}
void TellRecord(Scene& scene, Player& p, const RuleCfg&, bool won) {
  const int64_t before = p.State<GroundsRecord>().before, now = GainedIn(scene, p);
  if (!won || before <= 0 || before >= now) return;
  // sent later, because the result screen that shows it must come first
  scene.After(0, {&p, [&p, before, now](Scene&) { p.Send(BestVisit{.before = before, .now = now}); }});
}
struct DailyEntries {
  FIELD(bool, known);
};  // roles may be older than these counters
void BeginDay(Player& p) {
  for (const char* counter : {"StageTempleCount", "FactionCloneCount"}) p.Set(counter, RuleUtils::EntriesOfDay());
}

// Tickets and passes are sold only once trials are open to the player.
void TellNeeds(Player&, int thing, Need& need) {
  constexpr int trials = 20, grounds = 19016;
  const Ref<RuleCfg> rule = FindRule(grounds);
  Amounts taken = AmountsOf(PriceNamed("Sweeping", "SweepingCost"));
  for (const DropItem& pass : rule ? RuleUtils::GetItemCost(*rule) : RuleUtils::Drops())
    taken.push_back({pass.ItemID, pass.Count});
  for (auto [each, count] : taken)
    if (each == thing) need.Takes(trials, Need::Always);
}
}  // namespace

ANSWERS {
  When(SceneEntered, [](Player& p) {
    if (!std::exchange(p.State<DailyEntries>().known, true)) BeginDay(p);
  });
  When(NewDay, BeginDay);
  When(ThingOffered, TellNeeds);
  constexpr int Frost = 19012, Drums = 19013, Bout = 19015;
  Event(Frost, {.way = Way::Ground});
  Event(Drums, {.way = Way::Waiting});
  Event(Bout, {.way = Way::Duel, .sides = Sides::Two});
  Event(EventDefine::NanTian, {.ended = KeepRecord, .told = TellRecord});
  // shows the loot of the robbers; each player has a share
  Event(EventDefine::DoRob, {.prizes = [](Scene& scene, Player& p, const RuleCfg& den, bool won) {
    const Amounts prizes = won ? PrizesOf(p, den) : Amounts();
    for (auto [thing, count] : prizes)
      FinalDrop::Of(scene).Add({.item = thing, .count = int32_t(count), .owner = p.guid});
    return prizes;
  }});
}
}  // namespace sandbox
