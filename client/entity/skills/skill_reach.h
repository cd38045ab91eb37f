#pragma once
#include "base/math.h"
#include "base/object.h"

class BaseEntity;

// How far a skill reaches, from one entity to another.
namespace SkillReach {
bool CheckSkillSphere(Ref<BaseEntity> caster, Ref<BaseEntity> target, int skill);  // whether it does
Vec3 GetSkillDestination(Ref<BaseEntity> caster, Ref<BaseEntity> target, int skill);  // lasting: from where it does
}  // namespace SkillReach
