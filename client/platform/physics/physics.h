#pragma once
#include <optional>

#include "platform/physics/collider.h"

// Questions to the solid world. Masks are bits of node layers (LayerMask); all layers by default.
class Physics {
 public:
  struct Hit {
    Ref<Collider> collider;
    Vec3 point{0}, normal{0};
    float distance = 0;
    Node* node() const { return collider->node; }
  };
  enum class Triggers { Ignore, Hit };

  // The nearest hit. A collider that the ray starts inside of does not count.
  static std::optional<Hit> Ray(
      Vec3 from, Vec3 direction, float distance, unsigned mask = ~0u, Triggers triggers = Triggers::Ignore);
  // nearest first
  static std::vector<Hit> RayAll(
      Vec3 from, Vec3 direction, float distance, unsigned mask = ~0u, Triggers triggers = Triggers::Ignore);
  static std::optional<Hit> SweepSphere(Vec3 from, float radius, Vec3 direction, float distance, unsigned mask = ~0u);

  // What never moves and reaches into the box: of each collider its triangles there, three corners each.
  static std::vector<std::vector<Vec3>> Surfaces(Vec3 low, Vec3 high, unsigned mask);
  static int Changes();  // how often something that never moves has come or gone

  static void Step();  // by the frame loop: follows the nodes and tells the triggers

  static bool Follow(Collider& collider);  // to where its node is now; whether it had moved

 private:
  static std::vector<Ref<Collider>> InsideOf(Collider& trigger);
};
