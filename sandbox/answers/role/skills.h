#pragma once  // To teach a player a skill that is always there, and to know what his level of one gives: TeachSkill, FromSkill
#include "sandbox/world/moments.h"

namespace sandbox {
class Player;
class SceneObject;

// one of each fighting style
enum SkillsAlwaysThere { StillWater = 110121, Moonlight = 110221, RootOfStone = 110321, RidgeWind = 110421 };

void TeachSkill(Player& p, int skill);  // once; he has it as soon as he knows its style

// What his level of a skill gives, as its page says: 0.03 for 3 %, and what comes on top; nothing for who hasn't
// learned it. Still water is in his attack already.
struct SkillStrength {
  double share = 0, more = 0;
};
SkillStrength FromSkill(const SceneObject& who, int skill);

inline constinit Moment<Player&> StyleLearned;  // a fighting style, by its pages
}  // namespace sandbox
