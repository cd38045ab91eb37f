#include "records/instances.h"
#include "sandbox/answers/events/events.h"
#include "tables/event_entries.h"

// What is special about single trials.
namespace sandbox {
namespace {
struct GroundsRecord { FIELD(ById<int64_t>, most); };  // experience of one visit, by the event

// After his result, which shows it.
void TellRecord(Player& p, const RuleCfg& grounds) {
  const int64_t now = CloneProps::Find(*p.scene.Get(), p.guid).value_or(CloneProps{}).exp;
  int64_t& most = p.State<GroundsRecord>().most[grounds.ID];
  const int64_t before = most;
  most = std::max(before, now);
  if (0 < before && before < now) p.scene->After(0, [&p, before, now](Scene&) { p.Send(SERVER_CUSTOMMSG_SOUTH_RECORD, {before, now}); });
}
struct DailyEntries { FIELD(bool, known); };  // roles may be older than these
void BeginDay(Player& p) {
  for (const char* counter : {"StageTempleCount", "FactionCloneCount"}) p.Set(counter, RuleUtils::EntriesOfDay());
}
}  // namespace

ANSWERS {
  When(SceneEntered, [](Player& p) { if (!std::exchange(p.State<DailyEntries>().known, true)) BeginDay(p); });
  When(NewDay, BeginDay);
  constexpr int Frost = 19012, Drums = 19013, Bout = 19015;
  Event(Frost, {.way = Way::Ground});
  Event(Drums, {.way = Way::Waiting});
  Event(Bout, {.way = Way::Duel, .sides = Sides::Two});
  Event(EventDefine::NanTian, {.ended = [](Player& p, const RuleCfg& grounds, bool won) { if (won && p.scene) TellRecord(p, grounds); }});
  Event(EventDefine::DoRob, {.prizes = [](Player& p, const RuleCfg& den, bool won) {  // what the robbers had, each his own share
    const Amounts prizes = won ? PrizesOf(p, den) : Amounts();
    for (auto [thing, count] : prizes) FinalDrop::Of(*p.scene.Get()).Add({.item = thing, .count = int32_t(count), .owner = p.guid});
    return prizes;
  }});
}
}  // namespace sandbox
