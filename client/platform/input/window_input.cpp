#include "platform/input/window_input.h"

#include "platform/input/input.h"

static void PassPointer(const WindowEvent& event, Input::Phase phase) {
  static bool mouseIsDown = false;
  if (event.pointer == Input::mouse) {
    if (phase != Input::Phase::Move && event.button != 0) return;  // the game uses only the main button
    if (phase == Input::Phase::Move && !mouseIsDown) phase = Input::Phase::Hover;
    else mouseIsDown = phase != Input::Phase::Up;
  }
  Input::Finger(event.pointer, phase, event.at.x, event.at.y);
}

std::vector<WindowEvent> PassInputOn(Window& window) {
  using Kind = WindowEvent::Kind;
  static std::optional<Box2> shown;
  static std::string unfinished;  // what the input method is composing
  if (!unfinished.empty() && Input::ComposingText().empty()) {  // the field has taken it, so it mustn't come again
    unfinished.clear();
    shown.reset();
    window.SetTyping(std::nullopt);
  }
  // Comes first, because the next keys are meant for that area.
  if (std::optional<Box2> area = Input::TextArea(); area != shown) {
    shown = area;
    window.SetTyping(area);
    if (!area) Input::Composing("");
  }
  std::vector<WindowEvent> others;
  for (WindowEvent& event : window.TakeEvents()) {
    if (event.kind == Kind::PointerDown) PassPointer(event, Input::Phase::Down);
    else if (event.kind == Kind::PointerMove) PassPointer(event, Input::Phase::Move);
    else if (event.kind == Kind::PointerUp) PassPointer(event, Input::Phase::Up);
    else if (event.kind == Kind::Scroll) Input::Wheel(event.delta.x, event.delta.y);
    else if (event.kind == Kind::KeyDown) Input::Key(event.text, true, event.place);
    else if (event.kind == Kind::KeyUp) Input::Key(event.text, false, event.place);
    else if (event.kind == Kind::Text) Input::Text(event.text);
    else if (event.kind == Kind::Composing) Input::Composing(unfinished = event.text);
    else others.push_back(event);
    // Release all touches, such as a held button or joystick.
    if (event.kind == Kind::Hidden || event.kind == Kind::FocusLost)
      for (const Input::Touch& touch : Input::Touches())
        Input::Finger(touch.id, Input::Phase::Cancel, touch.position.x, touch.position.y);
  }
  return others;
}
