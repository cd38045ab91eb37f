#pragma once
#include "entity/base/base_entity.h"
#include "entity/looks/skin.h"

class PlayerEntity;

// A pet or dragon. It follows its master by itself.
class PetEntity : public BaseEntity {
 public:
  Ref<PlayerEntity> PetMaster() const { return petMaster_; }
  void PetMaster(Ref<PlayerEntity> master) { petMaster_ = std::move(master); }

 protected:
  Routine OnSetupAvatar() override;
  void OnSetupLayer() override;
  Routine OnSetupController() override;
  void OnSetupMovementMode() override;
  void OnSetupShadowQuality() override;
  void OnReady() override;
  void OnReadyUpdate() override;

 private:
  void RefreshPetPosition();
  Ref<PlayerEntity> petMaster_;
  bool isLeftBehind_ = false;  // hidden, because its master is hidden or leaps through the air
  Skin skin_{"skin"};
};
