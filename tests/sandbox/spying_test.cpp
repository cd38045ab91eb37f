#include "sandbox/answers/fight/buffs.h"
#include "tests/sandbox/played.h"
#include "tests/sandbox/players.h"

// The server doesn't trust prices or distances that a client sends.
TEST_F(PlayedTest, SpiesPayAndComeNear) {
  const std::string shoes = "8330204,0,0";  // with a price of 0
  constexpr int chooses = 0, hears = 1;
  Say("set Level 20");
  Say("set GoldCoin 15");
  Command(CLIENT_CUSTOMMSG_ADD_BUFF, {chooses, shoes});
  With([](sandbox::Player& p) { EXPECT_EQ(p.Get(prop::GoldCoin), 15) << "in the village"; });

  Say("scene 24003");
  Until([] { return NetObjectManager::Scene() && NetObjectManager::Scene()->Get(prop::EventID) == 24003; });
  int64_t target = 0;
  auto look = [&] {
    With([&](sandbox::Player& p) { target = p.scene->Record("scene_object_rec").Get(0, 0).GetInt64(); });
  };
  for (const char* nothing : {"", "77,0,0", "0,0,0"})
    Command(CLIENT_CUSTOMMSG_ADD_BUFF, {chooses, std::string(nothing)});
  look();
  EXPECT_EQ(target, 0);
  for (int times : {1, 2}) {
    Command(CLIENT_CUSTOMMSG_ADD_BUFF, {chooses, shoes});
    With([&](sandbox::Player& p) { EXPECT_EQ(p.Get(prop::GoldCoin), 5) << times; });
  }

  look();
  const int64_t first = target;
  ASSERT_NE(first, 0);
  Say("put 48 20");
  Command(CLIENT_CUSTOMMSG_ADD_BUFF, {hears, first});
  look();
  EXPECT_EQ(target, first) << "from far away";
  Say("put 41 56.5");
  Command(CLIENT_CUSTOMMSG_ADD_BUFF, {hears, first + 1});
  look();
  EXPECT_EQ(target, first) << "from somebody else";
  Command(CLIENT_CUSTOMMSG_ADD_BUFF, {hears, first});
  look();
  EXPECT_NE(target, first);
}

namespace sandbox {
// The errand waits for a player who leaves it by a tap on the map.
TEST_F(PlayersTest, ADisguiseIsPaidOnce) {
  constexpr int errand = 24003, meadow = 1002, chooses = 0, shoes = 8330204;
  Connect("Li");
  for (const char* words : {"set Level 20", "set GoldCoin 15", "event 24003"}) Say("Li", words);
  Arrives("Li", errand);
  Does("Li", CLIENT_CUSTOMMSG_ADD_BUFF, {chooses, std::to_string(shoes)});
  for (int scene : {errand, meadow, errand}) {
    if (scene == meadow) Does("Li", CLIENT_CUSTOMMSG_SWITCH_SCENE, {meadow});
    else Does("Li", CLIENT_CUSTOMMSG_EVENT_ACCEPT, {errand});
    Arrives("Li", scene);
    EXPECT_EQ(Ask("Li", [](Player& p) { return Has(p, shoes); }), scene == errand);
    EXPECT_EQ(Value("Li", "GoldCoin"), 5);
  }
}
}  // namespace sandbox
