#pragma once
#include "platform/scene/rect.h"
#include "platform/widgets/pointer.h"

// The part of the screen where a thumb steers the main player. The stick comes to wherever the thumb lands,
// and its knob follows it within the circle of its base.
class JoyStickCtr : public Component, public PointerReceiver {
 public:
  FIELD(Ref<Rect>, joy);    // the base
  FIELD(Ref<Rect>, stick);  // the knob

  static void ResetPos();  // of whichever there is: lets go
  void ResetValue();

  PointerKinds Receives() const override { return {PointerKind::Down, PointerKind::Drag, PointerKind::Up}; }
  void OnPointer(PointerKind kind, PointerEvent& event) override;

 private:
  void OnCreate() override;
  void OnDisable() override { isHeld_ ? LetGo() : ResetValue(); }  // a book hides it under the thumb
  void Press(const PointerEvent& event);
  void Steer(const PointerEvent& event);
  void LetGo();
  static Routine ResetAutoMationLabel();

  Vec2 basePosition_{0};
  bool isHeld_ = false;
};
