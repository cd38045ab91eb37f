#pragma once
#include "entity/players/player_entity.h"
#include "play/cameras/free_cam_third_person_controller.h"

// The stage where the player tries on looks. A copy of the player stands in the same place, everybody else is hidden,
// and the camera moves to it. Only the copy wears the tried looks. When this object is destroyed, all others appear
// again and the camera returns.
class FittingStage {
 public:
  FittingStage();
  ~FittingStage();
  FittingStage(const FittingStage&) = delete;

  const Ref<NetObject>& Look() const { return look_; }  // the object whose properties dress the copy
  void Show(bool copy);        // without the copy, its companions stay visible
  void Hold(int weapon);       // the copy holds the weapon in the weapon's own style; 0: like the player
  void Ride(int mount);        // 0: on foot

  void Frame();                // shows the whole figure from slightly above
  void Near(bool near);
  void Turn(float degrees);

 private:
  void TakeStance();
  Ref<FreeCamThirdPersonController> camera_ = FreeCamThirdPersonController::OfMainPlayer();
  const Orbit before_ = camera_ ? Orbit(*camera_) : Orbit();
  Ref<NetObject> player_, look_;
  Ref<PlayerEntity> copy_;
  std::string stance_;         // the stance for the held weapon, which the copy takes when it is visible
};
