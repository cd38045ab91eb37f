/*
 * Sends the clients' requests to start or stop searching for opponents to the functions that each
 * kind of contest has registered here.
 */
#include "sandbox/answers/events/matches.h"

#include "records/events.h"
#include "tables/rules.h"

namespace sandbox {
namespace {
std::map<EventDefine, Matching>& Kinds_() {
  static std::map<EventDefine, Matching> kinds;
  return kinds;
}
}  // namespace

void OnMatch(EventDefine kind, Matching answers) { Kinds_()[kind] = answers; }

ANSWERS {
  On<JoinMatch>([](Player& p, const JoinMatch& wish) {
    const Ref<RuleCfg> event = FindRule(wish.event);
    auto kind = Kinds_().find(EventDefine(event ? event->Int("EventDefine") : 0));
    if (kind != Kinds_().end()) kind->second.seek(p, event->ID, wish.isTeam.GetInt() == 1);
  });
  On<LeaveMatch>([](Player& p) {
    // Goes by ascending EventDefine and ends at the first `stop` that returns true, so one request
    // stops one search.
    for (auto& [kind, answers] : Kinds_())
      if (answers.stop(p)) return;
  });
}

}  // namespace sandbox
