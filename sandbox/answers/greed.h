#pragma once
#include "sandbox/answers/table.h"

namespace sandbox {

// What has come to somebody who has given nothing for it, and what he had asked for. Most of it can't be had again and
// again: that is what the word "greed" tries.
struct ForNothing {  // ends with the server
  struct Gain {
    CLIENT_CUSTOM_MESSAGE_ENUM command;
    std::vector<Variant> values;
    std::string answer, what;  // where that is answered; "5 of 20210001"
  };
  std::vector<Gain> all;
  bool isCounted = false;  // while "greed" asks
  int count = 0;
};

}  // namespace sandbox
