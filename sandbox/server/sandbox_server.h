#pragma once
#include <functional>
#include <memory>
#include <stdexcept>
#include <string>

namespace sandbox {
class World;

// The game server for this machine, for players who try the game and for tests. It listens only on 127.0.0.1. Without a
// folder for its data, each start begins a new world.
//
//   port       where clients sign in
//   crossPort  the same server once more, as the cross server that players visit
//   wordPort   server commands, one a line. The answer is some lines and an empty one; see "help". A command acts on
//              the player who came last, or on another one: "as ROLE ..."
//   voicePort  the voice service, where clients leave recordings for each other
//   clockPort  with `games`: the clock that the server shares with them, see ClockLine
struct Settings {
  int port = 0, crossPort = 0, wordPort = 0, voicePort = 0, clockPort = 0;  // 0: any free port
  // Time begins when that many games share the clock, always on the same day. Until then only the server command
  // "clock" moves it. 0: the time of this machine.
  int games = 0;
  int zone = 0;  // seconds by which the server's local time is ahead of UTC
  std::string content = "content";
  std::string data;  // folder for accounts and characters; see Saves
  std::string traffic;  // file for a readable log of all messages, "-" for standard output
};

struct PortTaken : std::runtime_error {
  using runtime_error::runtime_error;
};

class SandboxServer {
 public:
  // Throws PortTaken, or an error if two handlers answer the same request.
  explicit SandboxServer(Settings settings = {});
  ~SandboxServer();  // closes all connections
  int Port() const, CrossPort() const, WordPort() const, VoicePort() const, ClockPort() const;

  std::string Say(const std::string& words);  // runs a server command and returns its answer
  void With(const std::function<void(World&)>& step);  // runs `step` on the server's thread and waits for it

 private:
  class Loop;
  std::unique_ptr<Loop> loop_;
};

}  // namespace sandbox
