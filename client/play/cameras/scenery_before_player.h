#pragma once
#include "platform/draw/camera.h"
#include "platform/draw/repeated_mesh.h"

// Roofs, trees and whatever else stands between the camera and the player, or right before the camera, gets thin as a
// whole, and solid again when it is no longer in the way.
class SceneryBeforePlayer {
 public:
  // Every frame; `shown` are the places of people who shall be seen, at their feet, the player first.
  void ThinOut(const Camera& camera, std::span<const Vec3> shown);
  void End();

 private:
  struct Thin {
    RepeatedMesh::Piece piece;
    float share = 0, since = 0;  // seconds since it was in the way
  };
  std::vector<Thin> thin_;
};
