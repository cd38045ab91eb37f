#pragma once  // To let players who have no entries left help others in an event, for a thank-you instead of its prizes: MayHelp, Comes, PrizesOrThanks
#include "sandbox/answers/events/events.h"

// Twenty times a day, counted in EventCounts beside the entries. The rule says what the thanks are: HelpPoint.
namespace sandbox {

bool MayHelp(Player& p, const RuleCfg& event);  // says why not
void Comes(Player& p, const RuleCfg& event, bool helps);  // he goes there now
Amounts PrizesOrThanks(Scene&, Player& p, const RuleCfg& event, bool won);  // an EventKind's prizes

}  // namespace sandbox
