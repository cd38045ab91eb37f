/*
 * Ties a rider to its mount in both directions. Update copies the mount's position, direction and
 * motion to the rider, while movement orders and network data are passed on to the mount.
 * mountEntity_ is held from OnEnter to OnExit, and without a mount these calls do nothing.
 */
#include "entity/movement/mount_movement.h"

#include "entity/companions/mount_entity.h"
#include "entity/registry/entity_default_prop_manager.h"
#include "records/moving.h"

REGISTER(EntityMountMovement);

void SitOn(BaseEntity& rider, int mount) {
  // At most one of the two flags gets set: "flymount" for a RidingType above 0, otherwise "mount".
  // A mount of 0 clears both without a lookup.
  const bool flies = mount > 0 && EntityDefaultPropManager::GetDefaultIntProperty(mount, "RidingType") > 0;
  rider.SetAnimationBool("mount", mount > 0 && !flies);
  rider.SetAnimationBool("flymount", flies);
}

void EntityMountMovement::OnEnter() {
  mountEntity_ = owner_->GetMountEntity();
  if (mountEntity_) mountEntity_->SetPosition(owner_->Position());  // the rider may have been carried away from it
  SitOn(*owner_, owner_->netObject->Get(prop::MountFacadeCfgId));
}
void EntityMountMovement::OnExit() {
  mountEntity_ = nullptr;
  SitOn(*owner_, 0);
  // Update no longer refreshes this flag after the exit, so a rider who left a moving mount would
  // keep running on the spot.
  owner_->SetAnimationBool("run", false);
  owner_->UnbindAvatar();
}

void EntityMountMovement::Update() {
  if (!mountEntity_) return;
  const bool moves = mountEntity_->IsMoving();
  owner_->SetPosition(mountEntity_->Position());
  owner_->SetOrient(mountEntity_->Orient(), false);
  owner_->SetAnimationBool("run", moves);
  owner_->SetWingAnimState(moves);
  // Repeated every frame, so a saddle that is not there yet is used as soon as it exists.
  if (Ref<Node> saddle = mountEntity_->MountingPoint()) owner_->BindAvatarTo(saddle, true, false);
}

void EntityMountMovement::MoveTo(Vec3 destination) {
  if (mountEntity_) mountEntity_->MoveTo(destination);
}
void EntityMountMovement::StopMove() {
  if (mountEntity_) mountEntity_->StopMove();
}

bool EntityMountMovement::OnSerialize(QuickVarList& data) {
  // Without a mount this returns false, and MovementObserver sends nothing.
  return mountEntity_ && mountEntity_->SerializeMovement(data);
}
void EntityMountMovement::OnDeserialize(QuickVarList& data) {
  if (mountEntity_) mountEntity_->DeserializeMovement(data);
}
void EntityMountMovement::OnDeserializeRelocate(const SomebodyIsPut& put) {
  if (mountEntity_) mountEntity_->DeserializeRelocate(put);
}
void EntityMountMovement::OnDeserializeRotate(const SomebodyTurns& turn) {
  if (mountEntity_) mountEntity_->DeserializeRotate(turn);
}
