#pragma once
#include <optional>

#include "platform/physics/collider.h"

// Queries about colliders. A mask holds one bit for each node layer (LayerMask). The default is all layers.
class Physics {
 public:
  struct Hit {
    Ref<Collider> collider;
    Vec3 point{0}, normal{0};
    float distance = 0;
    Node* node() const { return collider->node; }
  };
  enum class Triggers { Ignore, Hit };

  // Returns the nearest hit. Colliders that contain the start of the ray are ignored.
  static std::optional<Hit> Ray(
      Vec3 from, Vec3 direction, float distance, unsigned mask = ~0u, Triggers triggers = Triggers::Ignore);
  // Returns all hits, the nearest first.
  static std::vector<Hit> RayAll(
      Vec3 from, Vec3 direction, float distance, unsigned mask = ~0u, Triggers triggers = Triggers::Ignore);
  static std::optional<Hit> SweepSphere(Vec3 from, float radius, Vec3 direction, float distance, unsigned mask = ~0u);

  // Returns the triangles of colliders that never move and touch the box. One list for each collider, with three
  // corners per triangle.
  static std::vector<std::vector<Vec3>> Surfaces(Vec3 low, Vec3 high, unsigned mask);
  static int Changes();  // grows when a collider that never moves appears or disappears

  static void Step();  // for the frame loop: follows the nodes and calls trigger receivers

  static bool Follow(Collider& collider);  // moves the collider to its node's place; true if that has changed

 private:
  static std::vector<Ref<Collider>> InsideOf(Collider& trigger);
};
