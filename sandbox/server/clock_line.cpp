/*
 * Collects text until a line is complete, reads a game's or a hand's request from it, and then
 * rests until Begin sends the answer that lets the next frame or turn start.
 */
#include "sandbox/server/clock_line.h"

#include "base/text.h"

namespace sandbox {

void ClockLine::OnReceived(std::span<const uint8_t> bytes) {
  received_.append(bytes.begin(), bytes.end());
  if (!received_.ends_with('\n')) {
    // An unfinished line longer than 64 bytes ends the connection.
    if (received_.size() > 64) Disconnect();
    return;
  }
  const auto words = Split(Trim(received_), ' ');
  isHand_ = words[0] == "hand";
  if (isHand_) frames = words.size() > 1 ? ParseInt(words[1]) : 1;
  else if (words.size() == 3) {
    gamePort = ParseInt(words[0]);
    gameBytes = ParseLong(words[1]);
    frames = ParseInt(words[2]);
  }
  spoken_ = rests_ = true;
  received_.clear();
}

void ClockLine::Begin(const std::string& answer) {
  rests_ = false;
  SendBytes({answer.begin(), answer.end()}, 0);
}

}  // namespace sandbox
