/*
 * Picks an enemy to attack and marks the current target with a ring. UpdateAttackTarget judges the
 * situation and sends a request, which leaves currentTarget_ and the ring as they are;
 * SelectTarget and UnTarget change those.
 */
#include "entity/base/base_entity.h"
#include "entity/registry/entity_manager.h"
#include "entity/relations/rule_utils.h"
#include "net/network_manager.h"
#include "records/moving.h"

// Selecting targets. The client asks the server, and then follows the property "Target".

static bool IsCompanion(const Ref<BaseEntity>& entity) {
  return entity && (entity->Script() == "Pet" || entity->node->GetByName("PetEntity"));
}

// False means that this isn't the main player or that the target is a companion. An id without an
// entity clears the target and still returns true.
bool BaseEntity::SelectTarget(int64_t id) {
  if (!IsMainPlayer()) return false;
  Ref<BaseEntity> target = EntityManager::GetEntity(id);
  if (IsCompanion(target)) return false;
  SelectTarget(target);
  return true;
}

void BaseEntity::SelectTarget(Ref<BaseEntity> target) {
  if (target == currentTarget_) return;
  if (currentTarget_) currentTarget_->UnShowBeSelect();
  else if (!target || target->ID() != lockedTarget_) lockedTarget_ = 0;
  currentTarget_ = target;
  if (!target) return;
  target->ShowBeSelect(this);
  currentTargetPosition_ = target->Position();
}
void BaseEntity::UnTarget() {
  if (currentTarget_) currentTarget_->UnShowBeSelect();
  currentTarget_ = nullptr;
  currentTargetPosition_ = Vec3(0);
  lockedTarget_ = 0;
}

void BaseEntity::ShowBeSelect(Ref<BaseEntity> selecting) {
  constexpr int enemyRing = 3100001, friendRing = 3100002;
  selectEffectObject_ =
      EffectManager::Play(RuleUtils::IsEnemy(selecting, this) ? enemyRing : friendRing, this, Ref<Node>(node));
}

void BaseEntity::RequestSelectTarget(int64_t id, bool lock) {
  Send(AimAt{.who = id});
  // Noted before any answer, so that SelectTarget can compare the new target's ID with it.
  if (id >= 1 && lock) lockedTarget_ = id;
}

// Returns the ID of the nearest enemy if it is or may become the target, else 0. A 0 doesn't mean
// that there is no target: a locked one is kept and gives 0 too.
int64_t BaseEntity::UpdateAttackTarget(bool ignoreCurrent) {
  if (!ignoreCurrent) {
    const int64_t wanted = netObject->Get(prop::Target);
    const bool isGone = wanted > 0 && !EntityManager::GetEntity(wanted);
    const bool isLost = currentTarget_ &&
        (currentTarget_->IsDead() || currentTarget_->netObject->GetPropByte("CantBeAttack") ||
            RuleUtils::GetEntityDistance(this, currentTarget_) > selectTargetDistance);
    if (isGone || isLost) {
      // Only lets go of the target; a new one is sought by a later call.
      RequestSelectTarget(0, false);
      return 0;
    }
    constexpr int choosesNobody = 3;
    const bool isLocked = currentTarget_ && lockedTarget_ > 0;
    if (isLocked || netObject->Get(prop::LogicState) == choosesNobody) return 0;
  }
  Ref<BaseEntity> enemy = RuleUtils::GetNearestEnemy(this);
  if (!enemy) return 0;
  // Already selected, so no request is sent.
  if (enemy == currentTarget_) return enemy->ID();
  if (IsCompanion(enemy)) return 0;
  RequestSelectTarget(enemy->ID(), false);
  return enemy->ID();
}
