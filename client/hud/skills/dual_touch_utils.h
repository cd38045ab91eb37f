#pragma once
#include "hud/skills/skill_operations.h"

// Functions that all skill buttons use.
namespace DualTouchUtils {
Ref<SkillOperationBase> CreateSkillOperation(SkillOperationType type);  // none for other types

// The direction of the skill axes in the world, as the camera sees it. `angle` becomes its atan2(z, x). While the axes
// rest, the direction stays the same.
Vec3 GetWorldMoveDir(float& angle, Vec3 direction);

bool IsPlayerRoad();     // the player is in a wedding procession
bool IsNoClickState();   // the game moves the player and ignores touches
void SkillLockLongPress(int skill);  // tells how to unlock the skill
}  // namespace DualTouchUtils
