#pragma once
#include "platform/scene/rect.h"
#include "platform/widgets/pointer.h"

// The part of the screen where a thumb steers the main player. The stick comes to wherever the thumb lands,
// and its knob follows it within the circle of its base, whatever other fingers do. A tap goes to the world behind it.
class JoyStickCtr : public Component, public PointerReceiver {
 public:
  FIELD(Ref<Rect>, joy);    // the base
  FIELD(Ref<Rect>, stick);  // the knob

  static void ResetPos();  // of whichever there is: lets go
  static bool MaySteer();  // not while he passes on his strength, which he is told
  void ResetValue();
  bool HidesGround(Vec2 position) const;  // a tap there isn't for the ground behind it

  PointerKinds Receives() const override { return {PointerKind::Down, PointerKind::Drag, PointerKind::Up}; }
  void OnPointer(PointerKind kind, PointerEvent& event) override;

 private:
  void OnCreate() override;
  void OnDisable() override { ResetValue(); }
  void Press(PointerEvent& event, Vec2 position);
  void Steer(const PointerEvent& event);
  void LetGo();
  void Tap(Vec2 position);
  Routine ResetAutoMationLabel();

  Vec2 basePosition_{0};
  Weak<PointerEvent> thumb_;  // that holds it
};
