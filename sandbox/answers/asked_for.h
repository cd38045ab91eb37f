#pragma once  // To know what somebody has asked for since he came, and what came of it: AskedFor
#include "sandbox/answers/table.h"

namespace sandbox {

// What somebody has asked for since he came, each once: the word "greed" asks for it again.
struct AskedFor {
  using EndsWithServer = void;
  struct Command {
    CLIENT_CUSTOM_MESSAGE_ENUM number;
    std::vector<Variant> values;
    std::string answer;      // where that stands
    std::string forNothing;  // what has come to him, who has given nothing for it: "5 of 20210001"
    std::string InWords() const;  // "MakeWish (sandbox/answers/wishes.cpp:14) 3"
    bool operator==(const Command& other) const { return number == other.number && values == other.values; }
  };
  std::vector<Command> all;
  bool isGreedy = false;  // while it is asked again,
  int gains = 0;          // and how often something has come for nothing then
  std::string latest;     // "MakeWish (sandbox/answers/wishes.cpp:14) 3: takes 50 of SilverCoin"
  void Note(Command asked, const std::string& came);
};

}  // namespace sandbox
