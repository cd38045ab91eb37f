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
  std::optional<Vec3> FreePlace(Vec3 wanted) const;
  void LookAhead(bool follows, Vec3 place);
  Ref<PlayerEntity> petMaster_;
  bool isLeftBehind_ = false;  // hidden while its master leaps through the air, or is hidden himself
  std::optional<Vec3> aside_;  // where it goes first: round a corner, or out of somebody's way
  float untilLook_ = 0;
  Skin skin_{"skin"};
};
