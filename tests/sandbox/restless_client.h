#pragma once
#include <random>
#include <set>
#include <string>

#include "sandbox/answers/answers.h"
#include "sandbox/server/sandbox_server.h"
#include "tests/sandbox/wire_client.h"

// A client that sends any command with any arguments, but no text commands, while an honest player stands beside it. A
// finding is whatever costs him something, whatever brings the other one something again and again for nothing, and an
// answer that stops half way, with something gone or won. What ends the server ends this program: the last line of the
// file `sent` says what it was.
//
// The dice decide everything, so the same ones find the same again.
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
    int at = 0;  // in commands_
  };
  struct Seen {  // what a command has changed
    Belongings own, others;
    int scene = 0;  // of the honest one
    size_t answer = 0;  // its length
  };

  int Below(int limit) { return int(dice_() % unsigned(limit)); }
  bool OneIn(int chance) { return Below(chance) == 0; }
  template <class List>
  const auto& Any(const List& list) {
    return *std::next(list.begin(), Below(int(list.size())));
  }

  void Live();   // something else happens to the player: he grows, gets things, goes somewhere
  void Learn();  // which numbers and names mean something now
  Variant AnyValue();
  Sent AnyCommand();
  Seen Try(const Sent& sent);
  void Check(const Sent& sent);
  void CheckSize();  // of what the server keeps of somebody
  void Find(const std::string& what, const Sent& sent);
  void Write(const std::string& line);
  void ReadNumbers();

  std::mt19937 dice_;
  sandbox::SandboxServer server_{{.games = 1}};  // time stands, but for the word "clock"
  std::unique_ptr<WireClient> client_, honest_;
  std::vector<std::pair<CLIENT_CUSTOM_MESSAGE_ENUM, std::optional<int64_t>>> commands_;
  std::vector<std::vector<int>> tables_;  // the first column of each
  std::vector<Variant> known_;
  // those that had an answer of another length than before, by their places in commands_
  std::map<int, std::vector<Sent>> useful_;
  std::set<std::pair<int, int>> answers_;
  std::set<std::string> found_;
  std::vector<std::string> findings_;
  std::vector<std::string> lines_;  // of the log, since the last command
  Seen before_;
  int file_;
};
