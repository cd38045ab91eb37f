#include <gtest/gtest.h>

#include <chrono>
#include <random>

#include "tests/sandbox/restless_client.h"

// Runs it for a moment. tests/sandbox/search runs it for as long as you like, with a new seed each time.
TEST(RestlessClientTest, NobodyBringsTheServerDownOrTakesForNothing) {
  const char *seconds = getenv("SEARCH_SECONDS"), *first = getenv("SEARCH_DICE");
  const std::string sent = testing::TempDir() + "/sent.txt";
  const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(seconds ? atoi(seconds) : 0);
  unsigned dice = first && *first ? unsigned(atoll(first)) : seconds ? std::random_device()() : 7;
  do {
    RestlessClient client(dice, sent);
    client.Send(seconds ? 20'000 : 2'000);
    for (const std::string& finding : client.Findings()) ADD_FAILURE() << "dice " << dice << ": " << finding;
    ++dice;
  } while (std::chrono::steady_clock::now() < end);
}
