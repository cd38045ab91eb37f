#include "records/instances.h"
#include "sandbox/answers/events/events.h"

// What is special about single trials.
namespace sandbox {
ANSWERS {
  constexpr int Frost = 19012, Drums = 19013, Bout = 19015;
  Event(Frost, {.way = Way::Ground});
  Event(Drums, {.way = Way::Waiting});
  Event(Bout, {.way = Way::Duel, .sides = Sides::Two});
  Event(EventDefine::DoRob, {.prizes = [](Player& p, const RuleCfg& den, bool won) {  // what the robbers had, each his own share
    const Amounts prizes = won ? PrizesOf(p, den) : Amounts();
    for (auto [thing, count] : prizes) FinalDrop::Of(*p.scene.Get()).Add({.item = thing, .count = int32_t(count), .owner = p.guid});
    return prizes;
  }});
}
}  // namespace sandbox
