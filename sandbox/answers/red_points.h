#pragma once  // To light a red point for a player, or put it out: Light(p, 16, true); as long as he can pay for something: LightFor
#include <string>
#include <vector>

namespace sandbox {
class Player;

// One of "red_point_cfg". `parts`, as "3,7", are those of a list that it is about.
void Light(Player& p, int point, bool lit, const std::string& parts = "");

// Lit as long as there is something that he can pay for now, such as skills: `affordable` names their parts of the
// list.
// That is looked up after whatever he asked for, and when something has come to him. `function`, a number of
// "button_control_cfg", has to be open to him; 0: always. Several may look after one point.
//
//   LightFor({202, 203}, 0, SkillsToRaise);
using Parts = std::vector<int>;
void LightFor(std::initializer_list<int> points, int function, Parts (*affordable)(Player&));
inline void LightFor(int point, int function, Parts (*affordable)(Player&)) { LightFor({point}, function, affordable); }
void LookForMore(Player& p);  // once all that happens now has happened

}  // namespace sandbox
