/*
 * Makes the owner of a behaviour tree walk to its target, use skills on it and accompany an
 * escorted character. Each run looks at the situation anew and at most starts one walk or makes
 * one request to the behaviour buffer; a walk goes on after Act has returned. Only SmartActionFlow
 * remembers something between runs, namely whether it has already turned the owner back.
 */
#include "behaviour/trees/smart_action.h"
#include "combat/requests/behavior_buffer_manager.h"
#include "entity/registry/entity_manager.h"
#include "entity/relations/rule_utils.h"
#include "platform/nav/navigation.h"
#include "records/skills.h"
#include "scenes/scene_ground.h"
#include "tables/skills.h"

using enum BehaviorBufferType;

// Walks to the target, into the range of the current skill.
class SmartActionMoveToTarget : public SmartActionBase {
  FIELD(float, distance);  // metres to keep from the target
  bool Act(const Ref<BaseEntity>& owner, SmartArgs&) override {
    Ref<BaseEntity> target = owner->Target();
    if (!target || !owner->CanInputMove() || target->IsDead()) return false;
    // Without a valid current skill, 2 metres count as the reach.
    const float reach = owner->SkillVaild() ? owner->CurrentSkill().skillMain->ShapeX : 2;
    const Vec3 from = owner->Position(), way = target->Position() - from;
    const float length = glm::length(way);
    // Within reach the action fails, so its parent can tell this from a walk that has begun. Two
    // entities on the same spot leave here too, before the division by their distance.
    if (length <= reach) return false;
    // The goal lies on the straight line to the target, `distance` short of it. From 10 metres
    // away with a distance of 2 the factor is 0.8, which makes a walk of 8 metres.
    owner->StartAutoMove(from + way * ((length - distance) / length));
    return true;
  }
};
REGISTER(SmartActionMoveToTarget);

// Uses a certain skill, or the first one on the bar that is ready, or else the normal attack.
class SmartActionUseSkill : public SmartActionBase {
  NAMES(std::string, only_id, "skill");

  // The style that players try when they make a role has four skills of its own.
  static int CreateRoleDeal(const Ref<BaseEntity>& owner, int skill) {
    constexpr int shownAtCreation = 2000;
    // Asks for the main player's faction, not the owner's. With this faction the skill found on
    // the bar only shows that one may be used, and the first of the four that isn't cooling down
    // replaces it. If all four are cooling down, the 0 leads to the normal attack.
    if (MainPlayer()->Get(prop::Faction) != shownAtCreation) return skill;
    for (int shown : {6608, 6308, 6808, 6508})
      if (!owner->SkillIsCoolDown(shown)) return shown;
    return 0;
  }
  // Leaves out the two shapes for which UseSkill makes no request, so the search on the bar
  // doesn't stop at a skill that would do nothing.
  static bool CanAim(int skill) {
    constexpr int held = 5;  // active while the button is held, such as blocking
    const Row<SkillMainCfg> row = FindSkill(skill);
    return row && row->SkillUseType != held && SPHERE_SHAPE(row->Shape) != SPHERE_SHAPE::SPHERE_SHAPE_FAN &&
        SPHERE_SHAPE(row->Shape) != SPHERE_SHAPE::SPHERE_SHAPE_NONE;
  }
  int SelectSkillID(const Ref<BaseEntity>& owner) const {
    // A fixed skill isn't checked with CanAim. While it cools down the result is 0, so the normal
    // attack follows and not another skill from the bar.
    if (const int only = ParseInt(only_id); !only_id.empty()) return owner->SkillIsCoolDown(only) ? 0 : only;
    const std::vector<int32_t> bar = SkillBar::ToChooseFrom(owner->netObject);
    for (size_t i = 0; i < bar.size(); ++i) {
      // These are the fifth and sixth entries, as i counts from 0. The 0 fails the test on the
      // next line.
      const int skill = i == 4 || i == 5 ? 0 : bar[i];  // skills beside the bar are left to the player
      if (skill > 0 && CanAim(skill) && !owner->SkillIsCoolDown(skill) && RuleUtils::CheckSkillExpand(skill, owner))
        return CreateRoleDeal(owner, skill);
    }
    return 0;
  }

  static bool UseSkill(const Ref<BaseEntity>& owner, int skill) {
    Ref<BaseEntity> target = owner->Target();
    const Row<SkillMainCfg> row = FindSkill(skill);
    if (!target || !row) return false;
    // The height is removed, so a target on a slope doesn't tilt the owner. The angle is in
    // radians, 0 along x and a quarter turn along z.
    const Vec3 aim = target->Position(), way = (aim - owner->Position()) * Vec3(1, 0, 1);
    const double angle = std::atan2(way.z, way.x);
    switch (SPHERE_SHAPE(row->Shape)) {
      case SPHERE_SHAPE::SPHERE_SHAPE_BALL:
      case SPHERE_SHAPE::SPHERE_SHAPE_CYLINDER:
        // The owner is turned first, and then the request carries both the direction and the exact
        // place of the target.
        owner->SetOrient(way, true);
        return BehaviorBufferManager::UseBehaviorBuffer(
            BehaviorBufferTypeSkillPosition, {skill, angle, MivoPoint{.x = aim.x, .y = aim.y, .z = aim.z}});
      // A box starts at the owner, so the direction is enough and no place is sent.
      case SPHERE_SHAPE::SPHERE_SHAPE_BOX:
        owner->SetOrient(way, true);
        return BehaviorBufferManager::UseBehaviorBuffer(BehaviorBufferTypeSkillAngle, {skill, angle});
      case SPHERE_SHAPE::SPHERE_SHAPE_SINGLE:
        return BehaviorBufferManager::UseBehaviorBuffer(BehaviorBufferTypeSkillClick, {skill});
      case SPHERE_SHAPE::SPHERE_SHAPE_FAN:
      case SPHERE_SHAPE::SPHERE_SHAPE_NONE: return false;
    }
    return true;
  }

  bool Act(const Ref<BaseEntity>& owner, SmartArgs&) override {
    const int skill = SelectSkillID(owner);
    // The answer of the behaviour buffer, or a skill that can't be used, decides the result. A
    // failed skill isn't followed by a normal attack in the same run.
    return skill > 0 ? UseSkill(owner, skill) : BehaviorBufferManager::UseBehaviorBuffer(BehaviorBufferTypeNormalSkill);
  }
};
REGISTER(SmartActionUseSkill);

// Finds the height for a place of which only x and z are known, with a ray straight down from a
// height of 100. Ground above that isn't hit.
static std::optional<Vec3> GroundAt(const BaseEntity& owner, float x, float z) {
  return SceneGround::SamplePositionByRay(owner.Position(), Ray{{x, 100, z}, {0, -1, 0}});
}

// Stays near the escorted character, a little ahead of it.
class SmartActionFlow : public SmartActionBase {
  NAMES(std::string, property, "property");  // holds the character's ID
  FIELD(float, distance);
  bool walksBack_ = false;  // true: is walking back, because the character is too far behind

  bool OnLoad(bool) override {
    // A missing or negative setting becomes 5 metres, because the limits below are derived from
    // it.
    if (distance <= 0) distance = 5;
    return true;
  }
  static bool CanCalculatePath(Vec3 from, Vec3 to) {
    // Only the status is used, so one path object serves all calls. It is shared, so two threads
    // must not search at once.
    static NavPath path;
    return Navigation::FindPath(from, to, path) && path.status == NavPath::Status::Complete;
  }
  Vec3 GetMovePoint(const BaseEntity& target, const BaseEntity& owner) const {
    constexpr float besides = 0.2617994f;  // 15 degrees
    const float angle = target.Orient() - besides;
    const Vec3 at = target.Position(), from = owner.Position();
    // With a distance of 5 this point is 7.5 metres from the character, a little to the side of
    // its heading. It is used only if a complete path leads there.
    if (const Vec3 point = at + Vec3(std::cos(angle), 0, std::sin(angle)) * (distance * 1.5f);
        CanCalculatePath(from, point))
      return point;
    // The second try is 3 metres further from the world's origin on both axes: x = -20 gives -23.
    // If this fails too, the character's own place is returned without a check.
    if (const Vec3 point = at + Vec3(at.x < 0 ? -3 : 3, 0, at.z < 0 ? -3 : 3); CanCalculatePath(from, point))
      return point;
    return at;
  }
  static bool WalkToLastPlace(BaseEntity& owner) {
    const float x = owner.netObject->Get(prop::EscortX), z = owner.netObject->Get(prop::EscortZ);
    // Only both coordinates near 0 mean that no place is known; x = 0 with z = 30 is still a goal.
    if (std::abs(x) <= 0.1f && std::abs(z) <= 0.1f) return false;
    const auto ground = GroundAt(owner, x, z);
    if (ground) owner.StartAutoMove(*ground);
    return bool(ground);
  }

  bool Act(const Ref<BaseEntity>& owner, SmartArgs&) override {
    const int64_t id = property.empty() ? 0 : owner->netObject->GetPropLong(property);
    if (id == 0) return false;
    Ref<BaseEntity> target = EntityManager::GetEntity(id);
    const float away = target ? RuleUtils::GetEntityDistance(owner, target) : 0;
    if (owner->IsMoving() || owner->IsAutoMoving()) {
      // A walk under way is redirected once, when the character is at least distance + 5 away,
      // which is 10 metres for a distance of 5. The flag is set only if the tests before it hold,
      // and it prevents a new path search at each run.
      if (target && away >= distance + 5 && !std::exchange(walksBack_, true))
        owner->StartAutoMove(GetMovePoint(*target, *owner));
      return false;
    }
    // The owner stands still here, so its next walk may be redirected again.
    walksBack_ = false;
    if (!target) return WalkToLastPlace(*owner);
    // wait if a little ahead; from further away both would wait for each other without end
    const bool isAhead = glm::dot(owner->Position() - target->Position(), target->Forward()) > 0 && away < distance + 5;
    // With a distance of 5, an owner 7 metres ahead waits, one 7 metres behind walks, and one 12
    // metres ahead walks too.
    if (!isAhead && away > distance) owner->StartAutoMove(GetMovePoint(*target, *owner));
    return true;
  }
};
REGISTER(SmartActionFlow);
