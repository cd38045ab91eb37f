/*
 * Turns the scene's wall record into effects with colliders. Entering a scene creates the walls
 * already listed; rows added or removed later create or destroy them until the scene ends. A wall
 * starts to block in Raise, once its effect has loaded. CheckAirWallHit uses `effects_` to get
 * from the node it hits to the wall's row.
 */
#include "scenes/air_wall_manager.h"

#include "core/helpers/convert.h"
#include "core/helpers/layer.h"
#include "effects/effect_manager.h"
#include "net/net_object_manager.h"
#include "platform/effects/particle_system.h"
#include "platform/physics/physics.h"
#include "records/scenes.h"

REGISTER(AirWallLoader);
REGISTER(AirWallManager);

static Row<AirWallCfg> RowOf(int wall) {
  return ConfigManager::Get<AirWallLoader>()->GetConfig(NetObjectManager::Scene()->ConfigID(), wall);
}

void AirWallManager::InitManager() {
  GameEventManager::RegisterEvent(GameEventTypes::EnterScene, {this, &AirWallManager::OnEnterScene});
  GameEventManager::RegisterEvent(GameEventTypes::ExitScene, {this, &AirWallManager::OnExitScene});
}

void AirWallManager::OnEnterScene(GameEventTypes, QuickVarList&) {
  scene_ = NetObjectManager::Scene();
  // The loop handles rows that are already there, and the callback handles later ones.
  // CreateAirWall skips a wall it already has.
  scene_->RegisterRecordChange(AirWalls::Record, {this, &AirWallManager::OnRecordChanged});
  for (const AirWalls& its : AirWalls::Of(scene_)) CreateAirWall(its.wall);
}

void AirWallManager::OnExitScene(GameEventTypes, QuickVarList&) {
  if (scene_) scene_->UnregisterRecordChange(AirWalls::Record, {this, &AirWallManager::OnRecordChanged});
  scene_ = nullptr;
  while (!effects_.empty()) DestroyAirWall(effects_.begin()->first);
}

void AirWallManager::OnRecordChanged(
    Ref<NetObject> scene, const std::string&, NetObjectRecordChangeTypes change, int row, int, const Variant& before) {
  if (change == NetObjectRecordChangeTypes::AddRow) CreateAirWall(AirWalls::Of(scene)[row].wall);
  // The wall's ID comes from `before`, since `row` no longer leads to the removed values.
  if (change == NetObjectRecordChangeTypes::RemoveRow) DestroyAirWall(AirWalls::Removed(before).wall);
}

void AirWallManager::CreateAirWall(int wallID) {
  Row<AirWallCfg> row = RowOf(wallID);
  if (!row || effects_.contains(wallID)) return;
  Ref<EffectObject> effect = EffectManager::Play(row->EffectID < 1 ? AIR_WALL_ID : row->EffectID, nullptr,
      GameConvert::Vector3Convert(row->EffectPos, ','), LookRotation({std::cos(row->Orient), 0, std::sin(row->Orient)}),
      {this, [this, row](Ref<EffectObject> loaded) { Raise(row, loaded); }});
  if (effect) effects_[wallID] = effect;
}

// The node of the effect may come from another wall. It then has a collider, which gets a new size.
void AirWallManager::Raise(Row<AirWallCfg> row, Ref<EffectObject> effect) {
  Ref<ParticleSystem> particles = effect->Root()->GetBelow<ParticleSystem>();
  if (!particles) return;
  // Keeps the density of the particles: 100 at radius 2 become 200 at width 4. A reused node has
  // its last wall's radius and count, so the ratio still holds.
  particles->maxCount = int(float(particles->maxCount) / std::max(0.01f, particles->radius) * row->Width);
  particles->radius = row->Width;
  particles->Play();
  Ref<BoxCollider> wall = effect->Root()->GetOrAdd<BoxCollider>();
  wall->SetBox(Vec3(0), {row->Width * 8, 20, 1});
  wall->SetEnabled(true);
  effect->Root()->layer = Layer::AirWall;
}

void AirWallManager::DestroyAirWall(int wallID) {
  auto wall = effects_.extract(wallID);
  if (!wall) return;
  Ref<EffectObject>& effect = wall.mapped();
  // The collider is switched off, not removed; Raise switches it on again if the node is reused.
  if (effect->Root())
    if (auto collider = effect->Root()->Get<BoxCollider>()) collider->SetEnabled(false);
  effect->SetLayerName("", true);  // other effects may use the node next
  effect->StopImmediate();
}

bool AirWallManager::CheckAirWallHit(Ref<Node> mover, int camp) {
  // only tests the layer of walls, so rising ground can't hide one
  auto hit = Physics::Ray(mover->Position(), mover->Forward(), Legal_Offset, LayerMask(Layer::AirWall));
  if (!hit) return false;
  for (auto& [wall, effect] : Instance()->effects_) {
    if (effect->Root() != hit->node()) continue;
    Row<AirWallCfg> row = RowOf(wall);
    // Camp 2 passes a wall whose Camp is 2, but no other. Camp 0 is stopped even where the wall
    // also says 0. A wall without a row stops nobody.
    return row && !(row->Camp == camp && camp >= 1);
  }
  return true;
}
