// Real clients in processes of their own stay up to date, whatever the network does.
#include <gtest/gtest.h>

#include "sandbox/answers/events/regulars.h"
#include "sandbox/server/sandbox_server.h"
#include "tests/sandbox/client.h"
#include "tests/sandbox/proxy.h"
#include "tests/until.h"

namespace {
using sandbox::SandboxServer;

// Waits until the role's client knows everything that it should, and returns that.
std::string Agreed(SandboxServer& server, ClientProcess& client, const std::string& role) {
  std::string expected, known;
  Comes([&] {
    expected = server.Say("as " + role + " state");
    known = client.Ask("state");
    return known == expected && known.starts_with("object");
  });
  EXPECT_EQ(known, expected);
  return known;
}

bool Has(const std::string& text, const std::string& part) { return text.find(part) != text.npos; }

TEST(MirrorTest, TwoClientsInOneScene) {
  SandboxServer server;
  ClientProcess li(server.Port(), "Li"), mei(server.Port(), "Mei");
  Agreed(server, li, "Li");
  const std::string liId = server.Say("as Li id");
  EXPECT_TRUE(Has(Agreed(server, mei, "Mei"), "object " + liId + " Name=Li"));

  // Everybody can see the level, but nobody else's money.
  server.Say("as Li set Level 30");
  server.Say("as Li set GoldCoin 77");
  const std::string seen = Agreed(server, mei, "Mei");
  EXPECT_TRUE(Has(seen, "object " + liId + " Level=30"));
  EXPECT_FALSE(Has(seen, "GoldCoin=77"));
  EXPECT_TRUE(Has(Agreed(server, li, "Li"), "GoldCoin=77"));

  li.Ask("walk 62.5 41");
  EXPECT_TRUE(Comes([&] { return mei.Ask("seen " + liId) == "0 x:62.5 y:1 z:41 1 "; })) << mei.Ask("seen " + liId);
  EXPECT_EQ(li.Ask("seen " + liId), "");

  mei.Ask("gm scene 1002");
  EXPECT_TRUE(Comes([&] { return Has(server.Say("as Mei state"), "scene 1002"); }));
  Agreed(server, mei, "Mei");
  EXPECT_FALSE(Has(Agreed(server, li, "Li"), "Name=Mei"));
  EXPECT_EQ(li.Ask("errors") + mei.Ask("errors"), "00");
}

TEST(MirrorTest, ToAnotherServerAndBack) {
  SandboxServer server;
  ClientProcess li(server.Port(), "Li");
  std::string home;  // waits until nothing changes any more
  EXPECT_TRUE(Comes([&] { return std::exchange(home, Agreed(server, li, "Li")) == home; }));
  server.Say("scene 3001");
  EXPECT_TRUE(Comes([&] { return Has(li.Ask("state"), "scene 3001"); }));
  server.Say("set GoldCoin 7");
  Agreed(server, li, "Li");
  li.Ask("gm back");
  EXPECT_TRUE(Comes([&] { return Has(li.Ask("state"), "scene 1001"); }));
  server.Say("set GoldCoin 100");
  EXPECT_EQ(Agreed(server, li, "Li"), home);
}

// Makes all kinds of changes to a role, and returns what its client knows at the end.
std::string Live(Proxy::Faults faults) {
  SandboxServer server;
  // made first, because otherwise object IDs would differ
  server.With([](sandbox::World& world) { sandbox::Regulars(world); });
  Proxy proxy(server.Port(), faults);
  ClientProcess client(proxy.port, "Li");
  Agreed(server, client, "Li");
  for (const char* words : {"unrow me RecvLetterRec 0" /* it bears the time */, "set CreateTime 0",
           "set StartClone 0" /* as after its first 10 s */, "set Level 12",
           "set Name \"Li \xE7\xBA\xA2 \xEE\x80\x80\"", "set MoveSpeed 5.25", "set SilentTm 4008636142",
           "set FirstLoginTime 4008636142000", "item 20210065 3", "item 20210066 700", "item 20220039", "take 1 2",
           "take 3", "set item:6:2 Color 4", "row item:6:2 wash_rec 1 2 3 4", "row me friend_rec Mei 5000000007 3",
           "row me friend_rec Wen 5000000008 4", "row me friend_rec Hua 5000000009 5", "cell me friend_rec 1 2 99",
           "unrow me friend_rec 0", "row scene timer_rec 1 2 x", "scene 1002", "scene 2001", "set scene EventID 5",
           "row scene timer_rec 7 8 y", "virtual vir_league_guild_rec 2 1 2 3 4", "set Level 13"}) {
    const std::string answer = server.Say(words);
    if (answer.starts_with("failed: nobody")) {  // the client is reconnecting
      EXPECT_TRUE(Comes([&] { return !server.Say(words).starts_with("failed: nobody"); }));
    } else {
      EXPECT_EQ(answer, "") << words;
    }
    client.Ask("walk 60 40");
  }
  const std::string known = Agreed(server, client, "Li");
  EXPECT_EQ(proxy.connections > 1, faults.cutAfter > 0);
  return known;
}

// Compares with a run without faults. That run is repeated if the result differs, because an event may have begun
// meanwhile.
void ExpectSame(std::string& undisturbed, const Proxy::Faults& faults) {
  const std::string known = Live(faults);
  if (known != undisturbed) undisturbed = Live({});
  EXPECT_EQ(known, undisturbed) << faults.seed << " " << faults.cutAfter;
}

TEST(MirrorTest, TheSameInAnyPieces) {
  std::string undisturbed = Live({});
  EXPECT_TRUE(Has(undisturbed, "scene timer_rec 0: 7 8 y"));
  EXPECT_TRUE(Has(undisturbed, "view 6/2 wash_rec 0: 1 2 3 4"));
  ExpectSame(undisturbed, {.seed = 1, .longestPiece = 1});
  ExpectSame(undisturbed, {.seed = 2, .longestPiece = 40, .longestPause = 20});
  ExpectSame(undisturbed, {.seed = 3, .longestPiece = 9000, .longestPause = 300});
}

TEST(MirrorTest, LostConnectionsComeBack) {
  std::string undisturbed = Live({});
  // During the declarations, during the first scene, and later.
  for (auto [cutAfter, cuts] : {std::pair(2000, 1), std::pair(8765, 2), std::pair(10'001, 2)})
    for (bool halfClose : {false, true})
      ExpectSame(undisturbed, {.seed = 5, .cutAfter = cutAfter, .cuts = cuts, .halfClose = halfClose});
}
}  // namespace
