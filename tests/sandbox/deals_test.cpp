// Nothing is taken from players for nothing, and nobody keeps an item after getting the price back.
#include <atomic>
#include <thread>

#include "properties/arena.h"
#include "properties/marriage.h"
#include "records/honours.h"
#include "records/shop.h"
#include "records/skills.h"
#include "sandbox/answers/answers.h"
#include "tests/sandbox/played.h"
#include "tests/sandbox/wire_client.h"

namespace sandbox {
namespace {
constexpr auto Planted = CLIENT_CUSTOM_MESSAGE_ENUM(30'001);  // no feature uses this number
constexpr int Potion = 20210001, Helmet = 20000501, Fox = 20301001, Pets = 18, Style = 1004;
// Stays in place until it is replaced, so one handler can get the same request several times. Set
// it before the first request, since calling an empty std::function throws.
std::function<void(Player&)> planted;  // the handler of the request
std::atomic<int> spent = 0;

struct Remembered {
  FIELD(int, times);
};
}  // namespace

ANSWERS {
  On(Planted, [](Player& p, Args) { planted(p); });
  When(MoneySpent, [](Player&, CapitalType, int64_t amount) { spent += int(amount); });
}

namespace {
struct DealsTest : PlayedTest {
  // The first "losses" is thrown away: it takes what the setup or an earlier request left in the
  // report, so the returned text is about this answer alone.
  std::string Does(const std::function<void(Player&)>& answer) {  // returns what the server reports about it
    Say("losses");
    planted = answer;
    Command(Planted);
    return Say("losses");
  }
  int64_t Value(const char* property) {
    int64_t value = 0;
    With([&](Player& p) { value = p.Long(property); });
    return value;
  }
};

void Take(Player& p, int gold) { EXPECT_TRUE(Pay(p, {{Gold, gold}})); }

TEST_F(DealsTest, EachLossIsTold) {
  With([](Player& p) {
    p.Set({{"GoldCoin", 1000}, {"VIPExp", 50}, {"HP", int64_t(10)}, {"baby_step", 1}});
    p.Bag().PutAt(20, Potion, 3);
    p.Bag().PutAt(21, Potion, 3);
    for (int place : {22, 23}) p.Bag().PutAt(place, Helmet, 1, {{"Star", 3}, {"SuitLevel", 1}});
  });
  Say("learn " + std::to_string(Style));
  // The cases run in order on one player, each on what the last one left: slot 20 loses 2 of its 3
  // potions, slot 21 all 3, and the payments add up to 28 + 70 = 98 of the 1000 gold.
  const struct {
    const char* told;
    void (*taken)(Player&);
  } cases[] = {
      {"7 of GoldCoin", [](Player& p) { Take(p, 7); }},
      {"2 of 20210001", [](Player& p) { p.Bag().Take(20, 2); }},
      {"3 of 20210001", [](Player& p) { p.Bag().Remove(21); }},
      {"1 of 20301001", [](Player& p) { p.Bag(Pets).Remove(p.Bag(Pets).Find(Fox)->slot); }},
      {"7 of GoldCoin",
          [](Player& p) {  // and a counter changes
    Take(p, 7);
    p.Add(prop::LadderPlayCount, 1);
    StoreDayLimits::Of(p).Put({.row = 1, .bought = 1});
  }},
      {"7 of GoldCoin",
          [](Player& p) {  // and a feature changes its state
    Take(p, 7);
    ++p.State<Remembered>().times;
  }},
      {"7 of GoldCoin",
          [](Player& p) {  // and the player's health changes
    Take(p, 7);
    p.Add(prop::HP, 1);
  }},
      {"70 of GoldCoin",
          [](Player& p) {
    Take(p, 70);
    Give(p, {{Silver, 1}});
  }},
      {"3 of 20000501's Star", [](Player& p) { p.Bag().PutAt(22, Helmet); }},
      {"1 of 20000501's SuitLevel", [](Player& p) { p.Bag().At(23)->Set(prop::SuitLevel, 0); }},
      {"50 of VIPExp", [](Player& p) { p.Set(prop::VIPExp, 0); }},
      {"1 of faction_active_rec", [](Player& p) { KnownStyles::Of(p).RemoveOf(Style); }},
      {"1 of baby_step", [](Player& p) { p.Set(prop::baby_step, 0); }},
  };
  for (auto& [told, taken] : cases) {
    const std::string heard = Does(taken);
    EXPECT_TRUE(heard.find("has taken ") < heard.find(told)) << told << ": " << heard;
  }
}

TEST_F(DealsTest, WhatIsRefusedOrFailsCostsNothing) {
  static constexpr auto take = [](Player& p) {  // 20 silver, a better potion and two plain ones
    EXPECT_TRUE(Pay(p, {{Silver, 20}}));
    p.Bag().Remove(20);
    p.Bag().Take(21, 2);
    ++Today(p, "wishes");
  };
  const struct {
    const char* what;
    bool isBack, isTold;
    void (*answer)(Player&);
  } cases[] = {
      {"it was refused", true, false,
          [](Player& p) {
    take(p);
    p.Error(NotPossibleNow);
  }},
      {"no table has what it gives", true, false,
          [](Player& p) {
    take(p);
    // A gift that works, so that the failing one after it has something to undo: the count of
    // 20210003 must end where it began.
    Give(p, {{20210003, 1}});
    Give(p, {{20219999, 1}});
  }},
      {"it was given away", false, false,
          [](Player& p) {
    take(p);
    GivesAway(p);
  }},
      {"a part of it was refused, and he has the other", false, false,
          [](Player& p) {
    take(p);
    Give(p, {{20210003, 1}});
    p.Error(NotPossibleNow);
  }},
      {"it was refused, and he keeps a title", true, true,
          [](Player& p) {
    take(p);
    // Unlike the potion above, a title put straight into the records doesn't keep the price from
    // coming back. The player ends with both, which is why the report must mention title_rec.
    Titles::Of(p).Put({.title = 101});
    p.Error(NotPossibleNow);
  }},
  };
  for (auto& each : cases) {
    SCOPED_TRACE(each.what);
    // An address kept just to compare, never to read through, as the item may be gone by then. A
    // returned copy with equal properties would not pass.
    const void* worthy = nullptr;
    int others = 0;
    // Everything is set anew because some cases keep the price. One of them also leaves a 20210003
    // in the bag, so others is counted here instead of taken as 0.
    With([&](Player& p) {
      worthy = p.Bag().PutAt(20, Potion, 1, {{"Level", 5}}).get();
      p.Bag().PutAt(21, Potion, 4);
      p.Set(prop::SilverCoin, 500);
      others = p.Bag().Count(20210003);
      Today(p, "wishes") = 0;
    });
    spent = 0;
    EXPECT_EQ(Does(each.answer).find("title_rec") != std::string::npos, each.isTold);
    With([&](Player& p) {
      EXPECT_EQ(p.Int(prop::SilverCoin), each.isBack ? 500 : 480);
      EXPECT_EQ(p.Bag().At(20).get() == worthy, each.isBack) << "the very same one, in its place";
      EXPECT_EQ(p.Bag().At(21)->Amount(), each.isBack ? 4 : 2);
      EXPECT_EQ(Today(p, "wishes"), each.isBack ? 0 : 1);
      EXPECT_TRUE(!each.isBack || p.Bag().Count(20210003) == others);
    });
    // Listeners may hear of money only if it stays paid. Otherwise whatever counts spending would
    // credit the 20 silver that came back.
    EXPECT_EQ(spent, each.isBack ? 0 : 20);
  }
}

TEST_F(DealsTest, ASecondTapBeforeTheAnswerTakesNothing) {
  With([](Player& p) { p.Set(prop::GoldCoin, 1000); });
  planted = [](Player& p) {
    Take(p, 10);
    Give(p, {{Potion, 1}});
  };
  Say("delay 300");
  // The first 1 and the 2 are different purchases and cost 10 each. Both other 1s repeat a request
  // that is still unanswered, even with the 2 in between, so 1000 - 20 = 980 remains.
  for (int goods : {1, 1, 2, 1}) Command(Planted, {goods});
  EXPECT_EQ(Value("GoldCoin"), 980) << "once for each of the two";
  // The client must have seen the new gold first. Before that, one more request for 1 would count
  // as another tap.
  Until([] { return MainPlayer()->Get(prop::GoldCoin) == 980; });
  Command(Planted, {1});
  EXPECT_EQ(Value("GoldCoin"), 970) << "bought again, on purpose";
}

// Clients don't confirm each message at once, so the system takes a quick connection for a slower one. Games that repeat
// an upgrade by themselves ask for the next step as soon as they hear of the last. That is no second tap, also if the
// server has sent more meanwhile.
TEST(QuickDealsTest, AStepAfterTheAnswerIsNoSecondTap) {
  constexpr auto answered = SERVER_CUSTOM_MESSAGE_ENUM(30'001);
  planted = [](Player& p) {
    Take(p, 10);
    Give(p, {{Potion, 1}});
    p.Send(answered, {});
  };
  SandboxServer server;
  WireClient game(server.Port());
  game.Login("li", "secret");
  game.Create("Li");
  ASSERT_TRUE(game.Enter("Li"));
  const auto with = [&](const std::function<void(Player&)>& step) {
    server.With([&](World& world) { step(*world.accounts.Role("Li")); });
  };
  with([](Player& p) { p.Set(prop::GoldCoin, 1000); });
  // Sixty rounds with 20 ms of rest each: for at least 1.2 seconds the server sends messages that
  // no request led to.
  for (int messages = 0; messages < 60; ++messages) {  // while the player asks for nothing
    with([](Player& p) { p.Send(answered, {}); });
    game.Await(answered);
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
  }
  game.Command(Planted);
  game.Await(answered);
  with([&](Player& p) {
    game.Command(Planted);
    p.Notice("sold_out");
  });
  int64_t gold = 0;
  // Nothing awaits the second answer, so the gold is polled. Had the request been taken for a
  // second tap, it would stay at 990.
  for (int tries = 0; tries < 1000 && gold != 980; ++tries) {
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
    with([&](Player& p) { gold = p.Get(prop::GoldCoin); });
  }
  EXPECT_EQ(gold, 980);
}

TEST_F(DealsTest, ASecondTapAfterASuccessIsNotRefused) {
  static std::string said;
  static bool isDone;
  Say("delay 300");
  // The plus signs turn both lambdas into the same pointer type, which the list needs. One step
  // changes the bag and the other a property, as either has to count as a success.
  for (void (*step)(Player&) :
      {+[](Player& p) { p.Bag().PutAt(20, Potion); }, +[](Player& p) { p.Set(prop::ShowTitleID, 7); }}) {
    isDone = false;
    planted = [step](Player& p) {
      if (std::exchange(isDone, true)) p.Notice("guild_store_gone");
      else step(p);
      said = p.ledger.InWords();
    };
    Command(Planted);
    Command(Planted);
    // The second request does reach the handler, or said would still describe the step. Its
    // complaint is missing from the ledger while the success is still news to the player.
    EXPECT_EQ(said, "changes nothing") << "this player was the faster one";
    for (int frames = 0; frames < 15; ++frames) client.Frame();
    Command(Planted);
    EXPECT_NE(said.find("guild_store_gone"), std::string::npos) << said;
  }
}

TEST_F(DealsTest, WhoCannotPayGetsNothing) {
  static constexpr auto lacks = [](Player& p) { EXPECT_FALSE(Pay(p, {{Gold, 1'000'000'000}})); };
  const std::string told = Does([](Player& p) {
    lacks(p);
    Give(p, {{Potion, 1}});
  });
  // Goods that follow a failed payment are reported, which is how a handler that ignores the
  // result of Pay shows up.
  EXPECT_NE(told.find("has given 1 of 20210001"), std::string::npos) << told;
  With([](Player& p) { p.Set(prop::SilverCoin, 500); });
  const std::string fair = Does([](Player& p) {
    lacks(p);
    EXPECT_TRUE(Pay(p, {{Silver, 20}})) << "so he pays otherwise";
    Give(p, {{Potion, 1}});
  });
  EXPECT_EQ(fair.find("has given"), std::string::npos) << fair;
}

TEST_F(DealsTest, WhoIsRefusedReadsWhatWasLacking) {
  static int reason = 0;
  const struct {
    int told;
    void (*answer)(Player&);
  } cases[] = {
      {TooLittleMoney, [](Player& p) { EXPECT_FALSE(Pay(p, {{Potion, 1}, {Gold, 1001}})); }},
      {TooFewThings, [](Player& p) { EXPECT_FALSE(Pay(p, {{Potion, 4}, {Gold, 1}})); }},
      {NotPossibleNow, [](Player& p) { EXPECT_TRUE(Pay(p, {{Potion, 1}})); }},
      {NotPossibleNow, [](Player&) {}},
  };
  for (auto& [told, answer] : cases) {
    // With 1000 gold and 3 potions, 1001 gold is one too many and gives TooLittleMoney, while 4
    // potions give TooFewThings.
    With([](Player& p) {
      p.Set(prop::GoldCoin, 1000);
      p.Bag().PutAt(20, Potion, 3);
    });
    Does([answer](Player& p) {
      answer(p);
      // The argument is the fallback: it comes back when nothing was lacking, both after a payment
      // that worked and when none was tried.
      reason = p.deal->ReasonOf(NotPossibleNow);
      p.Error(reason);
    });
    EXPECT_EQ(reason, told);
  }
}
}  // namespace
}  // namespace sandbox
