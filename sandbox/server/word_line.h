#pragma once
#include <string>

#include "sandbox/server/line.h"
#include "sandbox/world/world.h"

namespace sandbox {

// Runs a server command for the player who came into the world last.
std::string SayAsLatest(World& world, const std::string& words);

// A connection for server commands, one a line. The answer is some lines and an empty one.
class WordLine : public Line {
 public:
  WordLine(int handle, World& world) : Line(handle), world_(world) {}

 private:
  void OnReceived(std::span<const uint8_t> bytes) override;
  World& world_;
  std::string received_;
};

}  // namespace sandbox
