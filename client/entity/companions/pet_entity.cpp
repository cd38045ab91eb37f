/*
 * Builds a pet from the dragon or companion table and keeps it near its master. If both tables
 * have its ID, the dragon's model and controller win. OnReady places the pet, and OnReadyUpdate
 * then hides it, lets it walk or moves it at once, depending on its master. Without a master it is
 * neither placed nor moved here.
 */
#include "entity/companions/pet_entity.h"

#include "core/helpers/layer.h"
#include "effects/quality/graphics_quality_manager.h"
#include "entity/players/player_entity.h"
#include "tables/companions.h"
#include "tables/dragons.h"

REGISTER(PetEntity);

static Row<CommonModelCfg> CompanionRow(int id) { return ConfigManager::Get<CommonModelCfgLoader>()->GetConfig(id); }

Routine PetEntity::OnSetupAvatar() {
  auto row = CompanionRow(ConfigID());
  auto dragon = FindDragon(ConfigID());
  const std::string model = dragon ? dragon->ModelName : row ? row->ModelName : "";
  if (model.empty()) co_return;
  auto load = Load<NodeTemplate>("models/mdl_" + LowerCase(model) + ".bundle", model);
  Routine arrival = Arrival(load);
  co_await std::move(arrival);
  avatarModel_ = CopyFigure(load);
  if (!avatarModel_) co_return;

  skin_.Want(netObject->Get(prop::SkinName));
  // Tries once a frame until the skin is on or no longer loading.
  if (!skin_.Name().empty()) {
    while (skin_.IsLoading() && !skin_.PutOn(avatarModel_)) co_await NextFrame();
    Ref<SkinnedRenderer> own = avatarModel_->GetBelow<SkinnedRenderer>();  // replaced by the skin
    // Removes the model's own renderer only if a "skin" child is there, so that a pet whose skin
    // failed still has a body.
    if (own && own->node->name != "skin" && avatarModel_->FindChild("skin")) Scene::DestroyNow(own);
  }
  // Comes after the skin, because later changes to the model's parts would need OnRendererChange.
  SetAvatar(avatarModel_);
  // IsFly serves as a height here, not as a yes or no.
  if (row && petMaster_) SetAvatarLocalTransform({0, row->IsFly, 0}, Quat(1, 0, 0, 0));
}

Routine PetEntity::OnSetupController() {
  auto row = CompanionRow(ConfigID());
  auto dragon = FindDragon(ConfigID());
  const std::string controller = dragon ? dragon->ControllerName : row ? row->Controller : "";
  if (controller.empty()) co_return LogError(Format("NPC config {0} does not have a controller name", {ConfigID()}));
  auto load = Load<AnimatorController>("controllers/" + LowerCase(controller) + ".bundle", controller);
  Routine arrival = Arrival(load);
  co_await std::move(arrival);
  SetAnimatorController(load->GetAsset<AnimatorController>());
}

void PetEntity::OnSetupLayer() {
  SetLayer(petMaster_ && petMaster_->IsFacadeClone() ? Layer::FacadeLayer : Layer::Pet);
}
void PetEntity::OnSetupMovementMode() {
  for (auto mode : {MovementMode::Run, MovementMode::ServerAction}) EnableMovementMode(mode);
  SetMovementMode(MovementMode::Run);
}
void PetEntity::OnSetupShadowQuality() {
  const bool wants =
      netObject->GetPropBool("ForceRealShadow") || GraphicsQualityManager::Quality() == GraphicsQuality::SkyHigh;
  ShadowMode(wants ? BestShadow(false) : EntityShadowMode::Low);
}
void PetEntity::OnReady() {
  BaseEntity::OnReady();
  RefreshPetPosition();
}

// ---- following its master

void PetEntity::RefreshPetPosition() {
  if (!petMaster_) return;
  // The offset lies along the world's x axis, whichever way the master faces.
  const Vec3 master = petMaster_->Position(), beside = master - Vec3(2.1f, 0, 0);
  SetPosition(petMaster_->IsFacadeClone() ? master : EntityMovementController::SnapTerrain(beside, 4));
}

void PetEntity::OnReadyUpdate() {
  if (!petMaster_ || !netObject->GetPropBool(prop::PetMovement)) return;
  Vote(isLeftBehind_, petMaster_->DodgeFly || !petMaster_->IsVisible());
  const Vec3 way = petMaster_->Position() - Position();
  const float distance = glm::length(way);
  // Beyond 7 units the pet jumps to its master. At 5 it walks 3 units, to a point 2 short of the
  // master. The limit of 2.01 lies just above that 2, so a pet that has arrived isn't sent off
  // again, and the division never meets a zero distance.
  if (distance > 7) RefreshPetPosition();
  else if (distance > 2.01f) MoveTo(petMaster_->Position() - way / distance * 2.0f);
}
