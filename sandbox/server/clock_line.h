#pragma once
#include <string>

#include "sandbox/server/line.h"

namespace sandbox {

// Whoever shares the server's clock, see SharedClock: one line of text asks for the next frame, another one grants it.
//   a game   the port of its connection to the server, how many bytes it has sent there,
//            and its frames since it last asked
//   answer   the time in milliseconds, how many bytes have been sent to the game (-1: the connection has ended),
//            and in how many frames more the server will have nothing to say
//
//   "hand 5" gives games their commands, between the frames, after all have ended theirs: each fifth time
class ClockLine : public Line {
 public:
  using Line::Line;
  bool HasSpoken() const { return spoken_; }
  bool IsHand() const { return isHand_; }
  bool Rests() const { return rests_; }   // it has ended its frame, or its turn
  int gamePort = 0, frames = 0;  // of a game; the frames of a hand are those until its turn
  int64_t gameBytes = 0;
  void Begin(const std::string& answer);

 private:
  void OnReceived(std::span<const uint8_t> bytes) override;
  std::string received_;
  bool spoken_ = false, isHand_ = false, rests_ = false;
};

}  // namespace sandbox
