/*
 * Keeps the world's entities in two containers: a map for look-ups by ID and a list in order of
 * appearance for loops and searches. Adding, removing and leaving the scene must change both.
 * Entities that only the client has live in a third container, which look-ups by ID and the work
 * of each frame don't touch. Messages from the server are passed to the entity they name and
 * dropped if it isn't there. Once a second, distance from the main player decides who is visible.
 */
#include "entity/registry/entity_manager.h"

#include <limits>

#include "effects/quality/graphics_quality_manager.h"
#include "entity/companions/mount_entity.h"
#include "entity/companions/pet_entity.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_default_prop_manager.h"
#include "entity/relations/rule_utils.h"
#include "net/hearing.h"
#include "net/network_manager.h"

REGISTER(EntityManager);

void EntityManager::InitManager() {
  GameEventManager::RegisterEvent(GameEventTypes::ExitScene, {this, &EntityManager::OnExitScene});
  Listen<SomebodyMoves>({this, &EntityManager::OnMoves});
  Listen<SomebodyIsPut>({this, [](const SomebodyIsPut& put) {
    if (Ref<BaseEntity> entity = GetEntity(put.who)) entity->DeserializeRelocate(put);
  }});
  Listen<SomebodyTurns>({this, [](const SomebodyTurns& turn) {
    if (Ref<BaseEntity> entity = GetEntity(turn.who)) entity->DeserializeRotate(turn);
  }});
  Listen<ActionBegins>({this, [](const ActionBegins& action) {
    if (Ref<BaseEntity> entity = GetEntity(action.who)) entity->PlaySkillAction(action.skill, action.action);
  }});
  Listen<ActionEnds>({this, [](const ActionEnds& action) {
    if (Ref<BaseEntity> entity = GetEntity(action.who)) entity->StopSkillAction();
  }});
  GraphicsQualityManager::Changed().Add({this, &EntityManager::OnQualityChanged});
  // Sets the range and shadows for the current quality, since the event reports only later
  // changes.
  OnQualityChanged();
}
void EntityManager::OnQualityChanged() {
  VISUAL_RANGE(GraphicsQualityManager::VisualRange());
  RefreshShadowSettings();
}

// ---- shadows

bool EntityManager::CanSetRealShadow() {
  // With 34 entities casting real shadows one more is allowed, with 35 none.
  constexpr int most = 35;
  const auto casts = [](auto& entry) {
    return entry.second && entry.second->Ready() && entry.second->ShadowMode() == EntityShadowMode::High;
  };
  return std::ranges::count_if(Entities(), casts) < most;
}
// Hidden entities are left out here and keep their old settings.
void EntityManager::RefreshShadowSettings() {
  for (auto& [id, entity] : Entities())
    if (entity && entity->Ready() && entity->IsVisible()) entity->RefreshShadowSettings();
}
void EntityManager::SetEntityShadowSettingsToLow() {
  for (auto& [id, entity] : Entities())
    if (entity) entity->ShadowMode(EntityShadowMode::Low);
}

// ---- adding and removing entities

Ref<BaseEntity> EntityManager::CreateEntityFromNetObject(Ref<NetObject> object) {
  const ClassInfo* kind = EntityDefaultPropManager::GetEntityTypeByConfigID(object->ConfigID());
  // IDs such as those of items and skills are known but have no entity class, so none is created.
  if (!kind) return nullptr;
  Ref<BaseEntity> entity = Scene::Add("entity")->AddByName(kind->name).As<BaseEntity>();
  entity->InitEntity(object);
  return entity;
}

void EntityManager::AddEntity(Ref<BaseEntity> entity) {
  Ref<EntityManager> self = Instance();
  const int64_t id = entity->ID();
  // `before` keeps the old entity referenced until its removal is done. It leaves the list first,
  // so loops no longer meet it, while GetEntity still returns it until the new one takes its
  // place. The new one goes to the end of the list.
  if (const Ref<BaseEntity> before = GetEntity(id)) {
    std::erase_if(self->entityMap_, [&](auto& entry) { return entry.first == id; });
    before->RemoveNow();  // code that follows entities by ID must hear of the removal before the new one is added
  }
  self->byId_[id] = entity;
  self->entityMap_.emplace_back(id, entity);
}
void EntityManager::RemoveEntity(int64_t id) {
  Ref<EntityManager> self = Instance();
  // The entry is taken out of both containers before the entity is removed, so code that runs
  // during the removal can't find it any more. An unknown ID does nothing.
  auto found = self->byId_.extract(id);
  if (!found) return;
  std::erase_if(self->entityMap_, [&](auto& entry) { return entry.first == id; });
  // The reference is empty if the entity's node was destroyed before.
  if (found.mapped()) found.mapped()->Remove();
}

Ref<BaseEntity> EntityManager::CreateClientEntityFromNetObject(Ref<NetObject> object) {
  return Instance()->clientEntityMap_[object->ID()] = CreateEntityFromNetObject(object);
}
Ref<BaseEntity> EntityManager::GetClientEntity(int64_t id) {
  auto& entities = Instance()->clientEntityMap_;
  auto found = entities.find(id);
  return found == entities.end() ? nullptr : found->second;
}

void EntityManager::OnExitScene(GameEventTypes, QuickVarList&) {
  byId_.clear();
  clientEntityMap_.clear();
  // exchange empties the list before the loop starts. Code called by RemoveNow thus finds no
  // entities and can't change the list that is being walked.
  for (auto& [id, entity] : std::exchange(entityMap_, {}))
    if (entity) entity->RemoveNow();
}

// ---- movement messages of the server

void EntityManager::OnMoves(const SomebodyMoves& moves) {
  Ref<BaseEntity> entity = GetEntity(moves.who);
  // While an action moves the entity, the server's movement is dropped, not kept for later.
  if (!entity || entity->ActionMoveArgs().hasActionMove) return;
  PooledList movement;
  movement->AddList(moves.movement);
  entity->DeserializeMovement(movement);
}

// ---- every frame

void EntityManager::OnUpdate() {
  Ref<PlayerEntity> player;
  // The timer starts at 0, so the first frame that takes time already checks; after that about a
  // second passes between checks. `player` is set only in those frames and thereby also tells
  // whether to check.
  if ((checkVisiblityTimer_ -= FrameClock::FrameTime()) < 0) {
    checkVisiblityTimer_ = 1;
    player = MainPlayer();
  }
  // This runs every frame and before the loop below, which dereferences each entity and relies on
  // the empty ones being gone.
  std::erase_if(entityMap_, [&](auto& entry) {  // an entity whose node was destroyed
    if (entry.second) return false;
    LogWarning(Format("{0}: {1} AvatarRoot.IsNull", {FrameClock::Frame(), entry.first}));
    byId_.erase(entry.first);
    return true;
  });
  if (player)
    for (auto& [id, entity] : entityMap_) ShowAndHide(*entity, player->Position());
}

// Hides entities that are too far away. On weak devices, companions of other players are always hidden.
void EntityManager::ShowAndHide(BaseEntity& entity, Vec3 mainPlayer) {
  const bool isLow = GraphicsQualityManager::Quality() == GraphicsQuality::Low;
  // An entity exactly at the range is still visible. The main player is at distance 0 from itself
  // and so isn't hidden by distance.
  const bool hides =
      glm::distance(entity.Position(), mainPlayer) > float(visualRange_) || (isLow && isOhterBeauty(entity));
  auto* player = dynamic_cast<PlayerEntity*>(&entity);
  // The pet of another player is handled here only if its owner stays visible; it then follows the
  // quality and not its own distance.
  if (Ref<PetEntity> pet = !hides && player && !entity.IsMainPlayer() ? player->GetPetEntity() : nullptr) {
    if (isLow) {
      pet->HideByDistance();
    } else {
      pet->ShowByDistance();
    }
  }
  if (hides) {
    entity.HideByDistance();
  } else {
    entity.ShowByDistance();
  }
}

// ---- look-ups

Ref<BaseEntity> EntityManager::GetEntity(int64_t id) {
  auto& entities = Instance()->byId_;
  auto found = entities.find(id);
  return found == entities.end() ? nullptr : found->second;
}
Ref<PlayerEntity> EntityManager::MainPlayer() { return GetEntity<PlayerEntity>(NetObjectManager::MainPlayerID()); }
bool EntityManager::IsMainPlayer(const BaseEntity& entity) {
  // An ID of 0 is ruled out, or an entity without an ID would match a main player's ID of 0.
  // Client entities are ruled out too, as a copy in a panel may carry the player's ID.
  return entity.ID() != 0 && entity.ID() == NetObjectManager::MainPlayerID() && !CheckClientEntity(entity.ID());
}
bool EntityManager::IsMainPlayer(const Ref<Node>& node) {
  Ref<PlayerEntity> player = MainPlayer();
  return player && node.get() == player->node;
}

Ref<BaseEntity> EntityManager::FindMixDisEntityByConfigID(int configId) {
  Ref<PlayerEntity> player = MainPlayer();
  Ref<BaseEntity> nearest;
  float best = std::numeric_limits<float>::max();
  if (player)
    for (auto& [id, entity] : Entities()) {
      const float distance =
          entity->ConfigID() == configId ? glm::distance(entity->Position(), player->Position()) : best;
      if (distance < best) {
        nearest = entity;
        best = distance;
      }
    }
  return nearest;
}
Ref<BaseEntity> EntityManager::GetEntityByName(std::string_view name) {
  // Otherwise an empty name would find the first entity without a name.
  if (name.empty()) return nullptr;
  return FindEntity<BaseEntity>([&](BaseEntity& entity) { return entity.netObject->Get(prop::Name) == name; });
}
bool EntityManager::isOhterBeauty(const BaseEntity& entity) {
  Ref<NetObject> player = ::MainPlayer();
  // The owner is compared by name, not by ID. Without a main player the answer is false.
  return entity.Script() == "Pet" && player && entity.netObject->Get(prop::Master) != player->Get(prop::Name);
}

// Casts a ray through the point and takes the entity nearest along it among those whose middle
// lies less than 2 metres from the ray. No colliders are used, so walls and the size of a model
// don't count.
Ref<BaseEntity> EntityManager::PickEntity(Vec2 point, std::string_view kind) {
  constexpr float radius = 2;
  Ref<Camera> camera = Camera::Main();
  if (!camera) return LogWarning("相机未准备完毕"), nullptr;
  const Ray ray = camera->ScreenRay(point);
  Ref<PlayerEntity> player = MainPlayer();
  const Ref<BaseEntity> mount = player ? player->GetMountEntity() : nullptr,
                        pet = player ? player->GetPetEntity() : nullptr;
  const ClassInfo* wanted = kind.empty() ? nullptr : FindClass(kind);

  Ref<BaseEntity> best;
  float nearest = std::numeric_limits<float>::max();
  for (auto& [id, entity] : Entities()) {
    if (!entity || !entity->IsVisible() || entity == player || entity == mount || entity == pet) continue;
    // The class must match exactly; an entity of a derived class is skipped.
    if (wanted && typeid(*entity.get()) != *wanted->type) continue;
    const Vec3 middle = entity->Position() + Vec3(0, 1, 0);
    // The length along the ray to the point closest to the entity's middle; negative means behind
    // the camera.
    const float along = glm::dot(middle - ray.origin, ray.direction);
    // For example, an entity 10 metres along and 1.5 beside the ray beats one that is 12 metres
    // along and right on it. One that is 2 metres beside the ray is skipped.
    if (along < 0 || along >= nearest || glm::distance(middle, ray.At(along)) >= radius) continue;
    best = entity;
    nearest = along;
  }
  return best;
}
