#include "sandbox/answers/events/helping.h"

#include "records/events.h"
#include "tables/event_entries.h"

namespace sandbox {
namespace {
constexpr int HelpsADay = 20;

struct Helping {
  using EndsWithServer = void;
  bool isHelping = false;
};  // of a player, until the next event
struct HelpersHere {
  using EndsWithServer = void;
  std::map<int64_t, bool> isHelping;
};  // of an event, by the player's guid: a player may have helped elsewhere before coming back

EventCounts CountOf(Player& p, const RuleCfg& event) { return *EventCounts::Find(p, RuleUtils::CountedAs(event)); }
}  // namespace

bool MayHelp(Player& p, const RuleCfg& event) {
  return CountOf(p, event).helpsUsed < HelpsADay || No(p, "system_91000076");
}
void Comes(Player& p, const RuleCfg& event, bool helps) {
  p.State<Helping>().isHelping = helps;
  if (!helps) return;
  EventCounts count = CountOf(p, event);
  ++count.helpsUsed;
  EventCounts::Of(p).Put(count);
}
bool IsHelping(Player& p) { return p.State<Helping>().isHelping; }
Amounts PrizesOrThanks(Scene&, Player& p, const RuleCfg& event, bool won) {
  if (!won) return {};
  if (!IsHelping(p)) return PrizesOf(p, event);
  return {{Reputation, ParseInt(Split(event.GetProp(prop::HelpPoint), ',').back())}};  // the last number of "20,35"
}

ANSWERS {
  When(SceneEntered, [](Player& p) {
    if (!EventOf(*p.scene.Get())) return;
    bool& isHelping = p.State<Helping>().isHelping;
    isHelping = p.scene->State<HelpersHere>().isHelping.try_emplace(p.guid, isHelping).first->second;
  });
}

}  // namespace sandbox
