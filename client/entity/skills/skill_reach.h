#pragma once
#include "base/math.h"
#include "base/object.h"

class BaseEntity;

// The range of skills.
namespace SkillReach {
// Returns true if the skill reaches the target.
bool CheckSkillSphere(Ref<BaseEntity> caster, Ref<BaseEntity> target, int skill);
// Lasting: returns a point from which it does.
Vec3 GetSkillDestination(Ref<BaseEntity> caster, Ref<BaseEntity> target, int skill);
}  // namespace SkillReach
