/*
 * Puts a copy of the player into the scene, driven by its own client-side object look_, so that
 * looks can be tried without changing the player. The constructor builds the copy and opens the
 * stage view; the destructor removes both and puts the camera back. Hold keeps the wanted
 * controller in stance_, and TakeStance applies it at once or when Show makes the copy visible.
 */
#include "features/wardrobe/fitting_stage.h"

#include <cmath>

#include "core/helpers/layer.h"
#include "entity/registry/entity_manager.h"
#include "properties/wardrobe.h"
#include "scenes/main_view.h"
#include "tables/equipment.h"
#include "tables/tricks.h"

FittingStage::FittingStage() : player_(MainPlayer()), look_(NetObjectManager::CreateClientObject(player_->ConfigID())) {
  // Both copies come before the changes below, which the player's values would otherwise
  // overwrite.
  NetObject::CopyProperties(*look_, *player_);
  NetObject::CopyRecords(*look_, *player_);
  look_->SetPropBool(prop::FacadePlayerClone, true);
  look_->Set(prop::CutePet, 0);

  MainViewLayers::Show(MainView::Stage);
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (!player) return;
  player->StopMove();
  copy_ = EntityManager::CreateEntityFromNetObject(look_).As<PlayerEntity>();
  // Without a copy, Hold and Ride still change look_, while Show does nothing.
  if (!copy_) return;
  copy_->SetPosition(player->Position());
  copy_->SetOrient(player->Orient(), true);
  copy_->ForceHighQuality(true);
}

FittingStage::~FittingStage() {
  if (!NetObjectManager::Existing()) return;  // the game is closing
  if (copy_) copy_->RemoveNow();
  // Needed even without a copy, because the constructor opens the view before its early returns.
  MainViewLayers::End(MainView::Stage);
  if (!camera_) return;
  camera_->minDistance = std::trunc(before_.minDistance);  // rounded down to whole metres and degrees
  camera_->maxDistance = std::trunc(before_.maxDistance);
  camera_->SetTargetDistance(std::trunc(before_.targetDistance));
  // Cuts towards zero: 35.8 becomes 35, and -35.8 becomes -35.
  camera_->targetYRotation = std::trunc(before_.targetYRotation);
}

void FittingStage::Show(bool copy) {
  if (!copy_) return;
  copy_->node->SetActive(copy);
  if (copy && copy_->Ready()) copy_->WearClothes();
  // Comes after SetActive, since TakeStance checks whether the copy is visible.
  TakeStance();
}
void FittingStage::Hold(int weapon) {
  auto row = FindPiece(weapon);
  // An id without a piece, or a weapon type without a style, gives 0 here, and the player's own
  // faction and controller are used.
  const int style = row ? ConfigManager::Get<TricksMainCfgLoader>()->GetCfgById(row->WeaponType) : 0;
  look_->Set(prop::FashionWeapon, weapon);
  look_->Set(prop::Faction, style > 0 ? style : player_->Get(prop::Faction));
  // Weapon type 3 gives "1003_boy" if Sex isn't 0, else "1003_girl".
  stance_ = style > 0 ? Format(look_->Get(prop::Sex) != 0 ? "100{0}_boy" : "100{0}_girl", {row->WeaponType})
                      : player_->Get(prop::Controller);
  TakeStance();
}
void FittingStage::TakeStance() {
  if (!stance_.empty() && (!copy_ || copy_->node->IsActive())) look_->Set(prop::Controller, stance_);
}
void FittingStage::Ride(int mount) {
  // A mount of 0 only clears the state below; the last mount id stays.
  if (mount > 0) look_->Set(prop::MountFacadeCfgId, mount);
  look_->Set(prop::MountFacadeState, int(mount > 0));
}
void FittingStage::Frame() {
  if (!camera_) return;
  camera_->targetDistance = 15;
  camera_->targetXRotation = 30;
  camera_->targetYRotation = 35;
}
void FittingStage::Near(bool near) {
  if (camera_) camera_->targetDistance = near ? 2 : 15;
}
// Turns add up: after Frame, two calls with 20 go from 35 to 55 and then to 75.
void FittingStage::Turn(float degrees) {
  if (camera_)
    camera_->targetYRotation = FreeCamThirdPersonController::NormalizeAngle(camera_->targetYRotation + degrees);
}
