#pragma once
#include <string_view>

namespace sandbox {
class Player;
class SceneObject;

// Heart methods: what players gain by knowing several fighting styles, for as long as they use it.

void FindMethods(Player& player);  // those whose styles he knows are his, and what stages of the calling give

// What the methods in use give of one thing together, as "skill_update_cfg" has it, 0.05 for 5%: "Rest" shortens the
// wait for a skill, "Harm" softens blows, "Fatal" makes more of his own blows fatal. Nothing for who is no player.
double FromMethods(SceneObject& who, std::string_view gain);

}  // namespace sandbox
