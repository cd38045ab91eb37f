#pragma once
#include <string>

#include "sandbox/server/line.h"

namespace sandbox {

// The connection of a program that shares the server's clock, see SharedClock. It asks for the next frame with a line
// of text, and the server grants the frame with another line.
//   a game says      the port of its connection to the server, how many bytes it has sent there,
//                    and its frames since it last asked
//   the answer says  the time in milliseconds, how many bytes were sent to the game (-1: the connection has ended),
//                    and for how many more frames the server will have nothing to send
//
// A hand is a program that gives games their commands. Its turn comes when all games have ended a frame. "hand 5" asks
// for every fifth turn.
class ClockLine : public Line {
 public:
  using Line::Line;
  bool HasSpoken() const { return spoken_; }
  bool IsHand() const { return isHand_; }
  bool Rests() const { return rests_; }   // true once it has ended its frame, or its turn
  int gamePort = 0, frames = 0;  // for a hand, `frames` counts down to its turn
  int64_t gameBytes = 0;
  void Begin(const std::string& answer);

 private:
  void OnReceived(std::span<const uint8_t> bytes) override;
  std::string received_;
  bool spoken_ = false, isHand_ = false, rests_ = false;
};

}  // namespace sandbox
