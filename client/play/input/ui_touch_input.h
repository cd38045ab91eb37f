#pragma once
#include "platform/scene/rect.h"
#include "platform/widgets/pointer.h"

// The area of the screen where fingers reach the world: by taps, by holding a finger, and by zooming with two fingers.
class UITouchInput : public Component, public PointerReceiver {
 public:
  PointerKinds Receives() const override {
    return {PointerKind::Down, PointerKind::Up, PointerKind::Click, PointerKind::Scroll};
  }
  void OnPointer(PointerKind kind, PointerEvent& event) override;

  // Moves the player with A, D, W and S, unless a panel with a text field is open.
  static void KeyboardEntry();

 private:
  void OnUpdate() override;
  void OnDisable() override;
  void Press(const PointerEvent& event);
  void Lift(const PointerEvent& event);
  float Pinched();
  Routine DoPointerDown();

  std::vector<int> fingers_;  // the latest two fingers on this area, the older one first
  float previousDistance_ = 0, scrolled_ = 0;
  bool isjoystick_ = false;  // a finger was held, so it isn't a click
};
