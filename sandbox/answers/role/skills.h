#pragma once  // To teach a player a passive skill: TeachSkill
// To know what a skill gives at the player's level: FromSkill
#include "sandbox/world/moments.h"

namespace sandbox {
class Player;
class SceneObject;

// Passive skills, one for each fighting style.
enum SkillsAlwaysThere { StillWater = 110121, Moonlight = 110221, RootOfStone = 110321, RidgeWind = 110421 };

void TeachSkill(Player& p, int skill);  // only once; it works as soon as the player knows its style

// What a skill gives at the player's level, as its page says: `share` 0.03 is 3%, and `more` is added. Both are 0 if
// the player hasn't learned it. StillWater is part of the attack already.
struct SkillStrength {
  double share = 0, more = 0;
};
SkillStrength FromSkill(const SceneObject& who, int skill);

inline constinit Moment<Player&> StyleLearned;  // all pages of a fighting style were used
}  // namespace sandbox
