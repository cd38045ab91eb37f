#pragma once
#include "entity/base/base_entity.h"

class PlayerEntity;

// A player's mount. The mount walks, and the rider sits on its saddle, see EntityMountMovement.
class MountEntity : public BaseEntity {
 public:
  Ref<PlayerEntity> Owner;
  Ref<Node> MountingPoint() { return FindBindPoint("z_zuo"); }  // the saddle
  float MoveSpeed() const override;

 protected:
  Routine OnSetupAvatar() override;
  void OnSetupLayer() override;
  Routine OnSetupController() override;
  void OnSetupMovementMode() override;
  void OnSetupShadowQuality() override;
  void SetupSkillActions() override { SetSkillActionRecordChange(true); }
  void OnReady() override;
  void OnReadyUpdate() override;

 private:
  void TakeMaterials();
  Ref<EffectObject> effect_;
  bool isHidden_ = false;  // hidden together with its rider
  void OnRemove() override;
};
