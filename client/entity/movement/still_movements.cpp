/*
 * Three modes in which the player is held in a pose instead of walking. Gathering and fishing set
 * an animation and go back to Run when told to move. Fishing also loads a rod and moves it with
 * the hand each frame. The wedding mode looks for the carriage until it is found, then copies its
 * position and direction every frame and binds the avatar to a seat chosen by sex_.
 */
#include "entity/movement/still_movements.h"

#include "core/helpers/layer.h"
#include "core/managers.h"
#include "entity/movement/mount_movement.h"
#include "entity/movement/wire_point.h"
#include "entity/base/base_entity.h"
#include "entity/registry/entity_manager.h"
#include "records/moving.h"

REGISTER(EntityPickMovement);
REGISTER(EntityFishMovement);
REGISTER(EntityMarriageMovement);

// ---- gathering

void EntityPickMovement::OnEnter() { owner_->PlaySkillActionPick(); }
void EntityPickMovement::OnExit() { owner_->SetAnimationBool("pick", false); }
void EntityPickMovement::MoveTo(Vec3) {
  controller_->SetMode(MovementMode::Run);
  if (owner_->IsMainPlayer()) CallManager("HyperlinkManager", "CloseSlider");
}

// ---- fishing

void EntityFishMovement::OnEnter() {
  owner_->SetAnimationBool("fish", true);
  owner_->SetWeaponState(false);
  const std::string rod = std::to_string(rodModel_);
  // Model 218010 is the asset "218010" in models/mdl_218010.bundle.
  rod_ = {"models/mdl_" + rod + ".bundle", rod};
}
void EntityFishMovement::OnExit() {
  owner_->SetAnimationBool("fish", false);
  owner_->SetWeaponState(true);
  if (model_) Scene::Destroy(model_);
  model_ = point_ = nullptr;
  // Gives up a rod that is still loading, so it can't appear after fishing has ended.
  rod_ = {};
}

void EntityFishMovement::Update() {
  // The rod is made once, in the frame in which its model arrives.
  if (rod_.IsLoading() && rod_.Arrives()) HoldRod();
  if (owner_->IsMoving() || !model_ || !point_) return;
  // The rod is hidden along with its owner.
  model_->SetActive(owner_->node->layer != Layer::HideLayer);
  model_->SetRotation(point_->Rotation());
  model_->SetPosition(point_->Position());
  owner_->SetWeaponState(false);  // also for a weapon put on while fishing
  owner_->SetAnimationBool("fish", true);
}
void EntityFishMovement::HoldRod() {
  Ref<NodeTemplate> rod = rod_.Get();
  point_ = owner_->node->FindBelow("weapon_R_01");
  LogInfo(Format("模型加载{0}", {!rod}));
  if (!rod) return LogError("预设为空");
  if (!point_) return LogError("绑点为空");
  model_ = rod->Copy(owner_->node);
  model_->SetLayerOfAll(owner_->node->layer);
}

// ---- the wedding procession

void EntityMarriageMovement::OnEnter() {
  // Must come first: it reads sex_, by which FindPoint picks the seat.
  SetState();
  GetEntity();
}
void EntityMarriageMovement::OnExit() {
  if (IsGroom()) SitOn(*owner_, 0);
  else owner_->SetAnimationBool("pick", false);
  owner_->UnbindAvatar();
  followEntity_ = nullptr;
  bindPoint_ = nullptr;
}

void EntityMarriageMovement::SetState() {
  sex_ = owner_->netObject->Get(prop::Sex);
  if (IsGroom()) return SitOn(*owner_, mountID_);
  owner_->SetAnimationBool("pick", true);
  owner_->PlayDownAction();
}
void EntityMarriageMovement::GetEntity() {
  followEntity_ = EntityManager::FindEntityByConfigID(entityConfig_);
  FindPoint();
}
void EntityMarriageMovement::FindPoint() {
  // A seat once found is kept. The avatar root doesn't count as one, so the search goes on in the
  // next frames.
  if (!followEntity_ || (bindPoint_ && bindPoint_ != followEntity_->AvatarRoot())) return;
  if (sex_ == 1) bindPoint_ = followEntity_->FindBindPoint("z_zuo");
  else if (sex_ == 0) bindPoint_ = followEntity_->FindBindPoint("zuo_pepole");
}

void EntityMarriageMovement::Update() {
  // The carriage may appear later than the rider, so each frame tries again.
  if (!followEntity_) return GetEntity();
  FindPoint();
  owner_->SetPosition(followEntity_->Position());
  owner_->SetOrient(followEntity_->Orient(), false);
  if (bindPoint_) owner_->BindAvatarTo(bindPoint_, true, false);
  SetState();
}

bool EntityMarriageMovement::OnSerialize(QuickVarList& data) {
  const Vec3 at = owner_->Position();
  const float orient = owner_->Orient();
  for (float value : {at.x, at.y, at.z, orient}) data.AddFloat(value);
  // As in EntityRunMovement::OnSerialize, false means still on the way, and one more float must
  // follow. Returning true without a comparison reports even an unchanged position.
  data.AddBool(false);
  data.AddFloat(orient);
  return true;
}
void EntityMarriageMovement::OnDeserializeRelocate(const SomebodyIsPut& put) { Relocate(*owner_, put); }
