#include "tests/sandbox/played.h"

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
