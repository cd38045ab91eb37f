#pragma once
#include <string>

#include "base/math.h"

// The people who speak for the event of the guild league: a tap on one of them asks the player something.
struct LeagueDialog {
  int dialog = 0, npc = 0, event = 0;  // its node in the event's rule, who speaks, and the event
};
namespace RuleUtils {
LeagueDialog GuildLeagueDialog(int npc);  // of somebody else when this one does not speak
std::string GuildLeagueDialogContent();   // what they say, a language key
std::string GuildLeague();                // the value that the event waits for; "" without one
Vec3 GuildLeagueBorn(int camp);           // where a camp begins; its height is 0
}  // namespace RuleUtils
