/*
 * Registers the level components and draws the preview of an air wall. The effect is loaded once
 * into a hidden pattern; each wall copies it on first use, and SceneGUI then places the copy.
 */
#include "scenes/ways/simple_map.h"

#include "core/assets/asset_load_manager.h"
#include "effects/effect_manager.h"
#include "platform/effects/particle_system.h"

REGISTER(GridGraph);
REGISTER(NavMeshExporter);
REGISTER(NavMeshAirWall);

// Hidden; ends with its level.
static Ref<Node> pattern;
static float unitMaxParticles = 0;  // for each metre of the radius

Ref<Node> NavMeshAirWall::AirWallEntity() {
  if (pattern) return pattern;
  if (_EffectID == 0) _EffectID = EffectID;
  const std::string bundle = Format(EffectManager::effectBundlePath, {_EffectID});
  Ref<NodeTemplate> effect = AssetLoadManager::LoadAsset<NodeTemplate>(bundle, std::to_string(_EffectID));
  if (!effect) effect = AssetLoadManager::LoadAsset<NodeTemplate>(bundle, std::to_string(EffectID));
  if (!effect) return nullptr;
  pattern = effect->Copy();
  pattern->SetActive(false);
  if (auto particles = pattern->GetBelow<ParticleSystem>())
    unitMaxParticles = float(particles->maxCount) / std::max(0.01f, particles->radius);
  return pattern;
}

Ref<Node> NavMeshAirWall::Entity() {
  // Without an effect nothing is kept, so the next call tries again.
  if (!entity_ && AirWallEntity()) {
    entity_ = Scene::Copy(pattern);
    // The copy comes from an inactive pattern and has to be switched on.
    entity_->SetActive(true);
  }
  return entity_;
}

void NavMeshAirWall::SceneGUI() {
  Ref<Node> preview = Entity();
  if (!preview) return;
  preview->SetPosition(effectPos);
  // An angle of 0 looks along +x, the default of a quarter turn along +z.
  preview->SetRotation(LookRotation({std::cos(orient), 0, std::sin(orient)}));
  if (auto particles = preview->GetBelow<ParticleSystem>())
    particles->maxCount = int(unitMaxParticles * particles->radius);
}
