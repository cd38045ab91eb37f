#pragma once
#include <string>

// The people who speak for the event of the guild league: a tap on one of them asks the player something.
struct LeagueDialog {
  int dialog = 0, npc = 0, event = 0;  // its node in the event's rule, who speaks, and the event
};
namespace RuleUtils {
LeagueDialog GuildLeagueDialog(int npc);  // of somebody else when this one does not speak
std::string GuildLeagueDialogContent();   // what they say, a language key
}  // namespace RuleUtils
