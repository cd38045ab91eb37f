#pragma once
#include "platform/draw/renderer.h"

// Grows the filling of a warning on the ground until the blow lands. Whoever warns sets the values and
// calls Replay; the effect itself ends the show.
class AlertEffectHelper : public Component {
 public:
  Color color{1, 0, 0, 1};
  float alertTime = 3, fadeoutTime = 2;  // seconds until it is full, and that it stays so
  float radius = 0.5f;                   // metres
  void Replay();

 private:
  void OnUpdate() override;
  Ref<Material> material_;  // of the first renderer below, which is as large as the circle
  Ref<Node> circle_;
  float elapsed_ = 0;
  bool playing_ = false;
};
