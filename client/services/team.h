#pragma once  // To know the player's team, its leader and target, and where its members are: Team
#include "net/net_object_manager.h"
#include "records/team.h"
#include "tables/teams.h"
#include "ui/widgets/shortcuts.h"

// The player's team, from the player's properties and TeamMembers.
//
//   if (Team::Leads() && Team::Target() > 0) ...
namespace Team {
inline int Most() { return int(FullTeam()); }

inline bool Exists() { return MainPlayer()->Get(prop::TeamID) > 0; }  // true if the player is in a team
bool Leads();
int Target();  // the event that the team wants to enter; 0: none
inline int Count() { return TeamMembers::Of(MainPlayer()).Count(); }
std::string Bonus(int members);  // the extra experience for a team of this size, in percent

enum Place { Here = 1, Elsewhere, Away };  // Away: not in the game
Place PlaceOf(const TeamMembers& member);
// Shows the place as text. Its colour is the setting "line_state1" to "line_state3".
void ShowPlace(WidgetOf<Text> text, Place place, int state);
// Levels above the normal maximum start at 1 again, with a star.
void ShowLevel(WidgetOf<Text> text, WidgetOf<Node> star, int level, const std::string& format = "{0}");
std::string Profession(int profession, int stage);
}  // namespace Team
