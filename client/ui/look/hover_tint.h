#pragma once
#include "platform/widgets/graphic.h"
#include "platform/widgets/pointer.h"

// Makes the graphic of its node a little darker while the mouse is over it and can press it. Fingers don't hover.
class HoverTint : public Component, public PointerReceiver {
 public:
  FIELD(Color, tint, 0.93f, 0.93f, 0.92f, 1);
  PointerKinds Receives() const override { return {PointerKind::Enter, PointerKind::Exit}; }
  void OnPointer(PointerKind kind, PointerEvent& event) override;

 protected:
  void OnDisable() override { Show(false); }

 private:
  void Show(bool hovered);
};
