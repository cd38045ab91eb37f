#pragma once  // To know whether a player may still enter an event for teams, or only helps others there: TeamEntry
#include <functional>
#include <string>

#include "ui/widgets/shortcuts.h"

class RuleCfg;

// The door of an event for teams, as a player reads it before he sets out, whichever way he takes.
namespace TeamEntry {
struct Entries {
  int left = 0, allowed = 0;
};
Entries EntriesOf(const RuleCfg& event);  // of today
bool OnlyHelps(const RuleCfg& event);  // the player's own are used up
// He is asked first when he would only help there.
void SetOutThen(int event, std::function<void()> go);
}  // namespace TeamEntry
