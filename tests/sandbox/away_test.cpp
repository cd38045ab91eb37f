// What players gain while they are offline.
#include "properties/fishing.h"
#include "properties/role.h"
#include "records/fishing.h"
#include "records/moving.h"
#include "sandbox/answers/activities/activities.h"
#include "sandbox/answers/fight/buffs.h"
#include "tests/sandbox/players.h"

namespace sandbox {
namespace {

struct AwayTest : PlayersTest {
  AwayTest() { Connect("Li"); }
  int64_t Learned() {
    return Ask("Li", [](Player& p) { return p.Get(prop::OffLineExp); });
  }
  int64_t Experience() {
    return Ask("Li", [](Player& p) { return p.Get(prop::PlayerExp); });
  }
  void IsAwayFor(int minutes) {
    Lose("Li");
    server.Say("clock " + std::to_string(minutes * 60));
    Connect("Li");
    Does("Li", CLIENT_CUSTOMMSG_SHOW_OFFLINE_EXP);
  }
};

TEST_F(AwayTest, HeLearnsForAsLongAsHeHasTime) {
  Say("Li", "set Level 30");
  Say("Li", "set OffLineTime 100");
  IsAwayFor(60);
  EXPECT_EQ(Value("Li", "OffLineTime"), 40);
  const int64_t inAnHour = Learned();
  EXPECT_GT(inAnHour, 0);
  server.Say("clock 3600");  // while online
  Does("Li", CLIENT_CUSTOMMSG_SHOW_OFFLINE_EXP);  // from another place
  EXPECT_EQ(Learned(), inAnHour);
  IsAwayFor(600);  // keeps what wasn't taken yet
  EXPECT_EQ(Value("Li", "OffLineTime"), 0);
  EXPECT_NEAR(double(Learned()), double(inAnHour) * 100 / 60, 2);
}

TEST_F(AwayTest, HeTakesItOnce) {
  Say("Li", "set Level 30");
  IsAwayFor(60);
  const int64_t before = Experience(), learned = Learned();
  ASSERT_GT(learned, 1);
  Does("Li", CLIENT_CUSTOMMSG_FIND_OFFLINE_EXP, {1});  // takes half of it, and the rest later
  EXPECT_EQ(Experience(), before + learned / 2);
  Does("Li", CLIENT_CUSTOMMSG_FIND_OFFLINE_EXP, {0});
  Does("Li", CLIENT_CUSTOMMSG_FIND_OFFLINE_EXP, {0});
  EXPECT_EQ(Experience(), before + learned);
}

TEST_F(AwayTest, HoursAwayAreNotHoursPlayed) {
  constexpr int forPlaying = 20050, tea = 210001;
  Say("Li", Format("activity open {0}", {forPlaying}));
  const auto counted = [&] {
    return Ask("Li", [](Player& p) { return PartsOfActivity(p, forPlaying).front().Steps(); });
  };
  With("Li", [](Player& p) { AddBuff(p, tea, 120); });
  server.Say("clock 60");
  IsAwayFor(600);
  EXPECT_EQ(counted(), 60'000);
  EXPECT_TRUE(Ask("Li", [](Player& p) { return Has(p, tea); }));
}

TEST_F(AwayTest, ANightOnTheHuntBringsGear) {
  for (int level : {12, 30, 38, 40, 41}) {
    Say("Li", "set Level " + std::to_string(level));
    Say("Li", "set OffLineTime 480");
    IsAwayFor(480);
    EXPECT_NE(Ask("Li", [](Player& p) { return p.Get(prop::OffLineEquip); }), "") << "at level " << level;
    Does("Li", CLIENT_CUSTOMMSG_FIND_OFFLINE_EXP, {0});
  }
}

TEST_F(AwayTest, WhoCannotHuntYetKeepsHisTime) {
  Say("Li", "set Level 9");
  const int time = Value("Li", "OffLineTime");
  IsAwayFor(60);
  EXPECT_EQ(Learned(), 0);
  EXPECT_EQ(Value("Li", "OffLineTime"), time);
}

TEST_F(AwayTest, ARoomOfFishersEndsWithWhomItWasLeftToWhileHeWasAway) {
  Connect("Mei");
  Does("Li", CLIENT_CUSTOMMSG_REQ_CREATE_GO_FISHING_ROOM, {"Pond", ""});
  const int64_t leader = Ask("Li", [](Player& p) { return p.guid; });
  Does("Mei", CLIENT_CUSTOMMSG_REQ_ENTER_GO_FISHING_ROOM, {leader, ""});
  const auto rooms = [&] { return Ask("Li", [](Player& p) { return FishingRooms::Of(*p.scene.Get()).Count(); }); };
  Lose("Mei");
  Does("Li", CLIENT_CUSTOMMSG_REQ_LEAVE_GO_FISHING_ROOM);
  EXPECT_EQ(rooms(), 1);
  Does("Mei", CLIENT_CUSTOMMSG_REQ_LEAVE_GO_FISHING_ROOM);
  EXPECT_EQ(rooms(), 0);
}

// Li had closed the list of rooms before the new room came, and Mei has joined it.
TEST_F(AwayTest, AFisherFindsTheOwnRoomWithAFriendInIt) {
  Connect("Mei");
  Does("Li", CreateFishingRoom::Number, {"Pond", "12"});
  const int64_t li = Ask("Li", [](Player& p) { return p.guid; });
  Does("Mei", EnterFishingRoom::Number, {li, "12"});
  server.Say("clock 5");
  Does("Li", EnterFishingRoom::Number, {li, "12"});
  EXPECT_EQ(Ask("Li", [](Player& p) { return FishingRooms::Of(*p.scene.Get())[0].Count(); }), 2);
}

TEST_F(AwayTest, AFishOnTheLineIsLandedWhenThePlayerReelsIn) {
  static constexpr int rod = 20271001;
  Does("Li", CLIENT_CUSTOMMSG_REQ_CREATE_GO_FISHING_ROOM, {"Pond", ""});
  With("Li", [](Player& p) {
    const Variant slot[] = {p.Bag().Put(rod)->slot};
    Answer(p, CLIENT_CUSTOMMSG_REQ_ADD_OR_CHANGE_FISHING_GEAR, Args(slot));
  });
  Say("Li", "fish 1");
  Does("Li", TakePose::Number, {int(TakePose::Fishes)});
  Does("Li", CastAgainAndAgain::Number);
  server.Say("clock 12");
  Does("Li", StopFishing::Number);
  EXPECT_EQ(Value("Li", "FishNumber"), 1);
}

TEST_F(AwayTest, AnglersKeepTheOldRodAndLeaveWhenTheyWalkOff) {
  static constexpr int bambooRod = 20271001, willowRod = 20271002;
  Does("Li", CLIENT_CUSTOMMSG_REQ_CREATE_GO_FISHING_ROOM, {"Pond", ""});
  With("Li", [](Player& p) {
    for (int rod : {bambooRod, willowRod}) {
      const Variant slot[] = {p.Bag().Put(rod)->slot};
      Answer(p, CLIENT_CUSTOMMSG_REQ_ADD_OR_CHANGE_FISHING_GEAR, Args(slot));
    }
    EXPECT_EQ(FishingGear::Of(p)[0].rod, willowRod);
    EXPECT_EQ(p.Bag().Count(bambooRod), 1);
  });
  Does("Li", TakePose::Number, {int(TakePose::Fishes)});
  server.Say("clock 5");
  EXPECT_NE(Ask("Li", [](Player& p) { return p.Get(prop::GoFishingLeaderGuid); }), 0);
  With("Li", [](Player& p) { p.at.x += 10; });
  server.Say("clock 5");
  EXPECT_EQ(Ask("Li", [](Player& p) { return p.Get(prop::GoFishingLeaderGuid); }), 0);
}

}  // namespace
}  // namespace sandbox
