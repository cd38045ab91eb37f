#include "features/wardrobe/fitting_stage.h"

#include "core/helpers/layer.h"
#include "effects/quality/graphics_quality_manager.h"
#include "entity/registry/entity_manager.h"
#include "properties/wardrobe.h"
#include "records/buffs.h"
#include "scenes/main_view.h"
#include "tables/equipment.h"
#include "tables/tricks.h"

constexpr float viewedFrom = 35;  // degrees, where the camera begins

FittingStage::FittingStage() : player_(MainPlayer()), look_(NetObjectManager::CreateClientObject(player_->ConfigID())) {
  NetObject::CopyProperties(*look_, *player_);
  NetObject::CopyRecords(*look_, *player_);
  look_->ClearRecord(Buffs::Record);
  look_->ClearServerRecord(Buffs::Record);
  look_->SetPropBool(prop::FacadePlayerClone, true);
  look_->Set(prop::CutePet, 0);

  loan_.emplace(camera_);
  MainViewLayers::Show(MainView::Stage);
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (!player) return;
  player->StopMove();
  player->SetOrient(glm::radians(viewedFrom), true);  // towards whoever looks at him
  copy_ = EntityManager::CreateEntityFromNetObject(look_).As<PlayerEntity>();
  if (!copy_) return;
  copy_->SetPosition(player->Position());
  copy_->SetOrient(player->Orient(), true);
  copy_->ForceHighQuality(GraphicsQualityManager::RealtimeShadowEnabled());  // else a spot below him
}

FittingStage::~FittingStage() {
  if (!NetObjectManager::Existing()) return;  // the game ends
  RemoveAlly();
  if (copy_) copy_->RemoveNow();
  MainViewLayers::End(MainView::Stage);
  loan_.reset();
  if (Ref<Camera> lens = Lens()) lens->fieldOfView = fieldOfView_;
  if (!camera_) return;
  camera_->targetDistance = float(int(camera_->targetDistance));
  camera_->targetYRotation = float(int(camera_->targetYRotation));
  camera_->targetXRotation = FreeCamThirdPersonController::defaultXRotation;
}

void FittingStage::Show(bool copy) {
  if (!copy_) return;
  copy_->node->SetActive(copy);
  if (copy && copy_->Ready()) copy_->WearClothes();
  TakeStance();
}
void FittingStage::Hold(int weapon) {
  auto row = FindPiece(weapon);
  const int style = row ? ConfigManager::Get<TricksMainCfgLoader>()->GetCfgById(row->WeaponType) : 0;
  look_->Set(prop::FashionWeapon, weapon);
  look_->Set(prop::Faction, style > 0 ? style : player_->Get(prop::Faction));
  stance_ = style > 0 ? Format(look_->Get(prop::Sex) != 0 ? "100{0}_boy" : "100{0}_girl", {row->WeaponType})
                      : player_->Get(prop::Controller);
  TakeStance();
}
void FittingStage::TakeStance() {
  if (!stance_.empty() && (!copy_ || copy_->node->IsActive())) look_->Set(prop::Controller, stance_);
}
void FittingStage::Ride(int mount) {
  if (mount > 0) look_->Set(prop::MountFacadeCfgId, mount);
  look_->Set(prop::MountFacadeState, int(mount > 0));
}
void FittingStage::ShowAlly(int ally) {
  RemoveAlly();
  Ref<BaseEntity> place = copy_;
  if (ally < 1 || !place) return;
  Ref<NetObject> object = NetObjectManager::CreateClientObject(ally);
  object->SetPropBool(prop::FacadePlayerClone, true);
  ally_ = EntityManager::CreateEntityFromNetObject(object);
  if (!ally_) return;
  ally_->SetPosition(place->Position());
  ally_->SetOrient(place->Orient(), true);
}

void FittingStage::Frame() {
  if (!camera_) return;
  camera_->targetDistance = 15;
  camera_->targetXRotation = 30;
  camera_->targetYRotation = viewedFrom;
}
void FittingStage::Near(bool near) {
  constexpr float wholeFigure = 3.3f, wholeRider = 5;
  isNear_ = near;
  rides_ = Rides();
  if (camera_) camera_->targetDistance = !near ? 15 : rides_ ? wholeRider : wholeFigure;
}
bool FittingStage::Rides() const { return !ally_ && copy_ && copy_->node->IsActive() && copy_->lookAtHeight() > 0; }
float FittingStage::HeightLookedAt() const {
  constexpr float ofPet = 0.4f, ofWaist = 1.05f, ofSaddle = -0.2f;
  if (!ally_ && copy_ && !copy_->node->IsActive()) return ofPet;
  const Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (!Rides() || !player) return ofWaist;
  return copy_->BaseEntity::CameraAimPosition().y + ofSaddle - player->CameraAimPosition().y;
}
void FittingStage::Turn(float degrees) {
  if (camera_)
    camera_->targetYRotation = FreeCamThirdPersonController::NormalizeAngle(camera_->targetYRotation + degrees);
}

// From afar it looks through a long lens, so that a rider still fills the picture; its middle lies left of what the
// screen shows beside him.
void FittingStage::Update() {
  constexpr float usual = 5.2f, width = 8.8f, aside = 0.146f;  // metres that are seen there; a part of their height
  Ref<Camera> lens = Lens();
  if (!lens || !camera_) return;
  const Vec2 screen = lens->PixelSize();
  const float height = std::max(usual, width * screen.y / std::max(1.0f, screen.x));  // wings are wide on each screen
  constexpr float breath = 0.2f;  // a rider is never quite still
  if (isNear_ && rides_ != Rides()) Near(true);
  const float wanted = isNear_ ? HeightLookedAt() : lookAtHeight_;
  if (std::abs(camera_->lookAtHeight - wanted) > breath) {
    camera_->lookAtHeight = wanted;
    camera_->IsHeightChange = true;
  }
  lens->fieldOfView = std::min(fieldOfView_, glm::degrees(2 * std::atan(height / 2 / camera_->realDistance)));
  loan_->LookBeside(2 * camera_->realDistance * std::tan(glm::radians(lens->fieldOfView) / 2) * aside);
}
