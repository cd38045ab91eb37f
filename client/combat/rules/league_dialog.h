#pragma once
#include <string>

#include "base/math.h"

// The people with questions about the guild league. Tapping one of them opens a question to the player.
struct LeagueDialog {
  int dialog = 0, npc = 0, event = 0;  // `dialog` is the node in the event's rule, `npc` the person who speaks
};
namespace RuleUtils {
LeagueDialog GuildLeagueDialog(int npc);  // returns the dialog of another person if this one has none
std::string GuildLeagueDialogContent();   // the key of the question
std::string GuildLeague();                // the value that the event waits for; "" if there is none
Vec3 GuildLeagueBorn(int camp);           // the start point of a camp; its height is 0
}  // namespace RuleUtils
