// Real clients in processes of their own follow the server, whatever the network does.
#include <gtest/gtest.h>

#include <chrono>
#include <thread>

#include "sandbox/server/sandbox_server.h"
#include "tests/sandbox/client.h"
#include "tests/sandbox/proxy.h"

namespace {
using sandbox::SandboxServer;

// What a role's client should know; waits until it does, and answers it. Empty after ten seconds without.
std::string Agreed(SandboxServer& server, ClientProcess& client, const std::string& role) {
  const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
  std::string expected, known;
  while (std::chrono::steady_clock::now() < end) {
    expected = server.Say("as " + role + " state"), known = client.Ask("state");
    if (known == expected && known.starts_with("object")) return known;
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
  }
  EXPECT_EQ(known, expected);
  return "";
}

TEST(MirrorTest, TwoClientsKnowWhatTheServerKnows) {
  SandboxServer server;
  ClientProcess li(server.Port(), "Li"), mei(server.Port(), "Mei");
  ASSERT_NE(Agreed(server, li, "Li"), "");
  const std::string all = Agreed(server, mei, "Mei");
  EXPECT_NE(all.find("Name=Li"), all.npos);
  EXPECT_NE(all.find("Name=Mei"), all.npos);
  EXPECT_EQ(li.Ask("errors"), "0");
}
}  // namespace
