#pragma once
#include "entity/base/base_entity.h"
#include "entity/looks/skin.h"

class PlayerEntity;

// A pet or dragon. One that a player leads follows him by itself.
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
  bool isLeftBehind_ = false;  // hidden while its master leaps through the air, or is hidden himself
  Skin skin_{"skin"};
};
