/*
 * Compares the button's state with the shown one in each late update, and changes colours and
 * padding only when they differ. OnEnable shows the state again even if it is the same, which
 * leaves the padding alone.
 */
#include "ui/look/button_face.h"

#include "platform/widgets/layout_groups.h"
#include "ui/buttons/trigger_listener.h"

REGISTER(ButtonFace);

void ButtonFace::OnEnable() {
  if (!button_) button_ = node->Get<Selectable>();
  Show(StateNow());
}
void ButtonFace::OnLateUpdate() {
  if (State now = StateNow(); now != shown_) Show(now);
}

ButtonFace::State ButtonFace::StateNow() const {
  if (!button_) return State::Normal;
  if (!button_->interactable) return State::Disabled;
  if (button_->IsPressed()) return State::Pressed;
  Ref<TriggerListener> toggle = button_.As<TriggerListener>();
  return toggle && toggle->Selected() ? State::Selected : State::Normal;
}

void ButtonFace::Show(State state) {
  const State before = std::exchange(shown_, state);
  // A pressed button keeps the colour it had, so a selected one still looks selected while it is
  // held down.
  for (auto& graphic : tinted)
    if (graphic && state != State::Pressed)
      graphic->color = state == State::Disabled ? disabledColor : state == State::Selected ? selectedColor : color;
  Ref<LayoutGroup> layout =
      depth > 0 && (state == State::Pressed) != (before == State::Pressed) ? node->Get<LayoutGroup>() : nullptr;
  if (!layout) return;
  // With a depth of 6, pressing moves 6 from the padding's y to its w and releasing moves it back,
  // so their sum stays the same.
  const float down = state == State::Pressed ? depth : before == State::Pressed ? -depth : 0;
  layout->padding = Vec4(layout->padding->x, layout->padding->y - down, layout->padding->z, layout->padding->w + down);
}
