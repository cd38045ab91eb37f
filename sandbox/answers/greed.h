#pragma once
#include "sandbox/answers/table.h"

namespace sandbox {

// What somebody has asked for since he came, each once, and what has come of it: the word "greed" asks for it again.
struct AskedFor {  // ends with the server
  struct Command {
    CLIENT_CUSTOM_MESSAGE_ENUM number;
    std::vector<Variant> values;
    std::string answer;      // where that stands
    std::string forNothing;  // what has come to him, who has given nothing for it: "5 of 20210001"
    std::string came;        // all of it, in words; once more where it was something else later
    bool operator==(const Command& other) const { return number == other.number && values == other.values; }
  };
  std::vector<Command> all;
  bool isGreedy = false;  // while it is asked again,
  int gains = 0;          // how often something has come for nothing then,
  std::string came;       // and what has come last
  void Note(Command asked);
};

}  // namespace sandbox
