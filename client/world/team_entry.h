#pragma once  // To say what an event takes from each of a team, and to have him set out with all that it takes: TeamEntry
#include <functional>
#include <string>

#include "ui/widgets/shortcuts.h"

class RuleCfg;

// The door of an event for teams, as a player reads it before he sets out, whichever way he takes.
namespace TeamEntry {
struct Entries {
  int left = 0, allowed = 0;
};
Entries EntriesOf(const RuleCfg& event);  // of today; none allowed: it has no limit
bool OnlyHelps(const RuleCfg& event);  // the player's own are used up, and helping others still pays
// He is offered what he lacks for its door, and asked when he would only help there.
void SetOutThen(int event, std::function<void()> go);
std::string OpensNext(int event);  // "Closed now. It opens on Sunday at 16:00."; "": it is open
// That, or "Takes 1 Pass · Left today: 2 of 2", and "0/1" of what he lacks. Hidden when there is nothing to say.
void ShowTerms(const Ref<Text>& text, int event);
}  // namespace TeamEntry
