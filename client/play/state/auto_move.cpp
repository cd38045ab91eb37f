// Automatic walks of the player, also to other scenes.
#include <limits>

#include "entity/movement/wire_point.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "entity/relations/rule_utils.h"
#include "net/net_object_manager.h"
#include "play/input/input_manager.h"
#include "play/state/scene_data_manager.h"
#include "records/bosses.h"
#include "records/player_records.h"
#include "tables/event_rules.h"
#include "tables/ladder.h"
#include "tables/npcs.h"
#include "tables/scene_kind.h"

// Stores a full target: a point, the config ID of an entity, and a scene. With `immediate` the
// walk starts now through InitAutoMove. Otherwise the current walk stops and the target waits in
// autoMove_ until OnAutoMove runs in a scene that it fits.
void SceneDataManager::SetNextStageAutoMoveTarget(Vec3 position, int configID, bool immediate, int scene) {
  AutoMoveTarget& target = Instance()->autoMove_;
  if (!immediate) BreakAutoMove();
  target = {};  // forgets the previous target, which may be in this scene
  target.point = position;
  target.id = configID;
  target.scene = immediate ? GameItemUtil::GetSceneId() : scene;  // immediate walks end with their scene
  if (immediate) InitAutoMove();
}

// Replaces only the point and, for an immediate walk, the scene. An ID stored by an earlier call
// stays, and InitAutoMove still prefers it to the point.
void SceneDataManager::SetNextStageAutoMoveTarget(Vec3 position, bool immediate) {
  Instance()->autoMove_->point = position;
  if (!immediate) return;
  Instance()->autoMove_->scene = GameItemUtil::GetSceneId();
  Ref<NetObject> scene = NetObjectManager::Scene();
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  // The table holds the ladder's event as text, so the scene's number becomes text for the
  // comparison.
  const bool isLadder =
      ConfigManager::Get<LadderPublicCfgLoader>()->GetCfgValue("EventID") == std::to_string(scene->Get(prop::EventID));
  if (isLadder && player) player->RunningSmart(AutoBattle);
  // In an instance the walk doesn't start here. SetNextStageAutoMoveTargetFB is the counterpart
  // that works only there.
  if (!IsFBScene(scene)) InitAutoMove();
}

void SceneDataManager::SetNextStageAutoMoveTargetFB(Vec3 position) {
  if (!IsFBScene()) return;
  Instance()->autoMove_->point = position;
  Instance()->autoMove_->scene = GameItemUtil::GetSceneId();
  InitAutoMove();
}

// The list must hold the point, the ID, `immediate` and the scene in exactly this order, because
// the values are unpacked by position.
void SceneDataManager::SetNextStageAutoMoveTarget(QuickVarList& args) {
  const auto [at, id, immediate, scene] = ArgumentsAs<MivoPoint, int, bool, int>(args);
  SetNextStageAutoMoveTarget(WirePoint(at, 0), id, immediate, scene);
}
void SceneDataManager::SetNextStageAutoMoveTargetFB(QuickVarList& args) {
  const auto [at] = ArgumentsAs<MivoPoint>(args);
  SetNextStageAutoMoveTargetFB(WirePoint(at, 0));
}

// ---- walking

void SceneDataManager::InitAutoMove() {
  // Prefers the entity with the stored ID, because the player can select it on arrival. If it
  // isn't found, the walk goes to the stored point, and OnTargetCreated can still pick the entity
  // up when it is created.
  AutoMoveTarget& target = Instance()->autoMove_;
  if (target.id > 0) {
    // Overwrites an earlier entity even with null. OnTargetCreated relies on that, since it
    // accepts a new entity only while none is stored.
    target.entity = EntityManager::FindEntityByConfigID(target.id);
    Ref<PlayerEntity> player = EntityManager::MainPlayer();
    if (target.entity && player)
      return player->StartAutoMove(target.entity->Position(), {Instance().get(), &SceneDataManager::OnReached});
  }
  // Vec3(0) means that there is no point, so the exact origin can't be a goal.
  if (target.point != Vec3(0)) StartAutoMove();
}
// After an interrupted walk the target stays, so that InitAutoMove can resume it. After an arrival
// the entity has to be selected before Reset, which forgets it.
void SceneDataManager::OnReached(Ref<BaseEntity> self, bool arrived) {
  if (!arrived) return;
  if (autoMove_->entity) self->RequestSelectTarget(autoMove_->entity->ID(), false);
  Reset();
}

void SceneDataManager::StartAutoMove() {
  // Takes the point out, so that a second call doesn't walk there again. This happens even if
  // there is no player yet. The ID and the scene stay for OnTargetCreated.
  const Vec3 point = std::exchange(Instance()->autoMove_->point, Vec3(0));
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (!player) return;
  InputManager::IsMoveByClickScreen = false;
  player->StartAutoMove(point, {Instance().get(), [](Ref<BaseEntity>, bool arrived) {
    if (arrived) Reset();
  }});
}

// Stops only the movement. The target stays in autoMove_, so a caller that wants to drop it must
// clear it as well.
void SceneDataManager::BreakAutoMove() {
  if (Ref<PlayerEntity> player = EntityManager::MainPlayer()) player->StopAutoMove();
}

// Ends a walk to an entity as soon as the player is close enough, without waiting for the exact
// position. Walks to a mere point have no entity and end in the callback of StartAutoMove.
void SceneDataManager::UpdateAutoMove() {
  constexpr float Margin = 2;
  const Ref<BaseEntity> entity = Instance()->autoMove_->entity;
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (!player || !entity) return;
  if (player->IsAutoMoving()) {
    const auto radiusOf = [](const Ref<BaseEntity>& who) { return who->netObject->Get(prop::CollideRadius); };
    // The distance is measured between the centers, so both radii are added. With radii of 0.5 and
    // 1.5 the limit is 0.5 + 1.5 + 2 = 4: at 4.1 the player walks on, at 4 the walk stops.
    if (glm::distance(entity->Position(), player->Position()) > radiusOf(player) + radiusOf(entity) + Margin) return;
    player->StopAutoMove();
    player->RequestSelectTarget(entity->ID(), false);
  }
  // Also reached when the player no longer walks but an entity is still stored, so that a finished
  // target doesn't linger.
  Reset();
}

// Ends a walk for good: forgets the whole target and lets the player fight automatically. Code
// that only cancels a walk shouldn't call this, because it would start the fighting.
void SceneDataManager::Reset() {
  *Instance()->autoMove_ = {};
  if (Ref<PlayerEntity> player = EntityManager::MainPlayer()) player->RunningSmart(AutoBattle);
}

// ---- events during the walk

// Drops a target in another scene, because the player wasn't let in there.
void SceneDataManager::OnAutoMove() {
  const int scene = autoMove_->scene;  // the ID of the map or of one copy
  // A scene of 0 fits everywhere, so such a target survives the change of scene.
  if (scene != 0 && scene != GameItemUtil::GetSceneId() && scene != GameItemUtil::GetMainSceneId()) *autoMove_ = {};
  // In an instance the target is kept, but no walk starts from here.
  if (!IsFBScene()) InitAutoMove();
}

// Returns the player who owns the boss. If that player isn't here, remembers the name.
Ref<BaseEntity> SceneDataManager::OwnerOf(const Ref<BaseEntity>& boss) {
  NetObject& object = *boss->netObject;
  // Needs both an owner and at least one damage record, because the name below comes from the
  // first record.
  if (object.Get(prop::OwnerPlayerRGuid) < 1 || BossDamage::Of(object).Count() < 1) return nullptr;
  const std::string name = BossDamage::Of(object)[0].name;
  Ref<BaseEntity> owner = EntityManager::FindEntity<BaseEntity>(
      [&](BaseEntity& entity) { return entity.netObject->Get(prop::Name) == name; });
  // With this name set, OnTargetCreated stops looking for the boss and waits for the player
  // instead.
  if (!owner) autoMove_->ownerName = name;
  return owner;
}

// Works in two stages. First it waits for the entity with the stored ID, then, if that is a boss
// whose owner isn't here yet, for a player with the remembered name. Every other entity is
// ignored.
void SceneDataManager::OnTargetCreated(GameEventTypes, Args& args) {
  auto [entity] = ArgumentsAs<Ref<BaseEntity>>(args);
  if (!entity) return;
  if (autoMove_->id > 0 && autoMove_->ownerName.empty()) {
    // Only the first entity with this ID counts. Later ones with the same ID don't change the
    // goal.
    if (autoMove_->entity || entity->ConfigID() != autoMove_->id) return;
    autoMove_->entity = entity;
    entity = OwnerOf(entity);
    if (!entity) return;  // walks on to the point; UpdateAutoMove stops next to the boss
  } else if (autoMove_->ownerName.empty() || !entity->IsPlayer() ||
      entity->netObject->Get(prop::Name) != autoMove_->ownerName) {
    return;
  }
  // The owner replaces the boss as the goal. This walk has no callback, so UpdateAutoMove has to
  // end it, and it needs the entity stored here for that.
  autoMove_->entity = entity;
  if (Ref<PlayerEntity> player = EntityManager::MainPlayer()) player->StartAutoMove(entity->Position());
}

// Without a selected target, the player walks to the current target position. The called method
// does nothing outside instances.
void SceneDataManager::OnStartSmart(GameEventTypes, Args&) {
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (player && !player->Target() && !IsCreateRole()) SetNextStageAutoMoveTargetFB(player->CurrentTargetPosition());
}

// ---- buttons for automatic fighting in instances

bool SceneDataManager::CanAutoBattle() {
  constexpr int FightsAlone = 2014001;
  return NetObjectManager::Scene()->Get(prop::EventID) != FightsAlone;
}

// An NPC that is found becomes the target by its ID, so that the player also selects it on
// arrival. Otherwise only the position is used.
void SceneDataManager::WalkTo(Vec3 position, int npc) {
  if (FindNpc(npc)) SetNextStageAutoMoveTarget(position, npc, true);
  else SetNextStageAutoMoveTarget(position, true);
}

void SceneDataManager::CloneAutoBattle() {
  if (!CanAutoBattle() || !CloneRule()) return;
  int npc = 0;
  // `npc` is filled in by the call and stays 0 if no NPC belongs to the position.
  const Vec3 position = RuleUtils::GetRandomClonePos(*CloneRule(), npc);
  WalkTo(position, npc);
}

void SceneDataManager::CloneFourCityWarAutoBattle() {
  if (!CanAutoBattle() || !CloneRule()) return;
  int npc = 0;
  const Vec3 position = GetNearestTower(*CloneRule(), npc);
  WalkTo(position, npc);
}

// Searches the NPCs that the rule creates, not the entities in the scene. Returns Vec3(0) and sets
// `npc_id` to 0 if there is no player or no usable tower.
Vec3 SceneDataManager::GetNearestTower(const RuleCfg& rule, int& npc_id) {
  npc_id = 0;
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  Ref<RuleCfg> nearest;
  float least = std::numeric_limits<float>::max();
  for (auto& create : rule.RecursiveFindChildByExecute("exe_create_npc")) {
    if (!player || !RuleUtils::IsTower(*create)) continue;
    const Vec3 way = RuleUtils::PlaceOf(*create) - player->Position();
    // Height is ignored: a way of (3, 50, 4) counts as 5. Of two towers at the same distance the
    // first one stays.
    if (const float distance = std::hypot(way.x, way.z); distance < least) {
      least = distance;
      nearest = create;
    }
  }
  if (!nearest || nearest->RecursiveFindChildByExecute("object_define_configid").empty()) return Vec3(0);
  npc_id = RuleUtils::ConfigOf(*nearest);
  return RuleUtils::PlaceOf(*nearest);
}
