#pragma once
#include "entity/movement/movement_controller.h"

class MountEntity;

// On a mount: that one walks, and its rider sits on its saddle. What is said of the rider's way is said of
// the mount.
class EntityMountMovement : public EntityMovementBase {
 public:
  void OnEnter() override;
  void OnExit() override;
  void Update() override;
  void MoveTo(Vec3 destination) override;
  void StopMove() override;
  bool OnSerialize(QuickVarList& data) override;
  void OnDeserialize(QuickVarList& data) override;
  void OnDeserializeRelocate(const SomebodyIsPut& put) override;
  void OnDeserializeRotate(const SomebodyTurns& turn) override;

 private:
  Ref<MountEntity> mountEntity_;
};

// How one sits on something of that config id; 0: not at all.
void SitOn(BaseEntity& rider, int mount);
