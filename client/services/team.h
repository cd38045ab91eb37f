#pragma once  // To know whether the player has a team and leads it, where its members are, what it sets out for: Team
#include "net/net_object_manager.h"
#include "records/team.h"
#include "tables/teams.h"
#include "ui/widgets/shortcuts.h"

// The player's team, as the server keeps it in his properties and in TeamMembers.
//
//   if (Team::Leads() && Team::Target() > 0) ...
namespace Team {
inline int Most() { return int(FullTeam()); }

inline bool Exists() { return MainPlayer()->Get(prop::TeamID) > 0; }  // the player is in one
bool Leads();
int Target();  // the event that it sets out for; 0: none
inline int Count() { return TeamMembers::Of(MainPlayer()).Count(); }
std::string Bonus(int members);  // percent of experience that so many gain more

enum Place { Here = 1, Elsewhere, Away };  // Away: not in the game
Place PlaceOf(const TeamMembers& member);
// In words and in a colour: that of the setting "line_state1" to "line_state3".
void ShowPlace(WidgetOf<Text> text, Place place, int state);
// levels above the highest usual one are counted from 1 again, with a star
void ShowLevel(WidgetOf<Text> text, WidgetOf<Node> star, int level, const std::string& format = "{0}");
std::string Profession(int profession, int stage);
}  // namespace Team
