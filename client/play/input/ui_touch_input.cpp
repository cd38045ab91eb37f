/*
 * Turns pointer events on this area into the touch, click and zoom inputs of InputManager, and
 * keys into its movement axes. Press and Lift keep the list of fingers, by which a tap, a hold and
 * a pinch are told apart. Wheel steps are gathered between frames, and OnUpdate hands them on
 * together with the pinch.
 */
#include "play/input/ui_touch_input.h"

#include "core/panels.h"
#include "platform/input/input.h"
#include "play/input/input_manager.h"

REGISTER(UITouchInput);

void UITouchInput::OnPointer(PointerKind kind, PointerEvent& event) {
  // Lift presses the click button and the Click event in the last branch releases it, so Up has to
  // arrive before Click.
  if (kind == PointerKind::Down) Press(event);
  else if (kind == PointerKind::Up) Lift(event);
  else if (kind == PointerKind::Scroll) scrolled_ += event.scroll.y;
  else InputManager::Released(InputManager::clickButtonName);
}

void UITouchInput::Press(const PointerEvent& event) {
  InputManager::Pressed(InputManager::touchScreenName);
  InputManager::lastScreenTouchPosition = event.position;
  // A third finger pushes out the oldest: 1 and 2 become 2 and 3. When finger 1 is lifted later,
  // it is no longer in the list and changes nothing.
  if (fingers_.size() == 2) fingers_.erase(fingers_.begin());
  fingers_.push_back(event.finger);
  // A second finger within 0.1 seconds stops the timer, so the start of a pinch doesn't count as a
  // hold.
  StopRoutine("DoPointerDown");
  if (fingers_.size() == 1) StartRoutine(DoPointerDown(), "DoPointerDown");
}
Routine UITouchInput::DoPointerDown() {
  co_await Seconds(0.1);
  // After a quick tap the list is empty by now, and the tap stays a click.
  if (fingers_.size() == 1) isjoystick_ = true;
}

void UITouchInput::Lift(const PointerEvent& event) {
  std::erase(fingers_, event.finger);
  if (!fingers_.empty()) return;
  InputManager::Released(InputManager::touchScreenName);
  if (!std::exchange(isjoystick_, false)) InputManager::Pressed(InputManager::clickButtonName);
}

// A disabled area may miss the lifting of a finger, so the touch and the zoom are reset here;
// otherwise they would keep their last values.
void UITouchInput::OnDisable() {
  fingers_.clear();
  isjoystick_ = false;
  InputManager::Released(InputManager::touchScreenName);
  InputManager::UpdateAxis(InputManager::zoomAxisName, 0);
}

// ---- zooming with two fingers or the wheel

void UITouchInput::OnUpdate() {
  const float wheel = std::exchange(scrolled_, 0.0f) / 400;  // one metre per step
  InputManager::UpdateAxis(InputManager::zoomAxisName, Pinched() + wheel);
  KeyboardEntry();
}

// Returns how far two fingers have moved apart since the last frame, as a share of this area.
float UITouchInput::Pinched() {
  // Forgetting the distance makes the next pinch start from 0, which gives no zoom in its first
  // frame.
  if (fingers_.size() != 2) return previousDistance_ = 0;
  auto place = [](int finger) {
    auto touch = Input::FindTouch(finger);
    return touch ? touch->position : Vec2(0);
  };
  const float distance = glm::distance(place(fingers_[0]), place(fingers_[1]));
  const float before = std::exchange(previousDistance_, distance);
  const Vec2 size = node->Get<Rect>()->Size();
  // The shorter side is the measure: if the fingers go from 200 to 260 apart on an area of 1200 by
  // 600, the result is 60 / 600 = 0.1.
  return before == 0 ? 0 : (distance - before) / std::min(size.x, size.y);
}

// ---- keys

void UITouchInput::KeyboardEntry() {
  bool types = Input::TextArea().has_value();
  for (auto panel : {"ChatPanel", "FriendChatPanel", "FriendIncreasePanel", "FacadePanel", "FactionShowPanel"})
    types |= bool(GetPanel(panel));
  struct Steers {
    const char* key;
    std::string_view axis;
    float value;
  };
  static constexpr Steers keys[] = {{"W", InputManager::verticalAxisName, 1}, {"S", InputManager::verticalAxisName, -1},
      {"A", InputManager::horizontalAxisName, -1}, {"D", InputManager::horizontalAxisName, 1}};
  for (const Steers& steers : keys) {
    // Letting go resets the axis even while a text field is open. Otherwise a key held when the
    // panel opened would leave the axis set.
    if (!types && Input::IsHeld(steers.key)) InputManager::UpdateAxis(steers.axis, steers.value);
    else if (Input::WentUp(steers.key)) InputManager::UpdateAxis(steers.axis, 0);
  }
}
