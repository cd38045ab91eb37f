/*
 * Keeps the ids of bosses and enemy players in order of appearance and opens the target frame for
 * one in reach. Entity events fill and empty the list, and EnumerateEntityId walks it with a
 * callback such as OnEnumerateEntityId. selectedId_ remembers whom the frame was last opened for,
 * so that the loss of other candidates leaves it open.
 */
#include "entity/npcs/npc_entity.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "entity/relations/rule_utils.h"
#include "ui/openings/world.h"
#include "hud/target/target_select_manager.h"

REGISTER(TargetSelectManager);

static constexpr const char* Frame = "TargetInfoPanel";

void TargetSelectManager::InitManager() {
  GameEventManager::RegisterEvent(GameEventTypes::EntityCreated, {this, &TargetSelectManager::OnEntityCreated});
  GameEventManager::RegisterEvent(GameEventTypes::EntityDestroy, {this, &TargetSelectManager::OnEntityDestroy});
  GameEventManager::RegisterEvent(GameEventTypes::ExitScene, {this, &TargetSelectManager::OnExitScene});
}

void TargetSelectManager::OnEntityCreated(GameEventTypes, QuickVarList& args) {
  Ref<BaseEntity> entity = args.GetObject<BaseEntity>(0), self = EntityManager::MainPlayer();
  if (!entity || !entity->netObject) return;
  // Without a main player nobody counts as an enemy, but bosses are still listed.
  const bool isEnemy = entity->IsPlayer() && self && entity != self &&
      !EntityManager::CheckClientEntity(entity->ID()) && RuleUtils::IsEnemy(self, entity);
  const bool isBoss = entity.As<NpcEntity>() && entity->netObject->GetPropInt("BossType") != 0;
  if (isEnemy || isBoss) activeEntitys_.push_back(entity->ID());
}

void TargetSelectManager::OnEntityDestroy(GameEventTypes, QuickVarList& args) {
  Ref<BaseEntity> entity = args.GetObject<BaseEntity>(0);
  auto found = entity ? std::ranges::find(activeEntitys_, entity->ID()) : activeEntitys_.end();
  if (found == activeEntitys_.end()) return;
  activeEntitys_.erase(found);
  if (entity->ID() == selectedId_) ClosePanel(Frame);
}

void TargetSelectManager::EnumerateEntityId(const TargetSelectCallback& callback, int count) {
  const std::vector<int64_t> candidates = activeEntitys_;  // a copy, because the callback may change the list
  // The count is tested before each call: 2 allows two calls, 0 or less none.
  for (int64_t id : candidates)
    if (count-- <= 0 || !callback(id)) return;
}

bool TargetSelectManager::OnEnumerateEntityId(int64_t id) {
  Ref<BaseEntity> entity = EntityManager::GetEntity(id);
  if (!entity) return true;
  const bool isNear = ValidateDistance(entity);
  if (!isNear && id == selectedId_) {
    ClosePanel(Frame);
    return true;
  }
  // An open frame ends the walk, so another candidate doesn't replace the target shown.
  if (GetPanel(Frame)) return false;
  if (!isNear) return true;
  selectedId_ = id;
  OpenPanel(SeeTarget{.entity = entity}, UILAYER::LOW);
  return false;
}

bool TargetSelectManager::ValidateDistance(const Ref<BaseEntity>& entity) const {
  Ref<BaseEntity> self = EntityManager::MainPlayer();
  if (!self || !entity) return false;
  // Players pass at any distance, so their range is unused. A boss with a ChaseRange of 15 is in
  // reach at exactly 15; with 0 it never is.
  const float range = entity->IsPlayer() ? 0 : entity->netObject->GetPropFloat("ChaseRange");
  return entity->IsPlayer() || (range > 0 && glm::distance(self->Position(), entity->Position()) <= range);
}
