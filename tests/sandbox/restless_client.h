#pragma once
#include <random>
#include <set>
#include <string>

#include "sandbox/answers/answers.h"
#include "sandbox/server/sandbox_server.h"
#include "tests/sandbox/wire_client.h"

// A client that sends any request with any values, but no server commands, while an honest player stands next to it. It
// reports a fault if a request costs the honest player something, gives its own player something again and again for
// nothing, or stops half way with something lost or won. If a request crashes the server, this program ends, too. The
// last line of the file `sent` is that request.
//
// The seed decides everything, so the same seed finds the same faults again.
class RestlessClient {
 public:
  RestlessClient(unsigned dice, const std::string& sent);
  ~RestlessClient();
  void Send(int commands);
  const std::vector<std::string>& Findings() const { return findings_; }

 private:
  using Belongings = std::map<std::string, int64_t>;
  struct Sent {
    CLIENT_CUSTOM_MESSAGE_ENUM command{};
    std::vector<Variant> args;
    int at = 0;  // index in commands_
  };
  struct Seen {  // what a request has changed
    Belongings own, others;
    int scene = 0;  // of the honest player
    size_t answer = 0;  // length of the server's messages
  };

  int Below(int limit) { return int(dice_() % unsigned(limit)); }
  bool OneIn(int chance) { return Below(chance) == 0; }
  template <class List>
  const auto& Any(const List& list) {
    return *std::next(list.begin(), Below(int(list.size())));
  }

  void Live();  // changes the player: raises the level, gives items, moves to another place
  void Learn();  // collects IDs and names that exist now
  Variant AnyValue();
  Sent AnyCommand();
  Seen Try(const Sent& sent);
  void Check(const Sent& sent);
  void CheckSize();  // checks how much the server keeps about a player
  void Find(const std::string& what, const Sent& sent);
  void Write(const std::string& line);
  void ReadNumbers();

  std::mt19937 dice_;
  sandbox::SandboxServer server_{{.games = 1}};  // the clock stands still, except for the server command "clock"
  std::unique_ptr<WireClient> client_, honest_;
  std::vector<std::pair<CLIENT_CUSTOM_MESSAGE_ENUM, std::optional<int64_t>>> commands_;
  std::vector<std::vector<int>> tables_;  // the first column of each table
  std::vector<Variant> known_;
  // Requests whose answer had a new length, by their index in commands_.
  std::map<int, std::vector<Sent>> useful_;
  std::set<std::pair<int, int>> answers_;
  std::set<std::string> found_;
  std::vector<std::string> findings_;
  std::vector<std::string> lines_;  // log lines since the latest request
  Seen before_;
  int file_;
};
