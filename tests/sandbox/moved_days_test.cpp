// An update moves the days of events. Players keep what they have paid for and collected.
#include <nlohmann/json.hpp>

#include "sandbox/answers/activities/activities.h"
#include "tables/activities.h"
#include "tests/sandbox/letters.h"
#include "tests/sandbox/players.h"

namespace sandbox {
namespace {
struct MovedDaysTest : PlayersTest {
  int day = 1;  // since the server opened
  void GoTo(int next) { server.Say(Format("clock {0}", {(next - std::exchange(day, next)) * 86'400})); }
  void Move(int activity, int first, int last) {  // the server has the tables
    server.With([=](World&) {
      auto its = ConfigManager::Get<PloyMenuLoader>()->GetActivityXMLLoader(activity);
      its->GoingDay = first;
      its->CloseDay = last;
    });
  }
};

// Li is new on the third day, when one of the events has already begun.
TEST_F(MovedDaysTest, AnEventThatLastsLongerGoesOnWhereThePlayerIs) {
  GoTo(3);
  Connect("Li");
  struct {
    int activity, first, last;
  } events[] = {{10701, 1, 10}, {23002, 11, 20}};
  for (auto& [activity, first, last] : events) {
    const auto steps = [&] { return Ask("Li", [=](Player& p) { return PartsOfActivity(p, activity)[1].Steps(); }); };
    GoTo(last);
    With("Li", [=](Player& p) { PartsOfActivity(p, activity)[1].Step(2); });
    Move(activity, first, last + 5);
    GoTo(last + 1);
    EXPECT_TRUE(Ask("Li", [=](Player& p) { return Runs(p, activity); })) << activity;
    GoTo(last + 2);
    EXPECT_EQ(steps(), 2) << activity;
  }
}

struct ElvesFestivalTest : MovedDaysTest {
  static constexpr int elves = 24001, draw = 24001002, next = 24011;
  void Spend() {
    Say("Li", "set GoldCoin 1000");
    Does("Li", CLIENT_CUSTOMMSG_NEW_ACTIVITY_GRAND_GET, {elves, draw});
  }
  void GetsPrizes(std::initializer_list<std::pair<int, int>> prizes) {  // on that day, Li has had so many
    for (auto [later, count] : prizes) {
      GoTo(later);
      EXPECT_EQ(Ask("Li", [](Player& p) { return CountLetters(p, "letter_festival"); }), count) << later;
    }
  }
  void Replace() {  // by a festival with its own ID
    server.With([](World&) { ConfigManager::Get<PloyMenuLoader>()->GetActivityXMLLoader(elves)->ActivityId = next; });
  }
};

// Li spends gold at the elves' festival. Its prizes come once, and so do those of the next one.
TEST_F(ElvesFestivalTest, PrizesForSpentGoldComeWheneverItIsHeld) {
  Connect("Li");
  GoTo(10);
  Spend();
  GoTo(13);
  Move(elves, 9, 16);
  GetsPrizes({{16, 0}, {17, 1}});

  Move(elves, 20, 24);
  GoTo(20);
  Spend();
  Move(elves, 30, 34);  // the festival goes on until its old last day
  GoTo(21);
  Spend();
  GetsPrizes({{30, 2}, {35, 2}});
}

TEST_F(ElvesFestivalTest, EachFestivalInTheMenuPaysForItsOwnGold) {
  server.With([](World&) {
    struct Festival : INewActivityXmlLoader {
      void Load(const Document&) override {}
    };
    Ref<INewActivityXmlLoader> second = New<Festival>();
    second->ActivityId = next;
    second->ModelStyle = 59;
    second->openType = OpenType::AtOpenServer;
    second->GoingDay = 30;
    second->CloseDay = 34;
    const_cast<PloyMenuLoader::Activities&>(ConfigManager::Get<PloyMenuLoader>()->GetData()).push_back(second);
  });
  Connect("Li");
  GoTo(10);
  Spend();
  GetsPrizes({{11, 0}, {15, 1}, {30, 1}, {35, 1}});
}

TEST_F(ElvesFestivalTest, PrizesComeOnceIfAnUpdateProlongsItLater) {
  Connect("Li");
  GoTo(10);
  Spend();
  Move(elves, 9, 14);
  GetsPrizes({{15, 1}});
  Move(elves, 9, 18);
  GetsPrizes({{16, 1}, {19, 1}});
}

TEST_F(ElvesFestivalTest, PrizesComeAfterAnUpdateHasRemovedIt) {
  Connect("Li");
  GoTo(10);
  Spend();
  Move(elves, 30, 34);
  Replace();
  GetsPrizes({{30, 1}, {36, 1}});
}

// Worlds that were saved earlier don't say at which festival the gold was spent.
TEST_F(ElvesFestivalTest, APaidFestivalOfAnOlderWorldIsNotPaidAgain) {
  Connect("Li");
  server.With([](World& w) {
    const auto packed = [](const nlohmann::json& json) {
      const std::vector<uint8_t> bytes = nlohmann::json::to_msgpack(json);
      return std::string(bytes.begin(), bytes.end());
    };
    w.accounts.Role("Li")->RestoreState("SpentAtFestival", packed({{"gold", 100'000}, {"since", w.Now()}}));
    w.RestoreState("EndedFestivals", packed({{"paid", {elves}}}));
  });
  Move(elves, 20, 24);
  Replace();
  GetsPrizes({{2, 0}, {25, 0}});
}
}  // namespace
}  // namespace sandbox
