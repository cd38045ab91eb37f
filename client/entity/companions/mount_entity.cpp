/*
 * Builds a mount from the table row of its config ID and ties its speed, layer, shadow and
 * visibility to its rider. Model and controller are loaded by coroutines, which turn to the
 * default mount's if the device lacks a file. OnReady adds the materials and the effect that the
 * row asks for, and OnRemove stops that effect. Owner may be null, so the methods test it before
 * they read from it.
 */
#include "entity/companions/mount_entity.h"

#include "core/config/system_cfg.h"
#include "core/helpers/layer.h"
#include "effects/quality/graphics_quality_manager.h"
#include "entity/players/player_entity.h"
#include "platform/anim/skinned_mesh_data.h"
#include "tables/mounts.h"

REGISTER(MountEntity);

namespace {
// The columns that the tables of mounts and mount skins have in common.
struct Looks {
  std::string model, controller;
  int effect = 0;
  bool ownMaterials = false;
};
template <class T>
Looks LooksOf(const T& row) {
  return {row.ModelName, row.ControllerName, row.EffectID, row.UseSkin == 1};
}

// The mount table wins if both tables have the ID. An unknown ID gives empty names, at which the
// setup routines log an error and give up.
Looks LooksOf(int mount) {
  if (auto row = ConfigManager::Get<MountAttributeCfgLoader>()->GetConfig(mount)) return LooksOf(*row);
  if (auto row = ConfigManager::Get<MountSkinCfgLoader>()->GetConfig(mount)) return LooksOf(*row);
  return {};
}
Looks DefaultLooks() {
  return LooksOf(ParseInt(ConfigManager::Get<GlobalCfgLoader>()->GetValue("DefaultMount", "configID")));
}

// Returns `name`, or `instead` if the device lacks that file.
std::string Present(const std::string& folder, const std::string& name, const std::string& instead) {
  // Only the file name is in lower case. "Wolf" is looked up as mdl_wolf.bundle but returned
  // unchanged, because the asset inside is loaded by its original spelling.
  return AssetLoadManager::AssetBundleFileExists(folder + LowerCase(name) + ".bundle") ? name : instead;
}
}  // namespace

float MountEntity::MoveSpeed() const { return Owner ? Owner->MoveSpeed() : 4; }

Routine MountEntity::OnSetupAvatar() {
  const std::string wanted = LooksOf(ConfigID()).model;
  if (wanted.empty()) co_return LogError(Format("Mount config {0} does not have a model name", {ConfigID()}));
  const std::string model = Present("models/mdl_", wanted, DefaultLooks().model);
  auto load = Load<NodeTemplate>("models/mdl_" + LowerCase(model) + ".bundle", model);
  Routine arrival = Arrival(load);
  co_await std::move(arrival);
  SetAvatar(CopyFigure(load));
}
Routine MountEntity::OnSetupController() {
  const std::string wanted = LooksOf(ConfigID()).controller;
  if (wanted.empty()) co_return LogError(Format("Mount config {0} does not have a controller name", {ConfigID()}));
  const std::string controller = Present("controllers/", wanted, DefaultLooks().controller);
  auto load = Load<AnimatorController>("controllers/" + LowerCase(controller) + ".bundle", controller);
  Routine arrival = Arrival(load);
  co_await std::move(arrival);
  SetAnimatorController(load->GetAsset<AnimatorController>());
  // An ID that is only in the skin table has no row here, so its free stand time isn't set.
  if (auto row = ConfigManager::Get<MountAttributeCfgLoader>()->GetConfig(ConfigID()))
    SetFreeStandTime(row->FreeStandTime);
}

void MountEntity::OnSetupLayer() { SetLayer(Owner && Owner->IsFacadeClone() ? Layer::FacadeLayer : Layer::Mount); }
void MountEntity::OnSetupMovementMode() {
  // Enabling comes first because it creates the controller, without which SetMovementMode does
  // nothing.
  EnableMovementMode(MovementMode::Run);
  SetMovementMode(MovementMode::Run);
}
// If shadows are only spots, the mount has none, because its rider's is enough.
void MountEntity::OnSetupShadowQuality() {
  if (!Owner) return BaseEntity::OnSetupShadowQuality();
  // The main player's mount may have a real shadow at any quality, others only at the highest one,
  // and then only if BestShadow(false) grants it.
  const bool wants = Owner->IsMainPlayer() || GraphicsQualityManager::Quality() == GraphicsQuality::SkyHigh;
  const bool isGranted = wants && BestShadow(Owner->IsMainPlayer()) == EntityShadowMode::High;
  ShadowMode(isGranted ? EntityShadowMode::High : EntityShadowMode::None);
}

void MountEntity::OnReady() {
  BaseEntity::OnReady();
  const Looks looks = LooksOf(ConfigID());
  if (looks.ownMaterials) TakeMaterials();
  if (looks.effect > 0) effect_ = EffectManager::Play(looks.effect, Owner, Ref<Node>(node));
  // Puts the effect on the same layer that OnSetupLayer gives the mount of a facade clone.
  if (effect_ && Owner && Owner->IsFacadeClone()) effect_->SetLayerName("FacadeLayer");
}
// Runs again and again, so it votes with its own flag; plain calls of Hide would pile up and need
// as many calls of Show.
void MountEntity::OnReadyUpdate() { Vote(isHidden_, Owner && !Owner->IsVisible()); }
void MountEntity::OnRemove() {
  EffectManager::Stop(effect_);
  BaseEntity::OnRemove();
}

void MountEntity::TakeMaterials() {
  for (auto& renderer : renderers_) {
    if (!renderer.As<SkinnedRenderer>()) continue;
    // A renderer on the node "Body" takes the asset skin_Body_d from models/skin_body_d.bundle. If
    // that fails, it keeps the materials it has.
    const std::string name = renderer->node->name, bundle = "models/skin_" + LowerCase(name) + "_d.bundle";
    Ref<SkinnedMeshData> skin = AssetLoadManager::LoadAsset<SkinnedMeshData>(bundle, "skin_" + name + "_d");
    if (skin) {
      renderer->SetMaterials(skin->materials);
      // Unloads the bundle only after the renderer has been given the materials.
      AssetLoadManager::UnLoadAssetBundle(bundle);
    } else LogError(Format("do not find {0},{1}", {bundle, "skin_" + name + "_d"}));
  }
}
