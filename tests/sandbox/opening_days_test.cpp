#include "records/letters.h"
#include "sandbox/answers/activities/contests.h"
#include "tests/sandbox/letters.h"
#include "tests/sandbox/played.h"

// Players get nothing for what isn't done yet, belongs to another day, costs more than they have, or was claimed
// before.
TEST_F(PlayedTest, TheFirstDaysGiveEverythingOnce) {
  constexpr int days = 20007, gifts = 1002, promises = 1005, prayers = 1004, elves = 24001, cat = 5001;
  Say("activity open 24001");
  Say("set Level 20");
  Say("set GoldCoin 10");
  Say("set LuckyCatCurCount 0");
  Until([&] { return MainPlayer()->Get(prop::Level) == 20; });
  auto worth = [&] {  // counts all items and money of the player
    int64_t sum = 0;
    With([&](sandbox::Player& p) {
      for (auto& [slot, thing] : p.Bag().Items()) sum += thing->Amount();
      sum += p.Get(prop::SilverCoin) + p.Get(prop::GoldCoin);
    });
    return sum;
  };
  struct Claim {
    CLIENT_CUSTOM_MESSAGE_ENUM command;
    int activity, part, more = 0;
  };
  const auto reward = CLIENT_CUSTOMMSG_NEW_ACTIVITY_GET_REWARD, festival = CLIENT_CUSTOMMSG_NEW_ACTIVITY_GRAND_GET;

  for (const Claim& claim : {Claim{reward, days, 20007001}, {reward, gifts, 1002001}, {reward, prayers, 1004001}}) {
    const int64_t before = worth();
    Command(claim.command, {claim.activity, claim.part});
    const int64_t after = worth();
    EXPECT_GT(after, before) << claim.part;
    Command(claim.command, {claim.activity, claim.part});
    EXPECT_EQ(worth(), after) << claim.part << " once more";
  }
  const int64_t before = worth();
  for (const Claim& claim : {Claim{reward, days, 20007005},  // done, but belongs to the second day
           {reward, days, 20007002}, {reward, days, 20007029}, {reward, gifts, 1002002}, {reward, promises, 1005001},
           {reward, promises, 1005006}, {reward, prayers, 1004002}, {reward, cat, 5001001}, {reward, days, 77},
           {festival, elves, 24001001}, {festival, elves, 24001002}, {festival, elves, 24001003, 0},
           {festival, elves, 24001003, -1}, {festival, elves, 24001003, 40}, {festival, elves, 77}}) {
    Command(claim.command, {claim.activity, claim.part, claim.more});
    EXPECT_EQ(worth(), before) << claim.part << " " << claim.more;
  }
}

// A promise also counts as kept with better gear than it asks for. The next one begins when all parts are done.
TEST_F(PlayedTest, PromisesFollowOneAnother) {
  constexpr int promises = 1005, firstTask = 1005001, forAll = 1005006, nextTask = 1005007;
  auto status = [&](int part) {
    int status = 9;
    With([&](sandbox::Player& p) {
      status = p.Record("NewActRecord").Get(p.Record("NewActRecord").Find(3, part), 7).GetInt();
    });
    return status;
  };
  Say("set Level 20");
  for (const char* rare : {"20000012", "20000051", "20000146", "20000142", "20000149"})
    Say(std::string("wear ") + rare);
  EXPECT_EQ(status(firstTask), 0);
  EXPECT_EQ(status(nextTask), -1);
  for (int task = firstTask; task < forAll; ++task) {
    EXPECT_EQ(status(forAll), -1);
    Command(CLIENT_CUSTOMMSG_NEW_ACTIVITY_GET_REWARD, {promises, task});
  }
  EXPECT_EQ(status(forAll), 0);
  EXPECT_EQ(status(nextTask), 0);
}

// A ranking ends at midnight. Its prizes come only once, however far the clock is moved, and later results don't count.
TEST_F(PlayedTest, WhoeverLeadsGetsALetterInTheMorning) {
  auto letters = [&](const std::string& place) {
    int count = 0;
    With([&](sandbox::Player& p) { count = CountLetters(p, "letter_contest_text#" + place); });
    return count;
  };
  Say("set Level 20");
  Say("set FightPower 99999999");
  Say("clock 86400");
  EXPECT_EQ(letters("Power Contest"), 1);
  constexpr const char* ofTheFirst = "20210061";
  With([](sandbox::Player& p) {
    std::string things;
    for (const Letters& letter : Letters::Of(p)) things += letter.appendix;
    EXPECT_NE(things.find(ofTheFirst), things.npos) << things;
  });
  EXPECT_EQ(letters("Level Contest"), 0) << "that counts today";
  auto reached = [&](int activity) {
    int reached = 0;
    With([&](sandbox::Player& p) {
      for (auto& place : sandbox::ShownRanking(p.world, activity).places)
        if (place.name == p.name) reached = place.reached;
    });
    return reached;
  };
  constexpr int strongest = 21011, wisest = 21012;
  const int power = reached(strongest);
  EXPECT_GT(power, 0);
  Say("set Level 40");
  EXPECT_EQ(reached(strongest), power);
  EXPECT_EQ(reached(wisest), 40);
  Say("clock 172800");
  EXPECT_EQ(letters("Power Contest"), 1);
  EXPECT_EQ(letters("Level Contest"), 1);
}
