#pragma once
#include "entity/players/player_entity.h"
#include "play/cameras/free_cam_third_person_controller.h"

// Where the player tries on looks: a copy of him stands in his place, nobody else is seen, and the camera comes to it.
// What he tries is worn by the copy alone. At its end everybody is back, and the camera returns to where it was.
class FittingStage {
 public:
  FittingStage();
  ~FittingStage();
  FittingStage(const FittingStage&) = delete;

  const Ref<NetObject>& Look() const { return look_; }  // what the copy wears are its properties
  void Show(bool copy);        // without it, what goes along with it still stands there
  void Hold(int weapon);       // in the weapon's own style; 0: as the player does
  void Ride(int mount);        // 0: on foot

  void Frame();                // the whole figure, from a little above
  void Near(bool near);
  void Turn(float degrees);

 private:
  void TakeStance();
  void DrawOverAll();          // him, whatever stands before him: a tree or a house
  Ref<FreeCamThirdPersonController> camera_ = FreeCamThirdPersonController::OfMainPlayer();
  const Orbit before_ = camera_ ? Orbit(*camera_) : Orbit();
  Ref<NetObject> player_, look_;
  Ref<PlayerEntity> copy_;
  Ref<Node> above_;            // the camera that draws him over the world
  std::string stance_;         // of the style that he holds the weapon in: the copy takes it once it is seen
};
