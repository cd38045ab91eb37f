#pragma once
#include "entity/movement/movement_controller.h"

class MountEntity;

// For a rider: the mount walks, and the rider sits on its saddle. The server's messages about the rider's movement
// apply to the mount.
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

// Shows how a rider sits on the mount with this config ID. 0: not riding.
void SitOn(BaseEntity& rider, int mount);
