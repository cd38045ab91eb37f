#pragma once
#include "hud/skills/skill_operations.h"

// What skill buttons share.
namespace DualTouchUtils {
Ref<SkillOperationBase> CreateSkillOperation(SkillOperationType type);  // none for others

// Where the skill axes point in the world, as the camera sees it, and the angle of that: atan2(z, x). While they
// rest the direction stays as it was.
Vec3 GetWorldMoveDir(float& angle, Vec3 direction);

bool IsPlayerRoad();     // in a wedding procession
bool IsNoClickState();   // the game leads the player and wants no touches
void SkillLockLongPress(const std::string& button);  // shows what opens a locked one
}  // namespace DualTouchUtils
