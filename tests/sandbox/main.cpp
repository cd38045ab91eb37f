#include <gtest/gtest.h>

#include "base/text.h"
#include "tests/sandbox/client.h"

int main(int count, char** words) {
  if (count == 4 && std::string(words[1]) == "--client") return RunClient(ParseInt(words[2]), words[3]);
  testing::InitGoogleTest(&count, words);
  return RUN_ALL_TESTS();
}
