// Who may marry whom, and when. Only the player who was asked can answer, and nothing is free by mistake.
#include <gtest/gtest.h>

#include "properties/marriage.h"
#include "records/friends.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/events/events.h"
#include "sandbox/answers/marriage/couples.h"
#include "sandbox/answers/marriage/weddings.h"
#include "sandbox/server/sandbox_server.h"
#include "tables/marriage.h"
#include "tables/named.h"
#include "tables/shops.h"

namespace sandbox {
namespace {

struct Listener : Client {
  int heard = 0;
  std::string words;
  void Send(const NetSender& message) override {
    ++heard;
    words.append(message.Bytes().begin(), message.Bytes().end());
  }
  void Disconnect() override {}
  bool IsOnCross() const override { return false; }
};

struct MarriageTest : testing::Test {
  SandboxServer server{{.games = 1}};  // the clock stands still
  std::map<std::string, Listener> ears;

  MarriageTest() {
    server.With([&](World& world) {
      for (auto [name, roleKey] : {std::pair("Li", 1), {"Bo", 2}, {"Mei", 5}, {"Wen", 6}}) {
        world.accounts.Create("all", 0, name, roleKey, 0);
        Ref<Player> p = world.accounts.Role(name);
        p->Set({{"Level", 80}, {"GoldCoin", 600}, {"BindGoldCoin", 0}});
        p->client = &ears[name];
      }
      for (auto& [name, one] : world.accounts.AllRoles())
        for (auto& [other, friendOf] : world.accounts.AllRoles())
          if (one != friendOf)
            Friends::Of(one).Add({.name = other,
                .role = friendOf->guid,
                .online = 1,
                .intimacy = name == "Bo" && other == "Wen" ? 519 : 520});
    });
  }
  ~MarriageTest() override {
    server.With([](World& world) {
      for (auto& [name, p] : world.accounts.AllRoles()) p->client = nullptr;
    });
  }
  void Does(const char* name, CLIENT_CUSTOM_MESSAGE_ENUM command, std::vector<Variant> args = {}) {
    server.With([&](World& world) { Answer(*world.accounts.Role(name), command, Args(args)); });
  }
  int64_t Guid(const char* name) {
    int64_t guid = 0;
    server.With([&](World& world) { guid = world.accounts.Role(name)->guid; });
    return guid;
  }
  int Value(const char* name, const char* property) {
    int value = 0;
    server.With([&](World& world) { value = world.accounts.Role(name)->Int(property); });
    return value;
  }
  std::string Couples() {
    std::string couples;
    server.With([&](World& world) {
      for (auto& [name, p] : world.accounts.AllRoles())
        if (Ref<Player> partner = world.accounts.WithGuid(p->Get(prop::lover_id)); partner && name < partner->name)
          couples += name + "+" + partner->name + " ";
    });
    return couples;
  }
  void Marry() {
    Does("Li", CLIENT_CUSTOMMSG_REQ_MARRIAGE, {Guid("Mei"), 2});
    Does("Mei", CLIENT_CUSTOMMSG_REQ_MARRIAGE_RET, {Guid("Li"), 2, 1});
  }
};

TEST_F(MarriageTest, OnlyWhoWasAskedIsHeard) {
  struct {
    const char* who;
    CLIENT_CUSTOM_MESSAGE_ENUM command;
    std::vector<Variant> args;
    const char* couples;
  } table[] = {
      {"Li", CLIENT_CUSTOMMSG_REQ_MARRIAGE, {Guid("Bo"), 2}, ""},  // two men
      {"Bo", CLIENT_CUSTOMMSG_REQ_MARRIAGE, {Guid("Wen"), 2}, ""},  // not close enough
      {"Wen", CLIENT_CUSTOMMSG_REQ_MARRIAGE_RET, {Guid("Bo"), 2, 1}, ""},
      {"Mei", CLIENT_CUSTOMMSG_REQ_MARRIAGE_RET, {Guid("Li"), 2, 1}, ""},  // nobody has asked her yet
      {"Li", CLIENT_CUSTOMMSG_REQ_MARRIAGE, {Guid("Mei"), 2}, ""},
      {"Wen", CLIENT_CUSTOMMSG_REQ_MARRIAGE_RET, {Guid("Li"), 2, 1}, ""},  // she wasn't asked
      {"Mei", CLIENT_CUSTOMMSG_REQ_MARRIAGE_RET, {Guid("Li"), 1, 1}, ""},  // another grade
      {"Mei", CLIENT_CUSTOMMSG_REQ_MARRIAGE_RET, {Guid("Li"), 2, 1}, "Li+Mei "},
      {"Li", CLIENT_CUSTOMMSG_REQ_MARRIAGE, {Guid("Wen"), 1}, "Li+Mei "},  // Li is married already
      {"Wen", CLIENT_CUSTOMMSG_REQ_MARRIAGE_RET, {Guid("Li"), 1, 1}, "Li+Mei "},
      {"Bo", CLIENT_CUSTOMMSG_REQ_MARRIAGE, {Guid("Mei"), 2}, "Li+Mei "},  // Mei is married, too
      {"Mei", CLIENT_CUSTOMMSG_REQ_MARRIAGE_RET, {Guid("Bo"), 2, 1}, "Li+Mei "},
      {"Li", CLIENT_CUSTOMMSG_RESPONSE_DIVORCE, {1, 1}, "Li+Mei "},  // nobody has asked for a divorce
      {"Li", CLIENT_CUSTOMMSG_REQ_DIVORCE, {1}, "Li+Mei "},  // costs 100, and Li has 80
      {"Li", CLIENT_CUSTOMMSG_REQ_DIVORCE, {}, "Li+Mei "},
      {"Li", CLIENT_CUSTOMMSG_REQ_DIVORCE, {1}, "Li+Mei "},  // is only free for Mei, who was asked
      {"Li", CLIENT_CUSTOMMSG_RESPONSE_DIVORCE, {1, 1}, "Li+Mei "},  // Li can't answer the request that Li has sent
      {"Mei", CLIENT_CUSTOMMSG_RESPONSE_DIVORCE, {1, 1}, ""},
  };
  for (auto& row : table) {
    Does(row.who, row.command, row.args);
    EXPECT_EQ(Couples(), row.couples) << row.who << " " << int(row.command);
  }
  EXPECT_EQ(Value("Li", "GoldCoin"), 80);
  EXPECT_EQ(Value("Mei", "GoldCoin"), 600);
}

TEST_F(MarriageTest, GiftsMakeUpForWhatADearerProposalCostsMore) {
  server.With([](World&) {
    int64_t plainest = 0;  // the cheapest proposal, less the worth of its gifts
    for (auto& [grade, row] : ConfigManager::Get<MarryMainCfgLoader>()->GetData()) {
      int64_t rest = ParseInt(Split(row.Coin, ',').at(1));
      for (std::string_view gift : SplitList(row.item, ';')) rest -= 2 * GoldToReplace(ParseInt(gift));
      if (grade == 1) plainest = rest;
      EXPECT_LE(rest, plainest) << grade;
    }
  });
}

TEST_F(MarriageTest, TwoWhoAreMarriedStayFriends) {
  Marry();
  for (int goes : {1, 2}) {  // ends the friendship, or blocks the friend
    Does("Li", CLIENT_CUSTOMMSG_FRIEND, {goes, "Mei"});
    Does("Li", CLIENT_CUSTOMMSG_FRIEND, {goes, "Wen"});
    server.With([](World& world) {
      EXPECT_TRUE(Friends::Has(*world.accounts.Role("Li"), "Mei"));
      EXPECT_FALSE(Friends::Has(*world.accounts.Role("Li"), "Wen"));
    });
  }
}

TEST_F(MarriageTest, SheIsAskedOnceAndNobodyBetweenThem) {
  ears["Mei"].heard = ears["Wen"].heard = 0;
  for (int tap = 0; tap < 3; ++tap) Does("Li", CLIENT_CUSTOMMSG_REQ_MARRIAGE, {Guid("Mei"), 2});
  Does("Bo", CLIENT_CUSTOMMSG_REQ_MARRIAGE, {Guid("Mei"), 2});
  EXPECT_EQ(ears["Mei"].heard, 1);
  EXPECT_EQ(ears["Wen"].heard, 0);
  server.With([](World& world) { StayedAway(*world.accounts.Role("Li")); });
  Does("Mei", CLIENT_CUSTOMMSG_REQ_MARRIAGE_RET, {Guid("Li"), 2, 1});
  EXPECT_EQ(Couples(), "") << "he has gone, and his question with him";
}

TEST_F(MarriageTest, WhenBothAskOneAnswerIsEnoughAndNobodyIsRefused) {
  Does("Li", CLIENT_CUSTOMMSG_REQ_MARRIAGE, {Guid("Mei"), 2});
  Does("Mei", CLIENT_CUSTOMMSG_REQ_MARRIAGE, {Guid("Li"), 2});
  const int64_t li = Guid("Li"), mei = Guid("Mei");
  ears["Li"].words = ears["Mei"].words = "";
  Does("Mei", CLIENT_CUSTOMMSG_REQ_MARRIAGE_RET, {li, 2, 1});
  Does("Li", CLIENT_CUSTOMMSG_REQ_MARRIAGE_RET, {mei, 2, 0});
  EXPECT_EQ(Couples(), "Li+Mei ");
  EXPECT_EQ(Value("Li", "GoldCoin") + Value("Mei", "GoldCoin"), 600 + 80) << "one of them pays";
  for (const char* name : {"Li", "Mei"})
    EXPECT_EQ(ears[name].words.find("marriage_refused"), std::string::npos) << name;
}

TEST_F(MarriageTest, WhoCannotAskReadsWhy) {
  struct {
    const char *who, *whom, *reason;
    int level;  // of the player who asks
  } table[] = {{"Li", "Bo", "marriage_same_sex", 80}, {"Bo", "Wen", "marriage_points", 80},
      {"Li", "Wen", "marriage_own_level", 79}, {"Wen", "Li", "marriage_level", 80}, {"Bo", "Mei", "", 80},
      {"Bo", "Mei", "marriage_thinks", 80}, {"Li", "Mei", "marriage_asked", 80}};
  for (auto& [who, whom, reason, level] : table) {
    server.With([&](World& world) { world.accounts.Role(who)->Set(prop::Level, level); });
    ears[who].words = "";
    Does(who, CLIENT_CUSTOMMSG_REQ_MARRIAGE, {Guid(whom), 2});
    EXPECT_EQ(ears[who].words.find("marriage_") != std::string::npos, *reason != 0) << who << " asks " << whom;
    EXPECT_NE(ears[who].words.find(reason), std::string::npos) << who << " asks " << whom;
  }
}

// Mei has closed the question. Asked again, she gets it once more, with ten new minutes.
TEST_F(MarriageTest, AQuestionCanBeAskedOnceMore) {
  for (int times = 1; times <= 2; ++times) {
    const int before = ears["Mei"].heard;
    Does("Li", CLIENT_CUSTOMMSG_REQ_MARRIAGE, {Guid("Mei"), 2});
    EXPECT_GT(ears["Mei"].heard, before) << times;
    server.Say("clock 400");
  }
  Does("Mei", CLIENT_CUSTOMMSG_REQ_MARRIAGE_RET, {Guid("Li"), 2, 1});
  EXPECT_EQ(Couples(), "Li+Mei ");
}

// Mei changes the place, which closes the question. Li has closed his window, and it stays closed.
TEST_F(MarriageTest, AQuestionComesAgainOnlyToWhoWasAsked) {
  Does("Li", CLIENT_CUSTOMMSG_REQ_MARRIAGE, {Guid("Mei"), 2});
  server.Say("clock 400");
  for (auto& [name, ear] : ears) ear.words = "";
  server.With([](World& world) {
    Ref<Player> mei = world.accounts.Role("Mei");
    mei->Enter(1001);
    mei->Ready();
  });
  server.Say("clock 3");
  EXPECT_NE(ears["Mei"].words.find("Li"), std::string::npos);
  EXPECT_EQ(ears["Li"].words.find("Mei"), std::string::npos);

  // Mei's window shows ten minutes again, and Mei has them.
  server.Say("clock 590");
  Does("Mei", CLIENT_CUSTOMMSG_REQ_MARRIAGE_RET, {Guid("Li"), 2, 1});
  EXPECT_EQ(Couples(), "Li+Mei ");
}
// Mei closes the question each time. Li's own window has closed after ten minutes.
TEST_F(MarriageTest, AQuestionDoesNotComeForEver) {
  Does("Li", CLIENT_CUSTOMMSG_REQ_MARRIAGE, {Guid("Mei"), 2});
  for (int place = 0; place < 3; ++place) {
    server.Say("clock 400");
    server.With([](World& world) {
      Ref<Player> mei = world.accounts.Role("Mei");
      mei->Enter(1001);
      mei->Ready();
    });
    server.Say("clock 3");
    server.Say("clock 1");
  }
  Does("Mei", CLIENT_CUSTOMMSG_REQ_MARRIAGE_RET, {Guid("Li"), 2, 1});
  EXPECT_EQ(Couples(), "");
}
TEST_F(MarriageTest, FlowersWaitUntilThePlaceCanBeSeen) {
  auto hasRead = [&] { return ears["Mei"].words.find("flowers_from") != std::string::npos; };
  server.With([](World& world) {
    Give(*world.accounts.Role("Li"), {{Named::Roses, 1}});
    world.accounts.Role("Mei")->Enter(1001);
  });
  Does("Li", CLIENT_CUSTOMMSG_FRIEND, {15, 1, Guid("Mei"), int(Named::Roses), 1});
  EXPECT_FALSE(hasRead());
  server.With([](World& world) { world.accounts.Role("Mei")->Ready(); });
  server.Say("clock 3");
  server.Say("clock 1");  // the steps run after the command that moves the clock
  EXPECT_TRUE(hasRead());
}
TEST_F(MarriageTest, AQuestionEndsAfterTenMinutes) {
  Does("Li", CLIENT_CUSTOMMSG_REQ_MARRIAGE, {Guid("Mei"), 2});
  server.Say("clock 601");
  Does("Mei", CLIENT_CUSTOMMSG_REQ_MARRIAGE_RET, {Guid("Li"), 2, 1});
  EXPECT_EQ(Couples(), "");
}

TEST_F(MarriageTest, AQuestionCostsWhatWasReadWhenItWasAsked) {
  server.With([](World& world) { world.accounts.Role("Li")->Set(prop::BindGoldCoin, 199); });
  Does("Li", CLIENT_CUSTOMMSG_REQ_MARRIAGE, {Guid("Mei"), 1});
  server.With([](World& world) { world.accounts.Role("Li")->Set(prop::BindGoldCoin, 0); });
  Does("Mei", CLIENT_CUSTOMMSG_REQ_MARRIAGE_RET, {Guid("Li"), 1, 1});
  EXPECT_EQ(Value("Li", "GoldCoin"), 600) << "nobody has told him of gold";
  EXPECT_EQ(Couples(), "");
}

TEST_F(MarriageTest, ABoxIsForTheOtherOne) {
  Marry();
  server.With([](World& world) {
    for (const char* name : {"Li", "Mei"}) world.accounts.Role(name)->Set(prop::GoldCoin, 5000);
  });
  Does("Li", CLIENT_CUSTOMMSG_REQ_LOVE_BOX);
  EXPECT_EQ(Value("Mei", "lbox_now"), 1);
  EXPECT_EQ(Value("Li", "lbox_now"), 0);
  Does("Mei", CLIENT_CUSTOMMSG_REQ_LOVE_BOX);
  EXPECT_EQ(Value("Li", "lbox_now"), 1) << "Mei can give one back";
}

TEST_F(MarriageTest, CardsThatNoGuestHasUsedBringTheirGoldBack) {
  Marry();
  constexpr int before = 80, price = 9, bought = 5, used = 2, buys = 3;
  server.With([&](World& world) {
    Ref<Player> li = world.accounts.Role("Li"), mei = world.accounts.Role("Mei");
    li->Set(prop::GoldCoin, before);
    CurrentWedding(world).couple = Booking{1, li->guid, mei->guid, world.Now()};
  });
  server.With([](World& world) { world.accounts.Role("Li")->Set(prop::GoldCoin, price - 1); });
  Does("Li", CLIENT_CUSTOMMSG_REQ_MAR_INVIT, {buys, 0});  // as many as the player can pay for
  EXPECT_NE(ears["Li"].words.find(CannotPay), std::string::npos);
  server.With([](World& world) { world.accounts.Role("Li")->Set(prop::GoldCoin, before); });
  Does("Li", CLIENT_CUSTOMMSG_REQ_MAR_INVIT, {buys, bought});
  EXPECT_EQ(Value("Li", "GoldCoin"), before - bought * price);
  Does("Mei", CLIENT_CUSTOMMSG_REQ_MAR_INVIT, {buys, 1});
  server.With([&](World& world) {
    CurrentWedding(world).cards = bought - used;  // the free invitations, and three of the bought ones
    CancelWedding(*world.accounts.Role("Li"));
    Records letters = world.accounts.Role("Li")->Record("RecvLetterRec");
    const int letter = letters.Find(6, "letter_earned_text#wedding_cards");
    ASSERT_GE(letter, 0);
    EXPECT_NE(letters.Get(letter, 8).ToString().find(std::to_string((bought - used) * price)), std::string::npos);
    EXPECT_LT(world.accounts.Role("Mei")->Record("RecvLetterRec").Find(6, "letter_earned_text#wedding_cards"), 0)
        << "each unused card is paid back once";
  });
}

TEST_F(MarriageTest, AnEntryThatWasPaidForStaysUntilItIsUsed) {
  Marry();
  server.With([](World& world) { world.accounts.Role("Li")->Set(prop::clone_total, 0); });
  Does("Li", CLIENT_CUSTOMMSG_REQ_MARRAY_CLONE, {0});
  EXPECT_EQ(Value("Li", "clone_total"), 1);
  for (int day = 0; day < 2; ++day) {
    server.With([](World& world) { NewDay(*world.accounts.Role("Li")); });
    EXPECT_EQ(Value("Li", "clone_total"), 2) << "the free one of that day, and his own";
  }
  for (int left : {1, 0}) {
    server.Say(Format("as Li event {0}", {Named::BridgeForTwo}));
    EXPECT_EQ(Value("Li", "clone_total"), left);
  }
  server.With([](World& world) { NewDay(*world.accounts.Role("Li")); });
  EXPECT_EQ(Value("Li", "clone_total"), 1) << "the free one";
}

// Mei would pay for Li's entry, but has no gold.
TEST_F(MarriageTest, WhoCannotPayHasNotRefused) {
  Marry();
  server.With([](World& world) {
    world.accounts.Role("Li")->Set(prop::clone_total, 0);
    world.accounts.Role("Mei")->Set(prop::GoldCoin, 0);
  });
  Does("Li", CLIENT_CUSTOMMSG_REQ_MARRAY_CLONE, {1});
  ears["Li"].words = "";
  Does("Mei", CLIENT_CUSTOMMSG_REQ_CLONE_RESPONSE, {Guid("Li"), 1});
  EXPECT_NE(ears["Li"].words.find("marriage_unpaid"), std::string::npos);
}

// Wen is offline when Li invites her.
TEST_F(MarriageTest, AGuestWhoIsOfflineCannotBeInvited) {
  Marry();
  server.Say("as Li wedding");
  server.With([](World& world) { world.accounts.Role("Wen")->client = nullptr; });
  ears["Li"].words = "";
  Does("Li", CLIENT_CUSTOMMSG_REQ_MAR_INVIT, {2, "Wen"});
  EXPECT_NE(ears["Li"].words.find("team_away"), std::string::npos);
}

TEST_F(MarriageTest, WhoWaitsForAnAnswerReadsThatTheOtherOneHasGone) {
  Marry();
  // Without an entry, Li has to ask for one.
  server.With([](World& world) { world.accounts.Role("Li")->Set(prop::clone_total, 0); });
  for (auto [command, what] : {std::pair(CLIENT_CUSTOMMSG_REQ_DIVORCE, 0), {CLIENT_CUSTOMMSG_REQ_MARRAY_CLONE, 1}}) {
    Does("Li", command, {what});
    ears["Li"].words = "";
    server.With([](World& world) { StayedAway(*world.accounts.Role("Mei")); });
    EXPECT_NE(ears["Li"].words.find("team_away"), std::string::npos) << int(command);
  }
}

TEST_F(MarriageTest, WhoWasLeftWhileAwayFindsALetter) {
  Marry();
  server.With([](World& world) {
    world.accounts.Role("Mei")->client = nullptr;
    world.accounts.Role("Li")->Set(prop::GoldCoin, 100);
  });
  Does("Li", CLIENT_CUSTOMMSG_REQ_DIVORCE, {1});
  EXPECT_EQ(Couples(), "");
  server.With(
      [](World& world) { EXPECT_GE(world.accounts.Role("Mei")->Record("RecvLetterRec").Find(5, "letter_parted"), 0); });
}

TEST_F(MarriageTest, WhoDidNotAgreeKeepsTheChildAndItsNextParentSharesIt) {
  Marry();
  server.With([](World& world) {
    for (const char* parent : {"Li", "Mei"})
      world.accounts.Role(parent)->Set({{"GoldCoin", 2000}, {"baby_step", 1}, {"baby_level", 3}, {"baby_exp", 40}});
    world.accounts.Role("Mei")->Set(prop::lovebox_day, world.Today());
  });
  Does("Li", CLIENT_CUSTOMMSG_REQ_DIVORCE, {1});
  EXPECT_EQ(Value("Li", "baby_level"), 0);
  EXPECT_EQ(Value("Mei", "baby_level"), 3);
  EXPECT_GT(Value("Mei", "lovebox_day"), 0);
  Marry();
  EXPECT_EQ(Value("Li", "baby_level"), 3);
  EXPECT_EQ(Value("Li", "baby_exp"), 40);
}

TEST_F(MarriageTest, AnHourBelongsToOneCouple) {
  server.Say("as Li clock 12:10");
  Does("Li", CLIENT_CUSTOMMSG_REQ_MAR_APPOINT, {5});
  EXPECT_EQ(Value("Li", "marri_state"), 0) << "he isn't married";
  Marry();
  Does("Bo", CLIENT_CUSTOMMSG_REQ_MARRIAGE, {Guid("Wen"), 2});
  server.With([](World& world) {
    for (const char* name : {"Bo", "Wen"})
      Friends::Of(world.accounts.Role(name))
          .Set(world.accounts.Role(name)->name == "Bo" ? 2 : 0, &Friends::intimacy, 900);
  });
  Does("Bo", CLIENT_CUSTOMMSG_REQ_MARRIAGE, {Guid("Wen"), 2});
  Does("Wen", CLIENT_CUSTOMMSG_REQ_MARRIAGE_RET, {Guid("Bo"), 2, 1});
  ASSERT_EQ(Couples(), "Bo+Wen Li+Mei ");
  // hours that don't exist, at noon, and at 14:00
  for (int place : {0, 3, 99, 5}) Does("Li", CLIENT_CUSTOMMSG_REQ_MAR_APPOINT, {place});
  EXPECT_EQ(Value("Mei", "marri_state"), 2);
  Does("Bo", CLIENT_CUSTOMMSG_REQ_MAR_APPOINT, {5});
  EXPECT_EQ(Value("Bo", "marri_state"), 1) << "it is taken";
  Does("Mei", CLIENT_CUSTOMMSG_REQ_DIVORCE, {1});  // then the hour is free again
  Does("Bo", CLIENT_CUSTOMMSG_REQ_MAR_APPOINT, {5});
  EXPECT_EQ(Value("Bo", "marri_state"), 2);
  server.With([](World& world) { world.accounts.Role("Wen")->client = nullptr; });
  server.Say("as Li clock 14:31");
  EXPECT_EQ(Value("Wen", "marri_state"), 1) << "they have missed it, and may choose another one";
  server.With([](World& world) {
    EXPECT_GE(world.accounts.Role("Wen")->Record("RecvLetterRec").Find(5, "letter_meanwhile"), 0) << "as she was away";
  });
}

// Mei divorces while Li has these screens open.
TEST_F(MarriageTest, WhoPlansAWeddingAfterADivorceReadsWhyThereIsNone) {
  Marry();
  Does("Mei", CLIENT_CUSTOMMSG_REQ_DIVORCE, {1});
  for (auto command : {CLIENT_CUSTOMMSG_REQ_MAR_APPOINT, CLIENT_CUSTOMMSG_REQ_MAR_START}) {
    ears["Li"].words = "";
    Does("Li", command, {5});
    EXPECT_NE(ears["Li"].words.find("marriage_over"), std::string::npos) << int(command);
  }
}

TEST_F(MarriageTest, GuestsComeWithACard) {
  Marry();
  server.Say("as Li wedding");
  Does("Bo", CLIENT_CUSTOMMSG_REQ_MAR_INVIT, {2, "Wen"});  // it isn't Bo's wedding
  Does("Li", CLIENT_CUSTOMMSG_REQ_MAR_INVIT, {3, -5});
  Does("Li", CLIENT_CUSTOMMSG_REQ_MAR_INVIT, {3, 1'000'000'000});
  EXPECT_EQ(Value("Li", "GoldCoin"), 80);
  ears["Mei"].heard = 0;
  for (int tap = 0; tap < 3; ++tap) Does("Wen", CLIENT_CUSTOMMSG_REQ_MAR_INVIT, {0});
  EXPECT_EQ(ears["Mei"].heard, 1) << "she reads once that somebody has asked";
  Does("Li", CLIENT_CUSTOMMSG_REQ_MAR_INVIT, {2, "Wen"});
  Does("Li", CLIENT_CUSTOMMSG_REQ_MAR_INVIT, {2, "Wen"});
  EXPECT_EQ(ears["Mei"].heard, 2) << "and once that she comes";
}

// Li throws a bouquet in the last minute of the feast.
TEST_F(MarriageTest, SweetsThatNobodyHasTakenAreForWhoeverHasPaid) {
  constexpr int skewer = 20220013;
  Marry();
  server.Say("as Li wedding");
  server.With([](World& world) {
    Ref<Player> li = world.accounts.Role("Li");
    ASSERT_TRUE(EnterEvent(*li, Named::WeddingFeast));
    li->Ready();
    li->scene->Set(prop::Sceneheat, 95);
    ThingUsed(*li, Named::SmallBouquet, 1);
  });
  server.Say("as Li event won");
  server.Say("clock 31");
  server.With([](World& world) { EXPECT_EQ(world.accounts.Role("Li")->Bag().Count(skewer), 3); });
}

// Li goes home for a moment, and everybody closes the game. The wedding lasts half an hour.
TEST_F(MarriageTest, FlowersCountUntilTheWeddingIsOver) {
  Marry();
  server.Say("as Li wedding");
  server.With([](World& world) {
    Ref<Player> li = world.accounts.Role("Li");
    li->Enter(world.FirstScene(false));
    li->Ready();
    ASSERT_TRUE(EnterEvent(*li, Named::WeddingFeast));
    li->Ready();
    ThingUsed(*li, Named::SmallBouquet, 1);
    li->Back();
    for (auto& [name, p] : world.accounts.AllRoles()) p->End();
  });
  for (auto [seconds, waits] : {std::pair(600, true), {1300, false}}) {
    server.Say(Format("clock {0}", {seconds}));
    server.With([&](World& world) { EXPECT_EQ(world.IsAwaitingSomebody(), waits) << seconds; });
  }
}

TEST_F(MarriageTest, NobodyIsDrivenToTheFeastDeadNorSentHomeWithoutAWord) {
  constexpr int onRoad = 3;
  Marry();
  server.Say("as Li wedding");
  Does("Li", CLIENT_CUSTOMMSG_REQ_MAR_INVIT, {2, "Wen"});
  server.With([&](World& world) {
    Ref<Scene> garden = world.SceneFor(Garden);
    for (const char* name : {"Li", "Mei", "Wen"}) {
      Ref<Player> p = world.accounts.Role(name);
      p->Enter(*garden, {64, 0, 20}, 0);
      p->Ready();
    }
    EXPECT_TRUE(EnterEvent(*world.accounts.Role("Wen"), Named::WeddingFeast));
    world.accounts.Role("Mei")->Set({{"HP", int64_t(0)}, {"Dead", 1}});
  });
  Does("Li", CLIENT_CUSTOMMSG_REQ_MAR_START);
  EXPECT_EQ(Value("Mei", "marri_state"), onRoad);
  EXPECT_EQ(Value("Mei", "Dead"), 0);
  server.With([](World& world) { world.accounts.Role("Wen")->Ready(); });
  server.Say("clock 3");
  Does("Li", CLIENT_CUSTOMMSG_REQ_DIVORCE);
  Does("Mei", CLIENT_CUSTOMMSG_RESPONSE_DIVORCE, {1, 1});
  ears["Wen"].words = "";
  server.Say("clock 2");
  server.With([&](World&) { EXPECT_NE(ears["Wen"].words.find("wedding_parted"), std::string::npos); });
}

}  // namespace
}  // namespace sandbox
