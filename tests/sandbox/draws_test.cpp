/*
 * Plays activities with limited days and checks who pays, who gets a prize and when it is too
 * late. A test typically opens activities and sets gold, tickets or level with Say, sends requests
 * with Command or Does, then reads the player's state on the server through With or Ask. The clock
 * command moves time forward by seconds, so whole weeks pass at once and rankings close within a
 * test. PlayedTest works with one main player, PlayersTest with several named ones, whose order of
 * drawing decides their ranks.
 */
#include "properties/draws.h"
#include "records/activities.h"
#include "sandbox/answers/activities/activities.h"
#include "tests/sandbox/letters.h"
#include "tests/sandbox/played.h"
#include "tests/sandbox/players.h"

// Requests that can't be paid, or that the activity doesn't offer, cost no gold, tickets or points.
TEST_F(PlayedTest, DrawsRefuseWhatIsNotAllowed) {
  constexpr int wheel = 11201, forPoints = 11101, chest = 10101, closed = 11701;
  for (int activity : {wheel, forPoints, chest}) Say("activity open " + std::to_string(activity));
  Say("activity close " + std::to_string(closed));
  Say("set GoldCoin 100");
  Say("set LotteryBuyNumber 5");
  // Counts below 1 and huge ones are tried on purpose. Eleven tickets cost 110 gold, so one costs
  // 10 and two billion cost 20 billion, which no 32-bit int holds: a wrapped product could come
  // out negative and look affordable.
  struct {
    CLIENT_CUSTOM_MESSAGE_ENUM command;
    int first, second;
  } const refused[] = {
      {CLIENT_CUSTOMMSG_NEW_ACTIVITY_XSCJ_USE, wheel, 10},          // the player has five tickets
      {CLIENT_CUSTOMMSG_NEW_ACTIVITY_XSCJ_USE, wheel, -1}, {CLIENT_CUSTOMMSG_NEW_ACTIVITY_XSCJ_USE, chest, 1},
      {CLIENT_CUSTOMMSG_NEW_ACTIVITY_XSCJ_USE, closed, 1},
      {CLIENT_CUSTOMMSG_NEW_ACTIVITY_XSCJ_BUY, wheel, 11},          // costs 110 gold
      {CLIENT_CUSTOMMSG_NEW_ACTIVITY_XSCJ_BUY, wheel, 0}, {CLIENT_CUSTOMMSG_NEW_ACTIVITY_XSCJ_BUY, wheel, -5},
      {CLIENT_CUSTOMMSG_NEW_ACTIVITY_XSCJ_BUY, wheel, 2'000'000'000},
      {CLIENT_CUSTOMMSG_NEW_ACTIVITY_RARE_ITEM_LOTTERY_REFRESH, chest, 3},
      {CLIENT_CUSTOMMSG_NEW_ACTIVITY_RARE_ITEM_LOTTERY_REFRESH, wheel, 1},
      {CLIENT_CUSTOMMSG_NEW_ACTIVITY_RARE_ITEM_LOTTERY_BUY, chest, 1},  // the chest wasn't opened yet
      {CLIENT_CUSTOMMSG_NEW_ACTIVITY_GET_REWARD, forPoints, 11101031},  // no points
      // The prize for a rank, while the ranking still runs.
      {CLIENT_CUSTOMMSG_NEW_ACTIVITY_GET_REWARD, forPoints, 11101021},
      {CLIENT_CUSTOMMSG_NEW_ACTIVITY_GET_REWARD, wheel, 11201001},      // a prize that wasn't won
  };
  int things = 0;
  With([&](sandbox::Player& p) { things = int(p.Bag().Items().size()); });
  for (auto& [command, first, second] : refused) {
    Command(command, {first, second});
    With([&](sandbox::Player& p) {
      const bool isUntouched = p.Get(prop::GoldCoin) == 100 && p.Get(prop::LotteryBuyNumber) == 5 &&
          p.Get(prop::TotalRemainScore) == 0 && int(p.Bag().Items().size()) == things;
      EXPECT_TRUE(isUntouched) << int(command) << " " << first << " " << second;
    });
  }
  // One draw that is allowed shows that the refusals above were not due to draws failing
  // altogether.
  Command(CLIENT_CUSTOMMSG_NEW_ACTIVITY_XSCJ_USE, {wheel, 1});
  With([&](sandbox::Player& p) { EXPECT_EQ(p.Get(prop::LotteryBuyNumber), 4); });
}

// All random prizes are missing in the activity's file. Only the certain ones are left.
TEST_F(PlayedTest, ADrawWithoutPrizesTakesNoTicket) {
  constexpr int wheel = 11201, firstCertain = 11201021;
  Say("activity open 11201");
  Say("set LotteryBuyNumber 5");
  With([](sandbox::Player& p) {
    // Keys of this activity below 11201021 belong to the random prizes. With those gone the draw
    // has nothing to pick from, and the ticket must stay.
    ActivityParts::Of(p).RemoveIf(
        [](const ActivityParts& part) { return part.activity == wheel && part.key < firstCertain; });
  });
  Command(CLIENT_CUSTOMMSG_NEW_ACTIVITY_XSCJ_USE, {wheel, 1});
  With([](sandbox::Player& p) { EXPECT_EQ(p.Get(prop::LotteryBuyNumber), 5); });
}

TEST_F(PlayedTest, ThingsAreTradedInFiveTimesADay) {
  constexpr int pedlar = 23001, first = 23001001, pelt = 20210025, given = 20210022;
  for (const char* words : {"set Level 20", "open all", "activity open 23001", "empty 6"}) Say(words);
  Say("give 20210025 50");
  // Two tries more than allowed. Five pass, at 5 pelts for 3 things each, so 25 pelts remain and
  // 15 things arrive.
  for (int times = 0; times < 7; ++times) Command(CLIENT_CUSTOMMSG_NEW_ACTIVITY_GET_REWARD, {pedlar, first});
  With([](sandbox::Player& p) {
    EXPECT_EQ(p.Bag().Count(pelt), 50 - 5 * 5);
    EXPECT_EQ(p.Bag().Count(given), 5 * 3);
  });
}

// A hundred others have taken all that there is for one day.
TEST_F(PlayedTest, WhatAllTogetherMayTradeIsThereAgainTheNextDay) {
  constexpr int collecting = 1006, last = 1006003, price = 20210061, given = 20210033;
  // Hands out the price itself and calls the handler directly, since the other traders are roles
  // made without a client. It returns the whole count in the bag, so 1 means a first trade that
  // worked.
  auto trades = [](sandbox::Player& p) {
    p.Set(prop::Level, 20);
    p.Bag().Put(price, 5);
    Answer(p, CLIENT_CUSTOMMSG_NEW_ACTIVITY_GET_REWARD, sandbox::Args(std::vector<Variant>{collecting, last}));
    return p.Bag().Count(given);
  };
  Say("activity open 1006");
  With([&](sandbox::Player& li) {
    for (int i = 0; i < 100; ++i) {
      const std::string name = "Trader" + std::to_string(i);
      li.world.accounts.Create(name, 0, name, 1, 0);
      sandbox::Player& other = *li.world.accounts.Role(name);
      sandbox::OpenActivity(other, collecting);
      EXPECT_EQ(trades(other), 1);
    }
    EXPECT_EQ(trades(li), 0);
  });
  // 86400 seconds are one day, after which the shared supply is there again. Li got nothing
  // before, so the count goes from 0 to 1.
  Say("clock 86400");
  With([&](sandbox::Player& li) { EXPECT_EQ(trades(li), 1); });
}

TEST_F(PlayedTest, TheFundPaysBackToWhoHasBoughtIt) {
  constexpr int fund = 23005, ofLevel10 = 23005002, bought = 300, back = 60;
  Say("set GoldCoin 1000");
  Say("activity open 23005");
  Say("set Level 20");
  // The same claim is made twice. Refused at first, it must not be used up, since after the
  // purchase it still has to pay: 1000 - 300 + 60 = 760.
  for (bool isHis : {false, true}) {
    if (isHis) Command(CLIENT_CUSTOMMSG_NEW_ACTIVITY_FUND_BUY, {fund});
    Command(CLIENT_CUSTOMMSG_NEW_ACTIVITY_GET_REWARD, {fund, ofLevel10});
    With([=](sandbox::Player& p) { EXPECT_EQ(p.Get(prop::GoldCoin), isHis ? 1000 - bought + back : 1000); });
  }
}

// Prizes for ranks can be claimed on the day after the last one. Later they come by letter.
TEST_F(PlayedTest, APlaceInADrawIsNotLost) {
  constexpr int forPoints = 11101, firstPlace = 11101021;
  auto letters = [&] {
    int count = 0;
    With([&](sandbox::Player& p) { count = CountLetters(p, "letter_contest_text#Lucky Draw#1"); });
    return count;
  };
  auto draw = [&] {
    Say("activity open 11101");
    Say("set XSCJBuyNumber 1");
    Command(CLIENT_CUSTOMMSG_NEW_ACTIVITY_XSCJ_USE, {forPoints, 1});
  };
  draw();
  Say("clock 604800");
  // Clears the purse, so the 5000 checked below are the prize alone.
  Say("set SilverCoin 0");
  Command(CLIENT_CUSTOMMSG_NEW_ACTIVITY_GET_REWARD, {forPoints, firstPlace});
  With([](sandbox::Player& p) { EXPECT_EQ(p.Get(prop::SilverCoin), 5000); });
  Say("clock 86400");
  EXPECT_EQ(letters(), 0) << "he has taken it";

  // This time nobody claims, so the prize has to come by letter. The second week shows that it is
  // not sent again.
  draw();
  for (int week = 0; week < 2; ++week) {
    Say("clock 604800");
    EXPECT_EQ(letters(), 1);
  }
}

// Wen draws, then Li draws as often. Mei only buys tickets, and gets the gold back.
using sandbox::PlayersTest;
TEST_F(PlayersTest, AmongEqualsWhoeverWasThereFirstLeads) {
  constexpr int forPoints = 11101;
  for (const char* name : {"Li", "Mei", "Wen"}) {
    Connect(name);
    for (const char* words : {"activity open 11101", "activity open 10301", "activity open 24001", "set GoldCoin 1000"})
      Say(name, words);
  }
  for (const char* name : {"Wen", "Li"}) {
    Does(name, CLIENT_CUSTOMMSG_NEW_ACTIVITY_XSCJ_BUY, {forPoints, 10});
    Does(name, CLIENT_CUSTOMMSG_NEW_ACTIVITY_XSCJ_USE, {forPoints, 10});
    // Both have the same points, so this second between them is what decides the order.
    server.Say("clock 1");
  }
  Does("Mei", CLIENT_CUSTOMMSG_NEW_ACTIVITY_XSCJ_BUY, {forPoints, 90});
  server.Say("clock 1209600");
  const std::map<std::string, std::string> places{{"Wen", "1"}, {"Li", "2"}, {"Mei", ""}};
  for (auto& [name, place] : places)
    for (const std::string begin :
        {"letter_contest_text#Lucky Draw#", "letter_contest_text#Spenders#", "letter_festival_text#"}) {
      // Collects what follows begin in each letter that matches, which is the rank. A second
      // letter would give "11" and fail, so equality also proves that there is just one.
      std::string won;
      With(name, [&](sandbox::Player& p) {
        sandbox::Records letters = p.Record("RecvLetterRec");
        for (int row = 0; row < letters.Count(); ++row)
          if (const std::string text = letters.Get(row, 6).GetString(); text.starts_with(begin))
            won += text.substr(begin.size());
      });
      EXPECT_EQ(won, place) << name << ", " << begin;
    }
}

// Wen leads and deletes the role while the prizes wait. Li still has the prize of the third rank, and no other.
TEST_F(PlayersTest, APlaceThatIsSettledStays) {
  constexpr int forPoints = 11101;
  for (const char* name : {"Wen", "Mo", "Li"}) {
    Connect(name);
    Say(name, "activity open 11101");
    Say(name, "set XSCJBuyNumber 1");
    Does(name, CLIENT_CUSTOMMSG_NEW_ACTIVITY_XSCJ_USE, {forPoints, 1});
    server.Say("clock 1");
  }
  // Seven days end the ranking, and a day more sends the unclaimed prizes by letter. The role is
  // deleted in between, when ranks are settled but nothing is sent yet.
  server.Say("clock 604800");
  Lose("Wen");
  server.With([](sandbox::World& world) { ASSERT_EQ(world.accounts.Delete("Wen", "Wen"), sandbox::NoError); });
  server.Say("clock 86400");
  const std::string places = Ask("Li", [](sandbox::Player& p) {
    std::string won;
    sandbox::Records letters = p.Record("RecvLetterRec");
    for (int row = 0; row < letters.Count(); ++row)
      if (const std::string text = letters.Get(row, 6).GetString(); text.starts_with("letter_contest_text#Lucky Draw#"))
        won += text.back();
    return won;
  });
  // A "2" would mean that Li had moved up into the gap, and "23" that two prizes came.
  EXPECT_EQ(places, "3");
}

// On the day after the last one, players can only claim rewards.
TEST_F(PlayedTest, NothingIsSoldAfterItsLastDay) {
  Say("set Level 30");
  int today = 1;
  // Turns a day into the seconds from today and remembers it: day 1 to 7 is 6 * 86400 = 518400.
  // The days are meant to rise, so keep the table sorted by lastDay.
  auto goTo = [&](int day) { Say("clock " + std::to_string((day - std::exchange(today, day)) * 86400)); };
  auto pays = [&](CLIENT_CUSTOM_MESSAGE_ENUM command, int activity, int which) {
    // Gold is set to 1000 before each try, so anything below that was paid by this request alone.
    Say("set GoldCoin 1000");
    Command(command, {activity, which});
    bool hasPaid = false;
    With([&](sandbox::Player& p) { hasPaid = p.Get(prop::GoldCoin) < 1000; });
    return hasPaid;
  };
  struct {
    int lastDay;
    CLIENT_CUSTOM_MESSAGE_ENUM command;
    int activity, first, second;
  } const sales[] = {
      {7, CLIENT_CUSTOMMSG_NEW_ACTIVITY_GET_REWARD, 10601, 10601001, 10601001},
      {13, CLIENT_CUSTOMMSG_NEW_ACTIVITY_GRAND_GET, 24001, 24001002, 24001002},
      {20, CLIENT_CUSTOMMSG_NEW_ACTIVITY_RARE_ITEM_LOTTERY_REFRESH, 10101, 1, 1},
      {30, CLIENT_CUSTOMMSG_NEW_ACTIVITY_ZERO_BUY, 1007, 1007002, 1007003},
  };
  for (auto& [lastDay, command, activity, first, second] : sales) {
    goTo(lastDay);
    EXPECT_TRUE(pays(command, activity, first)) << activity;
    goTo(lastDay + 1);
    EXPECT_FALSE(pays(command, activity, second)) << activity;
  }
}
