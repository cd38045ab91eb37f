#pragma once
#include "platform/draw/camera.h"

class BaseEntity;
class PlayerEntity;

// Whoever stands between the camera and the player gets thin, the more the better he covers him: but not whom the player
// speaks with, nor whom he fights.
class PeopleBeforePlayer {
 public:
  Ref<BaseEntity> partner;  // in a talk
  void ThinOut(const Camera& camera, PlayerEntity& player);  // every frame
  void End();

 private:
  std::vector<Ref<BaseEntity>> thin_;
};
