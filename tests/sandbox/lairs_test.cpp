// Who is let into the lairs, what it takes, and what their bosses leave.
#include <gtest/gtest.h>

#include "sandbox/answers/answers.h"
#include "sandbox/server/sandbox_server.h"
#include "tests/sandbox/wire_client.h"

namespace sandbox {
namespace {

struct LairsTest : testing::Test {
  static constexpr int Lantern = 20291983, PlainKey = 20291981, Valley = 510, House = 500, Wood = 505;
  SandboxServer server;
  WireClient client{server.Port()};

  LairsTest() {
    client.Login("Li", "1");
    client.Create("Li"), client.Enter("Li");
    Arrives(1001);
    Say("set Level 22");
  }
  void With(const std::function<void(Player&)>& step) {
    server.With([&](World& world) { step(*world.accounts.Role("Li")); });
  }
  std::string Say(const std::string& words) { return server.Say("as Li " + words); }
  void Ask(CLIENT_CUSTOM_MESSAGE_ENUM command, int value) {
    With([&](Player& p) {
      const std::vector<Variant> args{value};
      Answer(p, command, Args(args));
    });
  }
  int Scene() {
    int scene = 0;
    With([&](Player& p) { scene = p.scene ? p.scene->row.id : 0; });
    return scene;
  }
  void Arrives(int scene) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
    for (bool there = false; !there;) {
      With([&](Player& p) {
        there = p.scene && p.scene->row.id == scene;
        if (there && !p.IsShown()) p.Ready();  // this client loads nothing
      });
      if (std::chrono::steady_clock::now() > end) throw std::runtime_error("he does not arrive in " + std::to_string(scene));
    }
  }
  int Count(int thing) {
    int count = 0;
    With([&](Player& p) { count = p.Bag().Count(thing); });
    return count;
  }
  int Value(const char* property) {
    int value = 0;
    With([&](Player& p) { value = p.Int(property); });
    return value;
  }
};

// The way of the valley's beasts, which takes nothing, is no way into the others.
TEST_F(LairsTest, LaterEntriesTakeMoreAndThereIsAnEnd) {
  const int entries[] = {1, 2};  // what they take
  Say("item 20291983 9");
  int left = 9;
  for (int price : entries) {
    Ask(CLIENT_CUSTOMMSG_SWITCH_SCENE, Wood);
    Arrives(Wood);
    EXPECT_EQ(Count(Lantern), left -= price);
    Ask(CLIENT_CUSTOMMSG_EVENT_ACCEPT, 20402);  // another beast of the same place
    EXPECT_EQ(Count(Lantern), left);
    Ask(CLIENT_CUSTOMMSG_SWITCH_SCENE, Wood);  // the way out
    Arrives(1001);
  }
  Ask(CLIENT_CUSTOMMSG_EVENT_ACCEPT, 20401);
  EXPECT_EQ(Scene(), 1001);
  EXPECT_EQ(Count(Lantern), left);
}

TEST_F(LairsTest, AVisitEndsWhenTheirAngerIsFull) {
  Say("item 20291983 1");
  Ask(CLIENT_CUSTOMMSG_EVENT_ACCEPT, 20401);
  Arrives(Wood);
  Say("set ForbiddenAreaTick 149");
  server.Say("clock 3"), server.Say("clock 31");
  Arrives(1001);
}

TEST_F(LairsTest, TheHouseIsFreeForSomeAndPaidByOthers) {
  Say("set GoldCoin 100"), Say("set BindGoldCoin 0"), Say("set VIPLevel 3");
  Ask(CLIENT_CUSTOMMSG_BOSS_CLONE_ENTER, 20201);
  EXPECT_EQ(Scene(), 1001);
  Say("set VIPLevel 4");
  Ask(CLIENT_CUSTOMMSG_BOSS_CLONE_ENTER, 20203);  // free from 5 on
  Arrives(501);
  EXPECT_EQ(Value("GoldCoin"), 70);
  Ask(CLIENT_CUSTOMMSG_BOSS_CLONE_ENTER, 20201);
  Arrives(House);
  EXPECT_EQ(Value("GoldCoin"), 70);
}

TEST_F(LairsTest, WhoIsTiredFindsNothingInTheValley) {
  constexpr int ferryback = 6201;
  Ask(CLIENT_CUSTOMMSG_SWITCH_SCENE, Valley);
  Arrives(Valley);
  auto fell = [&] {  // how much lies there afterwards
    int things = 0;
    With([&](Player& p) {
      const int before = p.scene->Record("npc_drop_rec").Count();
      for (auto& object : std::vector(p.scene->Objects())) if (object->configId == ferryback) object->Die(&p);
      things = p.scene->Record("npc_drop_rec").Count() - before;
    });
    server.Say("clock 600");  // it is back
    return things;
  };
  Say("set Fatigue 2");
  EXPECT_GT(fell(), 0);
  EXPECT_EQ(Value("Fatigue"), 3);
  EXPECT_EQ(fell(), 0);
}

TEST_F(LairsTest, AChestTakesAKeyEachTimeAndIsGoneLater) {
  constexpr int ferryback = 6201;
  Say("item 20291981 5");
  Ask(CLIENT_CUSTOMMSG_SWITCH_SCENE, Valley);
  Arrives(Valley);
  Ask(CLIENT_CUSTOMMSG_BUY_BOSS_DEFEAT_COMMON, ferryback);  // it still lives
  EXPECT_EQ(Count(PlainKey), 5);
  With([&](Player& p) {
    for (auto& object : std::vector(p.scene->Objects())) if (object->configId == ferryback) object->Die(&p);
  });
  server.Say("clock 5");
  for (int i = 0; i < 4; ++i) Ask(CLIENT_CUSTOMMSG_BUY_BOSS_DEFEAT_COMMON, ferryback);
  EXPECT_EQ(Count(PlainKey), 2);  // three a day
  Say("set GoldCoin 20");
  Ask(CLIENT_CUSTOMMSG_BUY_BOSS_DEFEAT_COUNTS, 1);
  EXPECT_EQ(Value("GoldCoin"), 0);
  server.Say("clock 100");
  Ask(CLIENT_CUSTOMMSG_BUY_BOSS_DEFEAT_COMMON, ferryback);
  EXPECT_EQ(Count(PlainKey), 2);
}
}  // namespace
}  // namespace sandbox
