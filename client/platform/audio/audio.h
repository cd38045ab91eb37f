#pragma once
#include <vector>

// The sound of the whole game. Where there is no sound card, sounds last as long as they should but nobody hears them:
// every step mixes the sound of its frame, so what is played depends on the frames alone. So it is in tests, which open
// none. Main thread.
class Audio {
 public:
  static void Open();  // the sound card, which takes a moment, while the game goes on
  static void Close();
  static void Step();  // for the frame loop, once everything stands where it will be drawn
  static void Stop();  // ends all sounds and fades, and puts the mixer back to full volume

  // What the last step has mixed without a card: left, right, left, right ..., 44,100 pairs a second.
  static const std::vector<float>& Mixed();
};
