/*
 * Compares the distance between caster and target with the shape in the skill's row, either to
 * test the range or to find a point within it. For an unknown skill the test fails, and the
 * destination is the target's own position.
 */
#include "entity/skills/skill_reach.h"

#include "entity/base/base_entity.h"
#include "tables/skills.h"

namespace SkillReach {
static float RadiusOf(const Ref<BaseEntity>& entity) { return entity->netObject->Get(prop::CollideRadius); }

bool CheckSkillSphere(Ref<BaseEntity> caster, Ref<BaseEntity> target, int skill) {
  auto row = FindSkill(skill);
  if (!row) return false;
  const float radius = RadiusOf(caster);
  const Vec3 way = caster->Position() - target->Position();
  switch (SPHERE_SHAPE(row->Shape)) {
    case SPHERE_SHAPE::SPHERE_SHAPE_BALL:
    case SPHERE_SHAPE::SPHERE_SHAPE_FAN:
    case SPHERE_SHAPE::SPHERE_SHAPE_SINGLE: return glm::length(way) <= radius + row->ShapeX;
    case SPHERE_SHAPE::SPHERE_SHAPE_BOX:
      // The box lies along the world's axes and ignores height, while the shapes above measure the
      // full distance, height included.
      return std::abs(way.x) <= radius + row->ShapeX && std::abs(way.z) <= radius + row->ShapeZ;
    default: return true;
  }
}

// Lasting.
Vec3 GetSkillDestination(Ref<BaseEntity> caster, Ref<BaseEntity> target, int skill) {
  const Vec3 at = target->Position();
  auto row = FindSkill(skill);
  if (!row) return at;
  const auto shape = SPHERE_SHAPE(row->Shape);
  if (shape == SPHERE_SHAPE::SPHERE_SHAPE_NONE || shape == SPHERE_SHAPE::SPHERE_SHAPE_CYLINDER ||
      shape > SPHERE_SHAPE::SPHERE_SHAPE_SINGLE)
    return at;
  // The shorter side of a box is within range on both axes, whatever the direction of the caster.
  const float reach = shape == SPHERE_SHAPE::SPHERE_SHAPE_BOX ? std::min(row->ShapeX, row->ShapeZ) : row->ShapeX;
  Vec3 way = caster->Position() - at;
  way.y = 0;
  const float distance = glm::length(way);
  // With a reach of 5 and two radii of 0.5 the point is 4 from the target, on the caster's side.
  // If both stand on the same spot there is no direction to divide by, so the target's position is
  // returned.
  return distance > 0 ? at + way / distance * (reach - RadiusOf(caster) - RadiusOf(target)) : at;
}
}  // namespace SkillReach
