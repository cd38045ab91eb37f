#pragma once
#include "platform/scene/rect.h"
#include "platform/widgets/pointer.h"

// The part of the screen through which fingers reach the world behind it: a tap, a finger that stays, and
// two fingers that zoom.
class UITouchInput : public Component, public PointerReceiver {
 public:
  PointerKinds Receives() const override {
    return {PointerKind::Down, PointerKind::Up, PointerKind::Click, PointerKind::Scroll};
  }
  void OnPointer(PointerKind kind, PointerEvent& event) override;

  // Keys A, D, W and S steer too, unless a panel is open in which one types.
  static void KeyboardEntry();

 private:
  void OnUpdate() override;
  void OnDisable() override;
  void Press(const PointerEvent& event);
  void Lift(const PointerEvent& event);
  float Pinched();
  Routine DoPointerDown();

  std::vector<int> fingers_;  // that are down here: the latest two, the older one first
  float previousDistance_ = 0, scrolled_ = 0;
  bool m_isjoystick_ = false;  // one finger has stayed: no click
};
