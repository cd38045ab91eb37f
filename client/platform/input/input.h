#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/math.h"

// All that a player does with fingers, mouse and keys. The window and scripts hand it in here; it
// takes effect when the next frame begins (Pointers::Deliver), for pointer events and for whoever
// asks below. Places are pixels of the player's picture, from its lower left corner.
class Input {
 public:
  enum class Phase { Down, Move, Up, Cancel, Hover };  // Hover: the mouse moves with no button pressed
  static constexpr int mouse = 0;  // the mouse is a finger too; other fingers have other numbers

  static void Finger(int id, Phase phase, float x, float y);
  static void Wheel(float x, float y);  // in steps; up and right are positive; where the mouse is
  static void Key(std::string_view name, bool down);  // "A", "Return", "Left Ctrl": as SDL names them
  static void Text(std::string_view typed);           // what keys or an input method have written
  static void Composing(std::string_view text);       // what an input method has not settled yet

  // ---- the state in this frame

  struct Touch {
    int id;
    Phase phase;
    Vec2 position, delta;  // delta: since the last frame
  };
  static const std::vector<Touch>& Touches();  // fingers that are down, and those lifted in this frame
  static std::optional<Touch> FindTouch(int id);

  static bool IsHeld(std::string_view key);
  static bool WentDown(std::string_view key);  // in this frame
  static bool WentUp(std::string_view key);

  struct Typing {  // a key or a text
    std::string key, text;
    bool shift = false, control = false;  // held with it, however short
    bool composes = false;                // the key is the input method's, which is at work on a text
  };
  static const std::vector<Typing>& Typed();  // in the order of typing; a held key comes again and again
  static const std::string& ComposingText();

  // Where text is being entered, in pixels: the window shows a keyboard or an input method there.
  static void SetTextArea(std::optional<Box2> area);
  static const std::optional<Box2>& TextArea();

  // ---- for the frame loop

  struct Event {
    enum class Kind { Finger, Wheel } kind;
    int id;
    Phase phase;
    Vec2 place;  // of a wheel: its steps
  };
  static std::vector<Event> NextFrame();  // what fingers did since the last call, in order
};
