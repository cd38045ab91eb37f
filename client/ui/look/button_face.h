#pragma once
#include "platform/widgets/graphic.h"

class LayoutGroup;
class Selectable;

// What stands on a button goes down with its face while it is pressed, and has the colour of the button's
// state: as it is, switched off, or selected.
class ButtonFace : public Component {
 public:
  FIELD(Refs<Graphic>, tinted);
  FIELD(Color, color);
  FIELD(Color, disabledColor);
  FIELD(Color, selectedColor);
  FIELD(float, depth);  // of the press; the button's layout keeps as much free below it otherwise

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
