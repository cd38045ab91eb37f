// Players get everything that they have earned, won or paid for, even if something ends or is full meanwhile.
#include "records/cards.h"
#include "records/tasks.h"
#include "records/things.h"
#include "records/vip.h"
#include "sandbox/answers/activities/activities.h"
#include "sandbox/answers/shop/orders.h"
#include "sandbox/answers/tasks/quests.h"
#include "tables/recharge.h"
#include "tables/vip.h"
#include "tests/sandbox/letters.h"
#include "tests/sandbox/players.h"

namespace {
using namespace sandbox;

constexpr int LeftOver = 12, Store = 26;

struct EarnedTest : PlayersTest {
  EarnedTest() {
    Connect("Li");
    Say("Li", "set Level 60");
  }
  // Returns the items of all letters, such as "20210041,1;20210091,190;", and deletes the letters.
  std::string Letters() {
    return Ask("Li", [](Player& p) {
      std::string things;
      Records letters = p.Record("RecvLetterRec");
      for (int row = letters.Count() - 1; row >= 0; --row) {
        const std::string appendix = letters.Get(row, 8).GetString();
        const auto fields = Split(appendix, '"');
        for (size_t i = 3; i < fields.size(); i += 4) things += Format("{0},{1};", {fields[i - 2], fields[i]});
        letters.Remove(row);
      }
      return things;
    });
  }
  void Pass(int seconds) {
    Say("Li", "clock " + std::to_string(seconds));
    Say("Li", "id");
  }
  int Has(int view, int thing) {
    return Ask("Li", [=](Player& p) { return p.Bag(view).Count(thing); });
  }
};

TEST_F(EarnedTest, GemsComeBackFromAPieceWhoseTimeIsOver) {
  constexpr int sash = 20000205, gem = 20300023, worn = 1, bag = 6;
  Say("Li", "empty 6");
  Say("Li", Format("wear {0}", {sash}));
  const int slot = Ask("Li", [](Player& p) { return p.Bag(worn).Find(sash)->slot; });
  With("Li", [=](Player& p) { p.Bag(worn).At(slot)->Set(prop::Jewel0, gem); });
  const auto moves = [&](int from, int at, int to, int place) {
    Does("Li", CLIENT_CUSTOMMSG_MOVEITEM, {from, at, to, place});
    return Has(bag, gem);
  };
  EXPECT_EQ(moves(worn, slot, bag, 1), 0) << "he may wear it again";
  EXPECT_EQ(moves(bag, 1, worn, slot), 0);
  Pass(90'000);
  EXPECT_EQ(moves(worn, slot, bag, 1), 1);
}

// One reward earns the next, points buy as much as possible, and things bought for gold keep their worth.
TEST_F(EarnedTest, AnActivityThatEndsSendsAllThatWasStillToBeTaken) {
  constexpr int orb = 20210033, mooncake = 20210052, forFour = 20210041, forEight = 20210032;
  struct Case {
    int activity;
    std::vector<std::pair<int, int>> steps;  // rows of the activity, and the progress in each
    std::vector<std::string> things;
  } cases[] = {
      {20007,
          {{20007001, 5}, {20007002, 3}, {20007003, 10}, {20007004, 5}, {20007005, 10}, {20007006, 10}, {20007007, 40},
              {20007008, 10}},
          {Format("{0},1;", {forFour}), Format("{0},1;", {forEight})}},
      {11702, {{11702001, 30}, {11702002, 3}, {11702003, 6}}, {Format("{0},1;", {orb}), Format("{0},6;", {mooncake})}},
      {11201, {}, {"20210091,190;"}},
  };
  Pass(2 * 86400);  // some activities begin on the second day
  for (auto& [activity, steps, things] : cases) {
    Say("Li", Format("activity open {0}", {activity}));
    for (auto [row, count] : steps) Say("Li", Format("activity step {0} {1} {2}", {activity, row, count}));
    Say("Li", "set LotteryBuyNumber 19");
    Letters();
    Say("Li", Format("activity close {0}", {activity}));
    const std::string came = Letters();
    for (const std::string& thing : things)
      EXPECT_NE((";" + came).find(";" + thing), came.npos) << thing << " " << came;
  }
}

// One of three items can be chosen. Players who choose none get one, too: by a tap, or when the activity ends.
TEST_F(EarnedTest, OfSomeRewardsOnlySoManyCome) {
  constexpr int deeds = 10701, forLevel25 = 10701005, things[] = {20210031, 20210032, 20210024};
  Pass(2 * 86400);
  for (const std::vector<int>& picked : {std::vector<int>{}, {things[1]}, {things[0], things[1]}, {77}}) {
    Say("Li", Format("activity open {0}", {deeds}));
    Letters();
    Say("Li", "empty 6");
    std::vector<Variant> claim{deeds, forLevel25};
    claim.insert(claim.end(), picked.begin(), picked.end());
    Does("Li", CLIENT_CUSTOMMSG_NEW_ACTIVITY_GET_REWARD, claim);
    int kinds = 0;
    for (int thing : things) kinds += Has(6, thing) > 0;
    EXPECT_EQ(kinds, picked == std::vector{77} ? 0 : 1) << picked.size();
  }
}

TEST_F(EarnedTest, ThePrizeForAllCardsGoesAlongToTheNextLevel) {
  Say("Li", "cards 1 6");
  With("Li", [](Player& p) {
    for (int card = 0; card < BoardCards::Of(p).Count(); ++card)
      BoardCards::Of(p).Set(card, &BoardCards::state, int(CARD_STATE::CARD_STATE_DRAWED));
    BoardValues::Of(p).Set(CARD_ASSIST_REC_REST, {.value = 0});
  });
  Letters();
  Does("Li", CLIENT_CUSTOMMSG_STEP_CARD_CLICK, {0, 0});
  EXPECT_EQ(Ask("Li", [](Player& p) { return BoardValues::Of(p)[CARD_ASSIST_LEVEL].value; }), 2);
  EXPECT_NE(Letters(), "");
}

// The third deal needs VIP 2. Everything that was allowed when it was ordered comes with each payment.
TEST_F(EarnedTest, APaidDealComes) {
  constexpr int deals = 23006, forVips = 23006003, product = 5;
  Say("Li", "activity open 23006");
  Say("Li", "set VIPLevel 2");
  const std::string first = Order("Li", 0, product), second = Order("Li", 0, product), third = Order("Li", 0, product);
  Say("Li", "set VIPLevel 0");
  auto pay = [&](const std::string& name) {
    With("Li", [&](Player& p) { EXPECT_TRUE(CreditOrder(p.world, name)); });
    return Ask("Li", [&](Player& p) {
      for (const ActivityPart& part : PartsOfActivity(p, deals))
        if (part.Key() == forVips) return int(part.GetStatus());
      return -2;
    });
  };
  EXPECT_EQ(pay(first), ActivityPart::Reached);
  Letters();
  pay(second);
  const std::string things = Letters();
  EXPECT_NE(things, "");
  // An update removes the deals before the last payment is reported.
  Say("Li", Format("activity close {0}", {deals}));
  Letters();
  pay(third);
  EXPECT_EQ(Letters(), things);
}

TEST_F(EarnedTest, SeveralPaymentsOnOneDayCountAsOneDay) {
  constexpr int days = 23004, product = 5;
  Say("Li", Format("activity open {0}", {days}));
  auto pay = [&] {
    const std::string order = Order("Li", 0, product);
    With("Li", [&](Player& p) { EXPECT_TRUE(CreditOrder(p.world, order)); });
    return Ask("Li", [](Player& p) { return PartsOfActivity(p, days).back().Steps(); });
  };
  EXPECT_EQ(pay(), 1);
  EXPECT_EQ(pay(), 1);
  Pass(86400);
  EXPECT_EQ(pay(), 2);
}

TEST_F(EarnedTest, CardsSellAllThatIsPaidForAndMonstersGuardTheNextOnes) {
  static constexpr int dumplings = 20210003, sale = 27011;  // 2 dumplings for 50 silver, or 5 times as many for 200
  Say("Li", "set SilverCoin 200");
  Say("Li", "cards 1 2");
  With("Li", [](Player& p) {
    BoardCards::Of(p).Set(0, &BoardCards::prize, sale);
    BoardCards::Of(p).Set(0, &BoardCards::items, Format("{0},2", {dumplings}));
  });
  Does("Li", CLIENT_CUSTOMMSG_DRAW_CARD, {0});
  Does("Li", CLIENT_CUSTOMMSG_STEP_CARD_CLICK, {0, 1});
  EXPECT_EQ(Has(6, dumplings), 2 * 5);
  EXPECT_EQ(Value("Li", "SilverCoin"), 0);

  Say("Li", "cards 1 3");
  const auto next = [&] { return Ask("Li", [](Player& p) { return BoardCards::Of(p)[1].State(); }); };
  Does("Li", CLIENT_CUSTOMMSG_DRAW_CARD, {0});
  EXPECT_EQ(next(), CARD_STATE::CARD_STATE_LOCK);
  Does("Li", CLIENT_CUSTOMMSG_STEP_CARD_CLICK, {0});
  EXPECT_EQ(next(), CARD_STATE::CARD_STATE_UNLOCK);
}

TEST_F(EarnedTest, AMonthAsAVipThatIsBoughtInTheFreeHourLasts) {
  Say("Li", "set GoldCoin 1000");
  Say("Li", "set FirstGiveVipCard 1");
  Does("Li", CLIENT_CUSTOMMSG_VIP_PROBATION, {1});
  EXPECT_EQ(Value("Li", "VIPLevel"), 1);
  Does("Li", CLIENT_CUSTOMMSG_VIP_CARD_BUY, {1});
  Lose("Li");
  server.Say("clock 2764800");  // 32 days
  Connect("Li");
  EXPECT_EQ(Value("Li", "VIPLevel"), 4);
}

// Midnight is in the free hour, and brings the last points for the next level.
TEST_F(EarnedTest, AVipLevelThatIsReachedInAFreeHourStays) {
  for (const char* words : {"set VIPLevel 4", "set VIPExp 1490", "set FirstGiveVipCard 1", "clock 23:30"})
    Say("Li", words);
  Does("Li", CLIENT_CUSTOMMSG_VIP_PROBATION, {1});
  server.Say("clock 3700");
  EXPECT_EQ(Value("Li", "VIPLevel"), 5);
}

TEST_F(EarnedTest, AVipBuysAsManyEntriesAsHisCardSays) {
  constexpr int heroes = int(ActionType::VIP_TYPE_MERIDIAN);
  Say("Li", "vip 9");
  const int most = Ask("Li", [=](Player& p) { return VipLimits::Find(p, heroes)->most; });
  ASSERT_GT(most, 0);
  for (int taps = 0; taps <= most; ++taps) Does("Li", CLIENT_CUSTOMMSG_VIP_BUY_EVENT, {heroes, 0});
  EXPECT_EQ(Ask("Li", [=](Player& p) { return VipLimits::Find(p, heroes)->done; }), most);
}

TEST_F(EarnedTest, ABetterCardBringsNoSecondGiftThatDay) {
  constexpr int gift = 20210002;
  for (int level : {4, 5}) {
    Say("Li", Format("vip {0}", {level}));
    Does("Li", CLIENT_CUSTOMMSG_VIP_DAY_GIFT_BAG_GET, {level});
    EXPECT_EQ(Has(6, gift), 20);
  }
}

TEST_F(EarnedTest, TheEndOfAHigherFreeHourIsTold) {
  Say("Li", "set SecondGiveVipCard 1");
  Does("Li", CLIENT_CUSTOMMSG_VIP_PROBATION, {3});
  EXPECT_GT(Value("Li", "VIPLevel"), 1);
  server.Say("clock 3700");
  EXPECT_EQ(Value("Li", "VIPLevel"), 0);
  std::string line;
  do line = clients["Li"]->Await(SERVER_CUSTOMMSG_SYSINFO);
  while (!line.empty() && line.find("vip_trial_over") == line.npos);
  EXPECT_NE(line, "");
}

TEST_F(EarnedTest, EachLanternKeepsTheGuestForItsDays) {
  constexpr int pets = 18, fox = 20301005, lantern = 20287059;
  constexpr int64_t threeDays = 3 * 86'400'000ll, moment = 60'000;
  Say("Li", Format("give {0} 3", {lantern}));
  const int64_t left =
      Ask("Li", [](Player& p) { return p.Bag(pets).Find(fox)->Get(prop::EnableTime) - p.world.Now(); });
  EXPECT_NEAR(double(left), double(3 * threeDays), double(moment));
}

TEST_F(EarnedTest, WhatLiesThereIsHisUnlessHeDoesNotWantIt) {
  constexpr int helmet = 20000501, herb = 20210011, minute = 62;
  auto lie = [&] {
    for (int thing : {helmet, herb}) Say("Li", Format("loot {0} 1 9 mine", {thing}));
  };
  Does("Li", CLIENT_CUSTOMMSG_OFFLINE_SET_PICKUP_TYPE, {6, 0});  // herbs and the like aren't picked up
  Say("Li", "empty 6");
  lie();
  Connect("Mei");
  With("Mei", [](Player& p) {
    p.at = p.world.accounts.Role("Li")->at;
    const auto lying = LyingKeys::Of(*p.scene.Get());
    ASSERT_EQ(lying.Count(), 2);
    for (int i = 0; i < 2; ++i) Answer(p, PickUpThing::Number, Args(std::vector<Variant>{lying[i].drop}));
    for (int thing : {helmet, herb}) EXPECT_EQ(p.Bag().Count(thing), 0) << "it lies there for Li";
  });
  Say("Li", "scene 1002");
  EXPECT_EQ(Has(6, helmet), 1) << "he has left the land";
  EXPECT_EQ(Has(6, herb), 0);
  Arrives("Li", 1002);
  Say("Li", "empty 6");
  Say("Li", "fill 20000101");
  lie();
  Pass(minute);
  EXPECT_EQ(Has(LeftOver, helmet), 1) << "his bag is full";
  EXPECT_EQ(Has(LeftOver, herb), 0);
  Say("Li", "set OffLineAutoPickUP 0");  // turns off picking up automatically
  for (auto [scene, kept] : {std::pair(505, 1), {1001, 0}}) {
    Say("Li", Format("scene {0}", {scene}));
    Arrives("Li", scene);
    Say("Li", "empty 6");
    lie();
    Pass(minute);
    EXPECT_EQ(Has(6, helmet), kept) << "where he can't go back to, it stays his: " << scene;
  }
}

TEST_F(EarnedTest, ATaskCountsWhatItAsksForWhereverItLies) {
  constexpr int task = 720, splinter = 20211011, asked = 4, bag = 6;
  auto counted = [&] { return Ask("Li", [=](Player& p) { return TaskSteps::Find(p, task)->count; }); };
  Say("Li", "story over 720");
  Say("Li", Format("task {0} accept", {task}));
  Say("Li", "empty 6");
  Say("Li", "fill 20000101");
  for (int i = 0; i < asked; ++i) Say("Li", Format("give {0}", {splinter}));
  EXPECT_EQ(Has(LeftOver, splinter), asked);
  EXPECT_EQ(counted(), asked);
  Say("Li", "empty 6");
  Does("Li", CLIENT_CUSTOMMSG_GET_SURPLUS_BAG);
  const int slot = Ask("Li", [=](Player& p) { return p.Bag().Find(splinter)->slot; });
  Does("Li", CLIENT_CUSTOMMSG_MOVEITEM, {bag, slot, Store, 1});
  EXPECT_EQ(Has(Store, splinter), asked);
  EXPECT_EQ(counted(), asked);
  Say("Li", Format("take 1 1 {0}", {Store}));
  EXPECT_EQ(counted(), asked - 1) << "it is gone";
  Say("Li", Format("give {0}", {splinter}));
  With("Li", [=](Player& p) { EXPECT_TRUE(Quests(p).Finish(task)); });
  EXPECT_EQ(Has(Store, splinter) + Has(bag, splinter), 0);
}

TEST_F(EarnedTest, WhoeverIsRewardedForABeastHasBroughtItDown) {
  Connect("Mei");
  Say("Mei", "set Level 60");
  Does("Li", CLIENT_CUSTOMMSG_TEAM_CREATE, {2102});
  Does("Mei", CLIENT_CUSTOMMSG_TEAM_REQUEST, {Value("Li", "TeamID")});
  Does("Li", CLIENT_CUSTOMMSG_TEAM_INVITE, {std::string("Mei")});
  for (const char* name : {"Li", "Mei"}) Say(name, "activity open 20007");
  Say("Li", "kill object:" + Say("Li", "spawn ridge_wolf"));
  auto felled = [&](const char* name) {
    return Ask(name, [](Player& p) {
      for (const ActivityPart& part : PartsOfActivity(p, 20007))
        if (part.Key() == 20007003) return part.Steps();
      return -1;
    });
  };
  EXPECT_EQ(felled("Li"), 1);
  EXPECT_EQ(felled("Mei"), 1);
}

// The player plays on one evening, and a little later on the next one.
TEST_F(EarnedTest, AGuildPaysForTheLastDayOfPlaying) {
  Connect("Li");
  Say("Li", "guild Ducks");
  Lose("Li");
  for (int hours : {25, 24}) {
    server.Say(Format("clock {0}", {hours * 3600}));
    EXPECT_EQ(Ask("Li", [](Player& p) { return CountLetters(p, "letter_earned_yesterday"); }), 1) << hours;
  }
}

// The clock was ten days ahead when the player was there last.
TEST_F(EarnedTest, AGuildPaysNobodyForDaysThatAClockSetBackRepeats) {
  Connect("Li");
  Say("Li", "guild Ducks");
  server.Say("clock 864000");
  Lose("Li");
  const auto letters = [&] {
    server.Say("clock 86400");
    return Ask("Li", [](Player& p) { return CountLetters(p, "letter_earned_yesterday"); });
  };
  server.Say("clock -864000");
  letters();  // the server believes the clock after a day
  const int before = letters();
  for (int day = 0; day < 4; ++day) EXPECT_EQ(letters(), before) << day;
}
}  // namespace
