#pragma once
#include <functional>
#include <memory>
#include <stdexcept>
#include <string>

namespace sandbox {
class World;

// The game server for this machine: newcomers play on it, and tests drive it. It listens on 127.0.0.1
// alone. Without a folder for its data, a fresh start is a fresh world.
//
//   port       where clients sign in
//   crossPort  the same server as another one, which players are sent to for a while
//   wordPort   text commands: a line each, answered by lines and an empty one; see "help". They are said
//              by the player who came last, or by another: "as ROLE ..."
//   voicePort  the voice service, where clients leave recordings for one another
//   clockPort  with `games`: the clock that it shares with them, see ClockLine
struct Settings {
  int port = 0, crossPort = 0, wordPort = 0, voicePort = 0, clockPort = 0;  // 0: any free one
  // time begins when so many games share the clock, always on the same day; until then only the word "clock" moves it.
  // 0: the time of this machine
  int games = 0;
  int zone = 0;  // seconds that its local time is ahead of UTC
  std::string content = "content";
  std::string data;  // folder where accounts and characters last; see Saves
  std::string traffic;  // file for a readable dump of what is said, "-" for standard output
};

struct PortTaken : std::runtime_error {
  using runtime_error::runtime_error;
};

class SandboxServer {
 public:
  explicit SandboxServer(Settings settings = {});  // throws PortTaken, and for two answers to the same
  ~SandboxServer();  // all connections end
  int Port() const, CrossPort() const, WordPort() const, VoicePort() const, ClockPort() const;

  std::string Say(const std::string& words);  // a text command, with what it has to say
  void With(const std::function<void(World&)>& step);  // runs on the server's thread; returns afterwards

 private:
  class Loop;
  std::unique_ptr<Loop> loop_;
};

}  // namespace sandbox
