#pragma once  // To let taps that were meant for what stood there before reach nothing; panels and vanished buttons do it by themselves: UnmeantTaps
#include <array>

#include "platform/scene/node.h"

class Graphic;

// Fingers aim at what was there a moment ago. A tap on something that has just opened or changed, or where something
// has just gone, was meant for what the player saw before: for that moment such taps reach nothing, nor does the lift
// of a finger that was there before. Clicks from code do. So a button takes taps only once it has stood there for a
// moment, with these words and this price. Windows, buttons (see Standing), rows of lists and prices say by themselves
// what has changed.
//
// Many tap again within a second, when a tap seems not to have worked. So a button that has come, moved or changed
// where a finger has just tapped is read for a second first, see NeedsReading; one that means the same as before isn't.
class UnmeantTaps {
 public:
  static constexpr float moment = 0.4f;  // seconds: nobody has seen, understood and tapped earlier
  static constexpr float reading = 1;    // nor read

  static void IgnoreOn(const Ref<Node>& node, float seconds = moment);       // and all below it
  static void AcceptOn(const Ref<Node>& node);         // all the same, since it stops what would go on
  // A text had these words. The button that it stands on means something else if it has others when they are looked at:
  // once a frame, and at each tap.
  static void HasSaid(const Ref<Graphic>& text, std::string words);
  static void LookAtWords();
  static void IgnoreIn(const Box2& area, float seconds = moment);            // pixels of the screen
  static void HasGone(const Ref<Node>& button);  // its place takes none either, unless it comes back at once
  // A tap on it has cost something, and it has gone with that: whoever taps on there still means it, until he has
  // rested or moved his finger.
  static void HasGonePaid(const Ref<Node>& button);
  // what took taps everywhere has gone: the world behind it rests, buttons don't
  static void IgnoreOnGround(float seconds = moment);
  static bool IgnoresGround();
  static bool Ignores(const Ref<Node>& under, Vec2 position);
  // A finger comes down: whether it reaches nothing there. Who taps on without a rest hasn't looked yet: so do the
  // pauses, for a while.
  static bool IgnoresTap(const Ref<Node>& under, Vec2 position);

  // The part "button" does, unless it says "reading="; so does whatever else costs something.
  static void NeedsReading(const Ref<Node>& button, bool needs = true);

  // Whoever taps on and on a button means what it does with each tap, and knows that its price rises a little.
  static void NoteClick(const Ref<Node>& button);
  static bool IsRepeated(const Ref<Node>& button);
};

// Whether a button has stood where it is. One that appears takes no taps yet, nor does one that jumps: rows have moved
// up, a sign has come beside it. Eyes follow what slides, and what is only shown anew.
class Standing {
 public:
  void Appears(const Ref<Node>& button);
  void Goes(const Ref<Node>& button);
  void Look(const Ref<Node>& button);  // every frame

 private:
  double shownAt_ = -1, hiddenAt_ = -1;  // in real seconds
  int stamp_ = 0;  // of its place
  std::array<Vec3, 4> corners_{};  // in the world
};
