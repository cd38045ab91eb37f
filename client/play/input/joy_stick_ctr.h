#pragma once
#include "platform/scene/rect.h"
#include "platform/widgets/pointer.h"

// The area of the screen where a thumb moves the main player. The joystick appears under the thumb, and its knob
// follows the thumb within the base.
class JoyStickCtr : public Component, public PointerReceiver {
 public:
  FIELD(Ref<Rect>, joy);    // the base
  FIELD(Ref<Rect>, stick);  // the knob

  static void ResetPos();  // releases the current joystick
  void ResetValue();

  PointerKinds Receives() const override { return {PointerKind::Down, PointerKind::Drag, PointerKind::Up}; }
  void OnPointer(PointerKind kind, PointerEvent& event) override;

 private:
  void OnCreate() override;
  void OnDisable() override;
  void Press(const PointerEvent& event);
  void Steer(const PointerEvent& event);
  void LetGo();
  static Routine ResetAutoMationLabel();

  Vec2 basePosition_{0};
  bool isHeld_ = false;
};
