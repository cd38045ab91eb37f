#pragma once
#include "login/stage/login_figure.h"
#include "platform/widgets/pointer.h"

// Turns a figure while somebody drags across this node.
class RotationComponent : public Component, public PointerReceiver {
 public:
  FIELD(float, speed, 0.005f);  // radians for each pixel
  Ref<LoginFigure> entity;

  PointerKinds Receives() const override { return {PointerKind::Drag}; }
  void OnPointer(PointerKind, PointerEvent& event) override {
    if (entity) entity->SetOrient(entity->Orient() + event.delta.x * speed);
  }
};
