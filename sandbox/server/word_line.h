#pragma once
#include <string>

#include "sandbox/server/line.h"
#include "sandbox/world/world.h"

namespace sandbox {

// A text command, said by the player who came into the world last.
std::string SayAsLatest(World& world, const std::string& words);

// A connection for text commands: a line each, answered by lines and an empty one.
class WordLine : public Line {
 public:
  WordLine(int handle, World& world) : Line(handle), world_(world) {}

 private:
  void OnReceived(std::span<const uint8_t> bytes) override;
  World& world_;
  std::string received_;
};

}  // namespace sandbox
