#pragma once  // To light a red point for a player, or put it out: Light(p, 16, true)
// To light a red point while the player can pay for something: LightFor
#include <string>
#include <vector>

namespace sandbox {
class Player;

// `point` is an ID of "red_point_cfg". `parts` names the entries of a list to mark, such as "3,7".
void Light(Player& p, int point, bool lit, const std::string& parts = "");

// Lights `points` while the player can pay for something, such as a skill. `affordable` returns the entries of the list
// that can be bought. It is called after each request of the player, and when the player gets an item. `function` is an
// ID of "button_control_cfg" that must be open to the player; 0: always. A point may have several offers.
//
//   LightFor({202, 203}, 0, SkillsToRaise);
using Parts = std::vector<int>;
void LightFor(std::initializer_list<int> points, int function, Parts (*affordable)(Player&));
inline void LightFor(int point, int function, Parts (*affordable)(Player&)) { LightFor({point}, function, affordable); }
void LookForMore(Player& p);  // updates all these points once the current request is done

}  // namespace sandbox
