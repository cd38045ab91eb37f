// An update moves the days of events. Players keep what they have paid for and collected.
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

// Li spends gold at the elves' festival. Its prizes come once, and so do those of the next one.
TEST_F(MovedDaysTest, PrizesForSpentGoldComeWheneverTheFestivalIsHeld) {
  constexpr int elves = 24001, draw = 24001002;
  const auto spend = [&] {
    Say("Li", "set GoldCoin 1000");
    Does("Li", CLIENT_CUSTOMMSG_NEW_ACTIVITY_GRAND_GET, {elves, draw});
  };
  const auto prizes = [&] { return Ask("Li", [](Player& p) { return CountLetters(p, "letter_festival"); }); };
  Connect("Li");
  GoTo(10);
  spend();
  GoTo(13);
  Move(elves, 9, 16);
  GoTo(16);
  EXPECT_EQ(prizes(), 0);
  GoTo(17);
  EXPECT_EQ(prizes(), 1);

  Move(elves, 20, 24);
  GoTo(20);
  spend();
  Move(elves, 30, 34);  // the festival goes on until its old last day
  GoTo(21);
  spend();
  for (int later : {30, 35}) {
    GoTo(later);
    EXPECT_EQ(prizes(), 2) << later;
  }
}

// The menu has a second festival with other days.
TEST_F(MovedDaysTest, EachFestivalPaysForTheGoldThatWasSpentThere) {
  constexpr int elves = 24001, draw = 24001002, next = 24011;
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
  Say("Li", "set GoldCoin 1000");
  Does("Li", CLIENT_CUSTOMMSG_NEW_ACTIVITY_GRAND_GET, {elves, draw});
  for (auto [later, prizes] : {std::pair(11, 0), {15, 1}, {30, 1}, {35, 1}}) {
    GoTo(later);
    EXPECT_EQ(Ask("Li", [](Player& p) { return CountLetters(p, "letter_festival"); }), prizes) << later;
  }
}
}  // namespace
}  // namespace sandbox
