#pragma once
#include "platform/draw/camera.h"

class BaseEntity;
class PlayerEntity;

// Whoever stands between the camera and the player gets thin, the more the better he covers him.
class PeopleBeforePlayer {
 public:
  void ThinOut(const Camera& camera, const PlayerEntity& player);  // every frame
  void End();

 private:
  std::vector<Ref<BaseEntity>> thin_;
};
