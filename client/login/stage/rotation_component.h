#pragma once
#include "entity/players/player_entity.h"
#include "platform/widgets/pointer.h"

// Turns a character while the player drags across this node.
class RotationComponent : public Component, public PointerReceiver {
 public:
  FIELD(float, speed, 0.005f);  // in radians per pixel
  Ref<PlayerEntity> entity;

  PointerKinds Receives() const override { return {PointerKind::Drag}; }
  void OnPointer(PointerKind, PointerEvent& event) override {
    if (entity) entity->SetOrient(entity->Orient() + event.delta.x * speed, false);
  }
};
