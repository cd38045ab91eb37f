#pragma once  // To let players without entries help others in an event: MayHelp, Comes
// To give helpers a small reward instead of the prizes: PrizesOrThanks
#include "sandbox/answers/events/events.h"

// Players may help twenty times a day. EventCounts has the number. HelpPoint in the rule is the reward.
namespace sandbox {

bool MayHelp(Player& p, const RuleCfg& event);  // tells the player why not
void Comes(Player& p, const RuleCfg& event, bool helps);  // the player enters now
bool IsHelping(Player& p);  // in the event that the player has entered, if it lets helpers in
Amounts PrizesOrThanks(Scene&, Player& p, const RuleCfg& event, bool won);  // for EventKind::prizes

}  // namespace sandbox
