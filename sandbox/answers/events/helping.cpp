#include "sandbox/answers/events/helping.h"

#include "tables/event_entries.h"

namespace sandbox {
namespace {
constexpr int HelpsADay = 20;
enum CompletedColumn { OfEvent, Helps = 3 };

struct Helping { bool isHelping = false; };  // of a player, until he goes somewhere else; ends with the server

int HelpsOf(Player& p, const RuleCfg& event) {
  Records done = p.Record("event_completed_rec");
  return done.Get(done.Find(OfEvent, RuleUtils::CountedAs(event)), Helps).GetInt();
}
}  // namespace

bool MayHelp(Player& p, const RuleCfg& event) {
  return HelpsOf(p, event) < HelpsADay || (p.Notice("system_91000076"), false);
}
void Comes(Player& p, const RuleCfg& event, bool helps) {
  p.State<Helping>().isHelping = helps;
  if (!helps) return;
  Records done = p.Record("event_completed_rec");
  done.Set(done.Find(OfEvent, RuleUtils::CountedAs(event)), Helps, HelpsOf(p, event) + 1);
}
Amounts PrizesOrThanks(Scene&, Player& p, const RuleCfg& event, bool won) {
  if (!won) return {};
  return p.State<Helping>().isHelping ? Amounts{{Reputation, ParseInt(event.GetProp("HelpPoint"))}}
                                      : PrizesOf(p, event);
}

}  // namespace sandbox
