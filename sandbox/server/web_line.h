#pragma once
#include <deque>
#include <string>

#include "sandbox/server/line.h"

namespace sandbox {
class World;

// Voice messages of players. Each recording has an address that can't be guessed. The oldest ones are deleted.
struct Voices {
  struct Recording {
    std::string name, sound;  // name: such as "/voices/1000000007_SECRET.ogg", also its file in the folder `data`
  };
  std::deque<Recording> recordings;  // the oldest first
  int port = 0;
  std::string data;  // "" if the world isn't saved
  void Restore(const std::string& folder);  // chats are saved, so their recordings must be there after a restart, too
  const std::string& Add(std::string sound);  // returns its name
};

// A connection to the server's web service, for one request:
//   POST /voices  keeps a recording and returns its address
//   GET ADDRESS   returns a recording
//   POST /orders  says that the channel has received the payment for an order
// A web page can't send these types of content by itself, so no page in a browser can misuse the service.
class WebLine : public Line {
 public:
  WebLine(int handle, World& world, Voices& voices) : Line(handle), world_(world), voices_(voices) {}

 private:
  void OnReceived(std::span<const uint8_t> bytes) override;
  void Answer(const std::string& status, const std::string& body = "");
  World& world_;
  Voices& voices_;
  std::string received_;
};

}  // namespace sandbox
