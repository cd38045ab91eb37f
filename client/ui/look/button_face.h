#pragma once
#include "platform/widgets/graphic.h"

class LayoutGroup;
class Selectable;

// Moves the content of a button down with its face while it is pressed, and gives it the colour of the button's state:
// normal, disabled or selected.
class ButtonFace : public Component {
 public:
  FIELD(Refs<Graphic>, tinted);
  FIELD(Color, color);
  FIELD(Color, disabledColor);
  FIELD(Color, selectedColor);
  // How far it moves when pressed; at other times, the layout keeps that much space free below the button.
  FIELD(float, depth);

 protected:
  void OnEnable() override;
  void OnLateUpdate() override;

 private:
  enum class State { None, Normal, Pressed, Disabled, Selected };
  State StateNow() const;
  void Show(State state);
  Ref<Selectable> button_;
  State shown_ = State::None;
};
