#pragma once
#include <vector>

// The sound of the whole game. Each step mixes the sound of its frame, so the result depends on the frames alone.
// Without a sound card, sounds last as long as usual but can't be heard. Tests run that way. Main thread.
class Audio {
 public:
  static void Open();  // opens the sound card in the background, because that takes a moment
  static void Close();
  static void Step();  // for the frame loop, after everything has moved to where it will be drawn
  static void Stop();  // ends all sounds and fades, and resets the mixer to full volume

  // The sound that the last step mixed without a card: left, right, left, right ..., 44,100 pairs a second.
  static const std::vector<float>& Mixed();
};
