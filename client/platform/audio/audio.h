#pragma once
#include <vector>

// The sound of the whole game. The sound card is open by the first sound at the latest. Where there is none,
// one line in the log says so, and sounds last as long as they should but nobody hears them.
// Main thread.
class Audio {
 public:
  // No sound card from now on: every step mixes the sound of its frame instead, so what is heard
  // depends on the frames alone. For tests and for runs without a window; before the first sound.
  static void UseLoopback();
  // What the last step has mixed there: left, right, left, right ..., 44,100 pairs a second.
  static const std::vector<float>& Mixed();

  static void Open();  // the sound card, which takes a moment, while the game goes on
  static void Step();  // for the frame loop, once everything stands where it will be drawn
  static void Stop();  // ends all sounds and fades, and puts the mixer back to full volume
};
