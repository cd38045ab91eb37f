#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/math.h"

// Input from fingers, mouse and keys. The window and scripts report it here. It takes effect at the start of the next
// frame (Pointers::Deliver), as pointer events and for the queries below. Places are pixels of the player's picture,
// from its lower left corner.
class Input {
 public:
  enum class Phase { Down, Move, Up, Cancel, Hover };  // Hover: the mouse moves without a pressed button
  static constexpr int mouse = 0;  // the mouse counts as finger 0

  static void Finger(int id, Phase phase, float x, float y);
  static void Wheel(float x, float y);  // in steps, at the mouse's place; up and right are positive
  // Names as in SDL: "A", "Return", "Left Ctrl". `place` is the key's name on a US keyboard, if it has another one there.
  static void Key(std::string_view name, bool down, std::string_view place = {});
  static void Text(std::string_view typed);      // text from the keyboard or an input method
  static void Composing(std::string_view text);  // unfinished text of an input method

  // ---- the state in this frame: Touches, IsHeld, Typed

  struct Touch {
    int id;
    Phase phase;
    Vec2 position, delta;  // delta: movement since the last frame
  };
  static const std::vector<Touch>& Touches();  // fingers that are down, or were lifted in this frame
  static std::optional<Touch> FindTouch(int id);

  // These go by the key's place, so W, A, S and D lie together on each keyboard.
  static bool IsHeld(std::string_view key);
  static bool WentDown(std::string_view key);  // in this frame
  static bool WentUp(std::string_view key);

  struct Typing {  // a pressed key or an entered text
    std::string key, text;
    bool shift = false, control = false;  // held at that moment
    bool composes = false;                // the key belongs to an input method that is composing text
  };
  static const std::vector<Typing>& Typed();  // in order; a held key repeats
  static const std::string& ComposingText();
  static bool IsForText();  // the keys of this frame belong to a text field, even if one of them has just closed it

  // The place where text is entered, in pixels. The window shows its keyboard or input method there.
  static void SetTextArea(std::optional<Box2> area);
  static const std::optional<Box2>& TextArea();

  // ---- for the frame loop: NextFrame

  struct Event {
    enum class Kind { Finger, Wheel } kind;
    int id;
    Phase phase;
    Vec2 place;  // for the wheel: its steps
  };
  static std::vector<Event> NextFrame();  // returns finger and wheel events since the last call, in order
};
