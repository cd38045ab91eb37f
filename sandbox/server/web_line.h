#pragma once
#include <deque>
#include <string>

#include "sandbox/server/line.h"

namespace sandbox {
class World;

// What players have said: each recording has an address of its own, which nobody guesses. The oldest ones go.
struct Voices {
  struct Recording {
    std::string name, sound;
  };
  std::deque<Recording> recordings;
  int port = 0;
};

// A connection of the server's web service, a request each: POST /voices keeps a recording and answers with its
// address;
// GET fetches one. POST /orders tells that the channel has taken the payment for an order. No page in a browser can
// send these kinds of content by itself.
class WebLine : public Line {
 public:
  WebLine(int handle, World& world, Voices& voices) : Line(handle), world_(world), voices_(voices) {}

 private:
  void OnReceived(std::span<const uint8_t> bytes) override;
  void Answer(const std::string& status, const std::string& body = "");
  std::string Keep(std::string sound);
  World& world_;
  Voices& voices_;
  std::string received_;
};

}  // namespace sandbox
