#pragma once
#include <deque>
#include <string>

#include "sandbox/server/line.h"

namespace sandbox {

// What players have said: each recording has an address of its own, which nobody guesses. The oldest ones go.
struct Voices {
  struct Recording { std::string name, sound; };
  std::deque<Recording> recordings;
  int port = 0;
};

// A connection of the voice service, a request each: POST /voices keeps a recording and answers with its address;
// GET fetches one.
class VoiceLine : public Line {
 public:
  VoiceLine(int handle, Voices& voices) : Line(handle), voices_(voices) {}

 private:
  void OnReceived(std::span<const uint8_t> bytes) override;
  void Answer(const std::string& status, const std::string& body = "");
  std::string Keep(std::string sound);
  Voices& voices_;
  std::string received_;
};

}  // namespace sandbox
