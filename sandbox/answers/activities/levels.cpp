#include "sandbox/answers/activities/activities.h"

namespace sandbox {

// Rewards for levels, and conditions that others count.
ANSWERS {
  static constexpr int forLevels = 57, forConditions = 7;
  AddActivities({.type = forConditions, .target = "b", .place = 1, .rewards = "c"});
  AddActivities({.type = forLevels, .target = "c", .rewards = "b", .begin = [](ActivityPart& part) { part.Step(part.player.Int("Level")); }});
  When(LevelReached, [](Player& p, int level) { for (ActivityPart& part : PartsOf(p, forLevels)) part.Step(level); });
}

}  // namespace sandbox
