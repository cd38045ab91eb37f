#include "sandbox/answers/events/matches.h"

#include "tables/rules.h"

namespace sandbox {
namespace {
std::map<EventDefine, Matching>& Kinds_() { static std::map<EventDefine, Matching> kinds; return kinds; }
}  // namespace

void OnMatch(EventDefine kind, Matching answers) { Kinds_()[kind] = answers; }

ANSWERS {
  On(CLIENT_CUSTOMMSG_MOBA_MATCH, [](Player& p, Args a) {  // 1 as a team, and the event
    const Ref<RuleCfg> event = FindRule(a.Int(1));
    auto kind = Kinds_().find(EventDefine(event ? ParseInt(event->GetProp("EventDefine")) : 0));
    if (kind != Kinds_().end()) kind->second.seek(p, event->ID, a.Int(0) == 1);
  });
  On(CLIENT_CUSTOMMSG_MOBA_REMOVE_MATCH, [](Player& p, Args) {
    for (auto& [kind, answers] : Kinds_()) answers.stop(p);
  });
}

}  // namespace sandbox
