#pragma once  // To let taps that were meant for what stood there before reach nothing; panels and vanished buttons do it by themselves: UnmeantTaps
#include "platform/scene/node.h"

// Fingers aim at what was there a moment ago. A tap on something that has just opened or changed, or where something
// has just gone, was meant for what the player saw before: for that moment such taps reach nothing, nor does the lift
// of a finger that was there before. Clicks from code do. Windows, buttons that appear or say other words, rows of
// lists that show something else and prices say it by themselves.
class UnmeantTaps {
 public:
  static constexpr float moment = 0.4f;  // seconds: nobody has seen, understood and tapped earlier

  static void IgnoreOn(const Ref<Node>& node, float seconds = moment);       // and all below it
  static void AcceptOn(const Ref<Node>& node);         // all the same, since it stops what would go on
  static void SaysOtherWords(const Ref<Node>& text);   // the button that it stands on means something else now
  static void IgnoreIn(const Box2& area, float seconds = moment);            // pixels of the screen
  // what took taps everywhere has gone: the world behind it rests, buttons don't
  static void IgnoreOnGround(float seconds = moment);
  static bool IgnoresGround();
  static bool Ignores(const Ref<Node>& under, Vec2 position);
  static void GoOnIn(Vec2 position);  // who taps on there without a rest hasn't looked yet: so does the pause, for a while
};
