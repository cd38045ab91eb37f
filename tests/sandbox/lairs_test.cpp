// Entering boss areas, their prices, and what their bosses drop.
#include "records/red_points.h"
#include "sandbox/answers/events/course.h"
#include "sandbox/answers/fight/fights.h"
#include "tables/boss_info.h"
#include "tables/shops.h"
#include "tests/sandbox/players.h"

namespace sandbox {
namespace {

struct LairsTest : PlayersTest {
  static constexpr int Lantern = 20291983, PlainKey = 20291981, Valley = 510, House = 500, Wood = 505;

  LairsTest() {
    Connect("Li");
    Say("set Level 22");
  }
  void With(const std::function<void(Player&)>& step) { PlayersTest::With("Li", step); }
  std::string Say(const std::string& words) { return PlayersTest::Say("Li", words); }
  void Does(CLIENT_CUSTOM_MESSAGE_ENUM command, int value) { PlayersTest::Does("Li", command, {value}); }
  void Arrives(int scene) { PlayersTest::Arrives("Li", scene); }
  int Scene() { return SceneOf("Li"); }
  int Value(const char* property) { return PlayersTest::Value("Li", property); }
  int Count(int thing) {
    return Ask("Li", [=](Player& p) { return p.Bag().Count(thing); });
  }
  void AwaitBeasts() {
    for (int part = 0; part < 3; ++part) server.Say("clock 60");
  }  // the time until they are removed and return
};

// Each page opens at the boss nearest to the player's level. Up to level 80, the highest with gear, it must suit the
// player.
TEST_F(LairsTest, EachPageOpensOnOneThatLeavesSomething) {
  static constexpr int highest = 80, near = 8;
  With([](Player&) {
    for (int page = 1; page <= 6; ++page)
      for (int level : {17, 30, 36, 45, 55, 65, 75, 80, 100, 300}) {
        Ref<BossInfo> nearest;
        for (auto& row : ConfigManager::Get<BossCloneLoader>()->GetConfigByPageType(page))
          if (auto boss = BossInfo::CreateBossInfo(row);
              !nearest || std::abs(boss->Level() - level) < std::abs(nearest->Level() - level))
            nearest = boss;
        EXPECT_TRUE(nearest && nearest->DropsFor(level)) << "page " << page << ", level " << level;
        if (!nearest || level > highest) continue;
        EXPECT_LE(std::abs(nearest->Level() - level), near) << "page " << page << ", level " << level;
      }
  });
}

TEST_F(LairsTest, AVipHearsAtOnceOfThoseWhomHeMayMeetAlone) {
  static constexpr int alone = 1902;
  const auto isTold = [&] { return Ask("Li", [](Player& p) { return RedPointStates::Find(p, alone)->lit > 0; }); };
  Say("vip 5");
  EXPECT_TRUE(isTold());
  Say("vip 0");
  EXPECT_FALSE(isTold());
}

// The way to the valley's bosses is free, but doesn't lead to the others.
TEST_F(LairsTest, LaterEntriesTakeMoreAndThereIsAnEnd) {
  const int entries[] = {1, 2};  // prices
  Say("item 20291983 9");
  int left = 9;
  for (int price : entries) {
    Does(CLIENT_CUSTOMMSG_SWITCH_SCENE, Wood);
    Arrives(Wood);
    EXPECT_EQ(Count(Lantern), left -= price);
    Does(CLIENT_CUSTOMMSG_EVENT_ACCEPT, 20402);  // another boss of the same place
    EXPECT_EQ(Count(Lantern), left);
    server.Say("clock 3");
    Say("set ForbiddenAreaTick 150");  // the visit is used up
    Does(CLIENT_CUSTOMMSG_SWITCH_SCENE, Wood);  // the way out
    Arrives(1001);
  }
  Does(CLIENT_CUSTOMMSG_EVENT_ACCEPT, 20401);
  EXPECT_EQ(Scene(), 1001);
  EXPECT_EQ(Count(Lantern), left);
}

// A tap on the map leads out at once. The ticket lasts until the bosses have had enough, also on the next day.
TEST_F(LairsTest, WhoLeavesEarlyComesBackForTheRest) {
  Say("item 20291983 1");
  Does(CLIENT_CUSTOMMSG_EVENT_ACCEPT, 20401);
  Arrives(Wood);
  EXPECT_EQ(Count(Lantern), 0);
  for (int times = 0; times < 3; ++times) {
    server.Say("clock 20");
    const int anger = Value("ForbiddenAreaTick");
    Does(CLIENT_CUSTOMMSG_SWITCH_SCENE, 1002);
    Arrives(1002);
    if (times == 1) server.Say("clock 86400");
    EXPECT_EQ(Value("ForbiddenAreaCount"), times == 0 ? 0 : -1) << "it isn't used up";
    Does(CLIENT_CUSTOMMSG_EVENT_ACCEPT, 20401);
    Arrives(Wood);
    EXPECT_EQ(Value("ForbiddenAreaCount"), times == 0 ? 1 : 0);
    EXPECT_EQ(Value("ForbiddenAreaTick"), anger);
  }
  Say("set ForbiddenAreaTick 150");
  Does(CLIENT_CUSTOMMSG_SWITCH_SCENE, 1002);
  Arrives(1002);
  Does(CLIENT_CUSTOMMSG_EVENT_ACCEPT, 20401);
  EXPECT_EQ(SceneOf("Li"), 1002) << "the next visit takes a lantern";
}

// The same for a trial. Its time stands still meanwhile.
TEST_F(LairsTest, WhoLeavesATrialByTheMapGoesOnThere) {
  constexpr int alone = 20301, ring = 20010;
  Say("set VIPLevel 4");
  Say("item 20291983 2");
  const auto enter = [&] {
    Does(CLIENT_CUSTOMMSG_EVENT_ACCEPT, alone);
    Arrives(ring);
    return Ask("Li", [](Player& p) { return p.scene->State<Course>().ends - p.world.Now(); });
  };
  const int64_t left = enter();
  Does(CLIENT_CUSTOMMSG_SWITCH_SCENE, 1002);
  Arrives(1002);
  server.Say("clock 3000");
  EXPECT_NEAR(double(enter()), double(left), 2000);
  EXPECT_EQ(Count(Lantern), 1);
  PlayersTest::Does("Li", CLIENT_CUSTOMMSG_CLONE_QUIT);  // the player has read that this ends it
  Arrives(1002);
  enter();
  EXPECT_EQ(Count(Lantern), 0);
}

// A tap on the map, or on a card that suggests something else. The player has no second ticket.
TEST_F(LairsTest, EveryWayOutOfATrialLeadsBackWithoutATicket) {
  constexpr int alone = 20301, ring = 20010, meadow = 1002, firstFloor = 20201;
  Say("set VIPLevel 4");
  Say("item 20291983 1");
  Does(CLIENT_CUSTOMMSG_EVENT_ACCEPT, alone);
  Arrives(ring);
  for (auto [way, value, scene] : {std::tuple(CLIENT_CUSTOMMSG_SWITCH_SCENE, meadow, meadow),
           {CLIENT_CUSTOMMSG_BOSS_CLONE_ENTER, firstFloor, House}}) {
    Does(way, value);
    Arrives(scene);
    Does(CLIENT_CUSTOMMSG_EVENT_ACCEPT, alone);
    ASSERT_EQ(Scene(), ring) << "after a visit to " << scene;
    Arrives(ring);
  }
}

// The other server is another port. From there the player comes home, not into the trial, and can still go on with it.
TEST_F(LairsTest, WhoLeavesATrialForTheOtherServerGoesOnThere) {
  constexpr int alone = 20301, ring = 20010, shore = 3001;
  Say("set VIPLevel 4");
  Say("item 20291983 1");
  Does(CLIENT_CUSTOMMSG_EVENT_ACCEPT, alone);
  Arrives(ring);
  Does(CLIENT_CUSTOMMSG_SWITCH_SCENE, shore);
  const std::string pass = Ask("Li", [](Player& p) { return p.world.accounts.NewPass(p.account); });
  Lose("Li");
  auto& client = clients["Li"] = std::make_unique<WireClient>(server.CrossPort());
  client->Login("Li", "", pass);
  client->Enter("Li");
  Arrives(shore);
  server.Say("clock 3");
  Lose("Li");
  Connect("Li");
  EXPECT_EQ(Scene(), 1001);
  Does(CLIENT_CUSTOMMSG_EVENT_ACCEPT, alone);
  EXPECT_EQ(Scene(), ring) << "the ticket is for the whole trial";
}

// The server ends some time after its last player, and the trial with it.
TEST_F(LairsTest, TheServerWaitsForWhoHasLeftATrialByTheMap) {
  Say("set VIPLevel 4");
  Say("item 20291983 1");
  Does(CLIENT_CUSTOMMSG_EVENT_ACCEPT, 20301);
  Arrives(20010);
  Does(CLIENT_CUSTOMMSG_SWITCH_SCENE, 1002);
  Arrives(1002);
  Lose("Li");
  const auto waits = [&] { return Ask("Li", [](Player& p) { return p.world.IsAwaitingSomebody(); }); };
  server.Say("clock 1800");
  EXPECT_TRUE(waits());
  server.Say("clock 1810");
  EXPECT_FALSE(waits());
}

TEST_F(LairsTest, AVisitEndsWhenTheirAngerIsFull) {
  Say("item 20291983 1");
  Does(CLIENT_CUSTOMMSG_EVENT_ACCEPT, 20401);
  Arrives(Wood);
  Say("set ForbiddenAreaTick 149");
  server.Say("clock 3");
  Say("set GoldCoin 100");
  Say("set OffLineAutoRelive 1");
  Say("kill me");
  server.Say("clock 3");
  EXPECT_EQ(Value("Dead"), 0);
  EXPECT_EQ(Value("GoldCoin"), 100) << "for these last seconds";
  server.Say("clock 31");
  Arrives(1001);
}

TEST_F(LairsTest, AVisitOutlastsALostConnectionButNotAnAbsence) {
  Say("item 20291983 1");
  Does(CLIENT_CUSTOMMSG_EVENT_ACCEPT, 20401);
  Arrives(Wood);
  Lose("Li");
  Connect("Li");
  EXPECT_EQ(Scene(), Wood) << "he has paid for it";
  Say("set ForbiddenAreaTick 149");
  server.Say("clock 3");
  Lose("Li");
  Connect("Li");
  EXPECT_EQ(Scene(), Wood);
  server.Say("clock 31");
  Arrives(1001);

  Say("item 20291983 2");
  Does(CLIENT_CUSTOMMSG_EVENT_ACCEPT, 20401);
  Arrives(Wood);
  Lose("Li");
  server.Say("clock 121");
  Connect("Li");
  EXPECT_EQ(Scene(), Wood) << "nor does he pay again after a longer call";
  Lose("Li");
  for (const char* passes : {"clock 121", "clock 3601"}) server.Say(passes);
  Connect("Li");
  EXPECT_EQ(Scene(), 1001);
}

TEST_F(LairsTest, TimeStandsWhereHeMetOneAlone) {
  constexpr int alone = 20301, ring = 20010;
  auto left = [&] {  // seconds until the end
    return Ask("Li", [](Player& p) { return int(p.scene->State<Course>().ends - p.world.Now()) / 1000; });
  };
  Say("set VIPLevel 4");
  Say("item 20291983 1");
  Does(CLIENT_CUSTOMMSG_EVENT_ACCEPT, alone);
  Arrives(ring);
  const int before = left();
  Lose("Li");
  server.Say("clock 3000");
  Connect("Li");
  Arrives(ring);
  EXPECT_NEAR(left(), before, 2);
  for (int minute = 1; minute < before / 60; ++minute) server.Say("clock 60");
  EXPECT_EQ(Scene(), ring);
  for (int minute = 0; minute < 2; ++minute) server.Say("clock 60");
  EXPECT_EQ(Scene(), 1001) << "then it ends as always";

  Say("item 20291983 1");
  Does(CLIENT_CUSTOMMSG_EVENT_ACCEPT, alone);
  Arrives(ring);
  Lose("Li");
  server.Say("clock 3601");
  Connect("Li");
  EXPECT_EQ(Scene(), 1001);
}

TEST_F(LairsTest, WhomOneAttacksThereHoldsThereAlone) {
  enum Mode { Peace, Friend, Kill };
  Does(CLIENT_CUSTOMMSG_SWITCH_SCENE, Valley);
  Arrives(Valley);
  Does(CLIENT_CUSTOMMSG_CHANGE_PK_MODE, Friend);
  EXPECT_EQ(Value("PKMode"), Friend);
  Lose("Li");
  Connect("Li");
  Arrives(Valley);
  EXPECT_EQ(Value("PKMode"), Friend);
  Say("back");
  Arrives(1001);
  EXPECT_EQ(Value("PKMode"), Peace);

  Does(CLIENT_CUSTOMMSG_CHANGE_PK_MODE, Kill);  // not possible in the village
  EXPECT_EQ(Value("PKMode"), Peace);
  Say("scene 1002");
  Arrives(1002);
  Does(CLIENT_CUSTOMMSG_CHANGE_PK_MODE, Friend);  // the player's own choice
  Does(CLIENT_CUSTOMMSG_SWITCH_SCENE, Valley);
  Arrives(Valley);
  Does(CLIENT_CUSTOMMSG_CHANGE_PK_MODE, Kill);
  EXPECT_EQ(Value("PKMode"), Kill);
  Lose("Li");
  With([](Player& p) { p.Enter(1002); });  // wakes outside
  Connect("Li");
  EXPECT_EQ(Value("PKMode"), Friend);
}

TEST_F(LairsTest, TheHouseIsFreeForSomeAndPaidByOthers) {
  Say("set GoldCoin 100");
  Say("set BindGoldCoin 0");
  Say("set VIPLevel 3");
  Does(CLIENT_CUSTOMMSG_BOSS_CLONE_ENTER, 20201);
  EXPECT_EQ(Scene(), 1001);
  Say("set VIPLevel 4");
  Does(CLIENT_CUSTOMMSG_BOSS_CLONE_ENTER, 20203);  // free from VIP level 5 on
  Arrives(501);
  EXPECT_EQ(Value("GoldCoin"), 70);
  Does(CLIENT_CUSTOMMSG_BOSS_CLONE_ENTER, 20201);
  Arrives(House);
  EXPECT_EQ(Value("GoldCoin"), 70);
}

TEST_F(LairsTest, APaidFloorOfTheHouseStaysOpenForAnHour) {
  constexpr int floor = 501, meadow = 1002, boss = 20203, other = 20204;
  Say("set GoldCoin 100");
  Say("set BindGoldCoin 0");
  Say("set VIPLevel 4");
  const auto goldAfter = [&](int event) {
    Does(CLIENT_CUSTOMMSG_BOSS_CLONE_ENTER, event);
    Arrives(floor);
    Does(CLIENT_CUSTOMMSG_SWITCH_SCENE, meadow);
    Arrives(meadow);
    return Value("GoldCoin");
  };
  EXPECT_EQ(goldAfter(boss), 70);
  EXPECT_EQ(goldAfter(other), 70) << "both are on the same floor";
  server.Say("clock 3601");
  EXPECT_EQ(goldAfter(boss), 40);
}

// The player closes the game there in the evening.
TEST_F(LairsTest, APaidFloorOfTheHouseStaysOpenOverNight) {
  constexpr int floor = 501, boss = 20203;
  for (const char* words : {"set GoldCoin 100", "set BindGoldCoin 0", "set VIPLevel 4"}) Say(words);
  const auto enter = [&] {
    Does(CLIENT_CUSTOMMSG_BOSS_CLONE_ENTER, boss);
    Arrives(floor);
  };
  enter();
  Lose("Li");
  for (int hour = 0; hour < 9; ++hour) server.Say("clock 3600");
  Connect("Li");
  EXPECT_EQ(Scene(), 1001);
  server.Say("clock 3000");
  enter();
  EXPECT_EQ(Value("GoldCoin"), 70);
  Say("back");
  Arrives(1001);
  server.Say("clock 3601");
  enter();
  EXPECT_EQ(Value("GoldCoin"), 40);
}

TEST_F(LairsTest, WhoIsTiredFindsNothingInTheValley) {
  constexpr int ferryback = 6201;
  Does(CLIENT_CUSTOMMSG_SWITCH_SCENE, Valley);
  Arrives(Valley);
  auto fell = [&] {  // returns how many items it drops
    int things = 0;
    With([&](Player& p) {
      const int before = p.scene->Record("npc_drop_rec").Count();
      for (auto& object : std::vector(p.scene->Objects()))
        if (object->configId == ferryback) object->Die(&p);
      things = p.scene->Record("npc_drop_rec").Count() - before;
    });
    AwaitBeasts();
    return things;
  };
  Say("set Level 11");  // too low a level for treasures, so only the monster's own items count
  Say("set Fatigue 2");
  EXPECT_GT(fell(), 0);
  EXPECT_EQ(Value("Fatigue"), 3);
  Say("set Level 11");  // resets the level, because the player has gained experience
  EXPECT_EQ(fell(), 0);

  Say("set Fatigue 0");
  Say("set Level 60");  // too strong to get anything, so it doesn't make the player tired
  EXPECT_EQ(fell(), 0);
  EXPECT_EQ(Value("Fatigue"), 0);
}

TEST_F(LairsTest, WhatHasNothingForWhoStrikesLastIsForSomebodyWhoHelped) {
  constexpr int ferryback = 6201;
  Connect("Wen");
  for (const char* who : {"Li", "Wen"}) {
    PlayersTest::Say(who, "set Level 22");
    PlayersTest::Does(who, CLIENT_CUSTOMMSG_SWITCH_SCENE, {Valley});
    PlayersTest::Arrives(who, Valley);
  }
  // Returns who gets the loot after both have attacked it, with Li as the last.
  auto finder = [&](const char* set, int value) {
    Say("set Level 22");
    Say("set Fatigue 0");
    Say(set + (" " + std::to_string(value)));
    const int64_t wen = PlayersTest::Ask("Wen", [](Player& p) { return p.id; });
    Ask("Li", [&](Player& p) {
      for (auto& object : std::vector(p.scene->Objects())) {
        if (object->configId != ferryback) continue;
        Anger(*object, *p.scene->Find(wen), 10);
        Anger(*object, p, 1000);
        object->Die(&p);
      }
      return 0;
    });
    const int found = PlayersTest::Value("Wen", "Fatigue");
    PlayersTest::Say("Wen", "set Fatigue 0");
    AwaitBeasts();
    return found > 0 ? "Wen" : Value("Fatigue") > 0 ? "Li" : "nobody";
  };
  EXPECT_STREQ(finder("set Fatigue", 0), "Li");
  EXPECT_STREQ(finder("set Fatigue", 3), "Wen");
  EXPECT_STREQ(finder("set Level", 60), "Wen");
}

TEST_F(LairsTest, TheFirstBeastWaitsUntilItIsBroughtDown) {
  constexpr int first = 2010817, ring = 20010;
  Say("set Level 18");
  Say("set FirstWorldBoss 0");
  for (const char* end : {"back", "event won"}) {
    Does(CLIENT_CUSTOMMSG_EVENT_ACCEPT, first);
    Arrives(ring);
    EXPECT_EQ(Value("FirstWorldBoss"), 0);
    Say(end);
    if (Scene() != ring) Arrives(1001);
  }
  EXPECT_EQ(Value("FirstWorldBoss"), 1);
}

TEST_F(LairsTest, AChestTakesAKeyEachTimeAndIsGoneLater) {
  constexpr int ferryback = 6201;
  Say("item 20291981 5");
  Does(CLIENT_CUSTOMMSG_SWITCH_SCENE, Valley);
  Arrives(Valley);
  Does(CLIENT_CUSTOMMSG_BUY_BOSS_DEFEAT_COMMON, ferryback);  // the boss is still alive
  EXPECT_EQ(Count(PlainKey), 5);
  With([&](Player& p) {
    for (auto& object : std::vector(p.scene->Objects()))
      if (object->configId == ferryback) object->Die(&p);
  });
  server.Say("clock 5");
  Say("set GoldCoin 60");
  Does(CLIENT_CUSTOMMSG_BUY_BOSS_DEFEAT_COUNTS, 1);
  EXPECT_EQ(Value("GoldCoin"), 60) << "a key is enough";
  Say("item 20291982");
  Does(CLIENT_CUSTOMMSG_BUY_BOSS_DEFEAT_EXTREME, ferryback);
  EXPECT_EQ(Count(20285023) + Count(20210023) + Count(20210033), 1) << "only the jade key always finds one of these";
  for (int i = 0; i < 4; ++i) Does(CLIENT_CUSTOMMSG_BUY_BOSS_DEFEAT_COMMON, ferryback);
  EXPECT_EQ(Count(PlainKey), 3);  // three a day, with that one
  Does(CLIENT_CUSTOMMSG_BUY_BOSS_DEFEAT_COUNTS, 1);
  EXPECT_EQ(Value("GoldCoin"), 40);
  server.Say("clock 300");
  Does(CLIENT_CUSTOMMSG_BUY_BOSS_DEFEAT_COMMON, ferryback);
  EXPECT_EQ(Count(PlainKey), 3);
}

TEST_F(LairsTest, NoKeyIsSoldToWhoHasNoRoomForIt) {
  const int offer =
      Ask("Li", [](Player&) { return int(ConfigManager::Get<StoreCfgLoader>()->GetValueWithItemID(PlainKey)->ID); });
  Say("set GoldCoin 100");
  Say("fill 20210006");
  Does(CLIENT_CUSTOMMSG_STORE_BUY, offer);
  EXPECT_EQ(Value("GoldCoin"), 100);
  Say("take 5 0");
  Does(CLIENT_CUSTOMMSG_STORE_BUY, offer);
  EXPECT_EQ(Value("GoldCoin"), 85);
  EXPECT_EQ(Count(PlainKey), 1);
}
}  // namespace
}  // namespace sandbox
