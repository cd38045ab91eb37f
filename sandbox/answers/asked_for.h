#pragma once  // To know which requests a player has sent since the login, and their results: AskedFor
#include "sandbox/answers/table.h"

namespace sandbox {

// All different requests of a player since the login. The server command "greed" repeats them. Only servers with a log
// of the traffic note them.
struct AskedFor {
  using EndsWithServer = void;
  struct Command {
    CLIENT_CUSTOM_MESSAGE_ENUM number;
    std::vector<Variant> values;
    std::string answer;      // name and place of the request handler
    std::string forNothing;  // what the player got without paying, such as "5 of 20210001"
    std::string InWords() const;  // such as "MakeWish (sandbox/answers/wishes.cpp:14) 3"
    bool operator==(const Command& other) const { return number == other.number && values == other.values; }
  };
  std::vector<Command> all;
  bool isGreedy = false;  // true while "greed" repeats requests
  int gains = 0;          // how often a repeated request gave something for nothing
  std::string latest;     // such as "MakeWish (sandbox/answers/wishes.cpp:14) 3: takes 50 of SilverCoin"
  void Note(Command asked, const std::string& came);
};
void NeedNotes(const World& world);  // throws if this server notes no requests

}  // namespace sandbox
