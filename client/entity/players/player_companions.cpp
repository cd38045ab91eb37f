/*
 * Creates, places and removes the mount and the pet of a player. Both are made by MakeCompanion(),
 * which turns a client object into an entity at the owner's place. A mount is created first and
 * ridden later: CreateMount() sets mountStateDirty_, and UpdateMovementMode() waits until the
 * mount is ready and the player runs before it switches the movement mode. DestroyMount() takes
 * back the camera height, the mode, the seat and the effect.
 */
#include "core/managers.h"
#include "entity/companions/mount_entity.h"
#include "entity/companions/pet_entity.h"
#include "entity/movement/mount_movement.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "entity/surroundings.h"
#include "tables/companions.h"
#include "tables/mounts.h"

// A player's mount and pet. These entities exist only on this client.

template <class T>
static Ref<T> MakeCompanion(PlayerEntity& owner, Ref<NetObject> object, const char* failure) {
  Ref<BaseEntity> made = EntityManager::CreateEntityFromNetObject(object);
  Ref<T> companion = made.As<T>();
  if (!companion) {
    // An entity that was made but isn't a T must be removed here, because the caller only gets
    // null and couldn't do it.
    if (made) made->Remove();
    LogError(Format(failure, {object->ConfigID()}));
    return nullptr;
  }
  companion->SetPosition(owner.Position());
  companion->SetOrient(owner.Orient(), true);
  return companion;
}

// ---- the mount

void PlayerEntity::RefreshMount() {
  DestroyMount();
  const bool rides = Prop("MountFacadeState") > 0 && Prop("MountFacadeCfgId") > 0 && !IsDead();
  ChangeBufferState(!rides);
  SetWeaponState(!rides);
  if (!rides) return;
  CreateMount(Prop("MountFacadeCfgId"));
  if (IsMainPlayer()) CallManager("HyperlinkManager", "CancelDiaOverNoSend");
}

void PlayerEntity::CreateMount(int mount) {
  auto row = ConfigManager::Get<MountAttributeCfgLoader>()->GetConfig(mount);
  // The ID may belong to either table. The skin table is only asked when the first one has no such
  // row, so below exactly one of the two is set.
  auto skin = row ? nullptr : ConfigManager::Get<MountSkinCfgLoader>()->GetConfig(mount);
  if (!row && !skin) return;
  SetCameralookHeight(row ? row->RidingHeight : skin->RidingHeight);
  mountEntity_ = MakeCompanion<MountEntity>(
      *this, NetObjectManager::CreateClientObject(mount), "Failed to create MountEntity {0}");
  if (!mountEntity_) return;
  mountEntity_->Owner = this;
  mountStateDirty_ = true;
}

void PlayerEntity::DestroyMount() {
  // Emptying mountEntity_ first means that the steps below already find the player without a
  // mount, and that a second call returns at once.
  Ref<MountEntity> mount = std::exchange(mountEntity_, nullptr);
  if (!mount) return;
  SetCameralookHeight(0);
  const bool isAtWork = CurMovementMode() == MovementMode::Pick;  // the player has dismounted to gather something
  DisableMovementMode(MovementMode::Mount);
  // A player who gathers is already in Pick mode, and Run would break that off.
  if (!isAtWork) SetMovementMode(MovementMode::Run);
  SitOn(*this, 0);
  mount->Remove();
  EffectManager::Stop(mountEffectObject_);
}

void PlayerEntity::ChangeMountMode() {
  if (Prop("MountFacadeState") <= 0) return;
  EnableMovementMode(MovementMode::Mount);
  SetMovementMode(MovementMode::Mount);
}

// Mounts as soon as the mount is ready and the player only runs. Also puts a rider back on the mount if the server has
// moved the player to the ground next to it.
void PlayerEntity::UpdateMovementMode() {
  // Two cases go on from here: a new mount that waits for its first ride, and a mount whose player
  // is back in Run mode. A rider in Mount mode with the flag cleared needs nothing.
  if (!mountEntity_ || (!mountStateDirty_ && CurMovementMode() != MovementMode::Run)) return;
  // Until the mount is ready, or while another mode such as Rush is on, it only follows the
  // player. The flag stays as it is, so the next frame tries again.
  if (!mountEntity_->Ready() || CurMovementMode() != MovementMode::Run) return mountEntity_->SetPosition(Position());
  // For a rider who is put back the flag is already false. He goes through the same steps up to
  // the Mount mode, but the mount's effect isn't started a second time.
  const bool isNew = std::exchange(mountStateDirty_, false);
  mountEntity_->EnableNavmeshSnapping();
  mountEntity_->SetOrient(Orient(), true);
  mountEntity_->SetupFootStep();
  EnableMovementMode(MovementMode::Mount);
  SetMovementMode(MovementMode::Mount);
  if (!isNew) return;
  auto row = ConfigManager::Get<MountAttributeCfgLoader>()->GetConfig(mountEntity_->ConfigID());
  auto skin = ConfigManager::Get<MountSkinCfgLoader>()->GetConfig(mountEntity_->ConfigID());
  if (const int effect = row ? row->MountEffect : skin ? ParseInt(skin->MountEffect) : 0)
    mountEffectObject_ = EffectManager::Play(effect, this, Ref<Node>(mountEntity_->node));
}

void PlayerEntity::StayInSaddle() {
  // While mountStateDirty_ is set the player hasn't mounted yet, so he must not be bound to the
  // saddle.
  if (!mountEntity_ || mountStateDirty_) return;
  mountEntity_->StopMove();
  mountEntity_->SetPosition(Position());
  SitOn(*this, mountEntity_->ConfigID());
  if (Ref<Node> saddle = mountEntity_->MountingPoint()) BindAvatarTo(saddle, true, false);
}

void PlayerEntity::SetCameralookHeight(float height) {
  lookAtHeight_ = height;
  if (IsMainPlayer()) PlayerView::Get()->SetLookAtHeight(height);
}

// ---- the pet

void PlayerEntity::CreatePetEntity(int pet) {
  DestroyPetEntity();
  // The old pet is gone by now, so an ID below 1 simply leaves the player without one.
  auto row = pet < 1 ? nullptr : ConfigManager::Get<CommonModelCfgLoader>()->GetConfig(pet);
  if (!row) return;
  Ref<NetObject> object = NetObjectManager::CreateClientObject(row->ID);
  // These properties are set before the entity is made from the object, so that it can find them
  // from the start.
  object->SetPropBool(prop::PetMovement, true);
  object->SetPropString("Script", row->Script);
  petEntity_ = MakeCompanion<PetEntity>(*this, object, "Failed to create petEntity {0}");
  if (petEntity_) petEntity_->PetMaster(this);
}
void PlayerEntity::DestroyPetEntity() {
  if (Ref<PetEntity> pet = std::exchange(petEntity_, nullptr)) pet->Remove();
}
