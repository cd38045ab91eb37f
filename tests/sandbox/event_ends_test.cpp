// How events end: whoever took part has what he earned, also when his connection was lost in the last second; whoever
// left has no prize. Every event that the rules know is played, so that a new one is tested without a word here.
#include "tables/boss_areas.h"
#include "tests/sandbox/event_guests.h"

namespace sandbox {
namespace {

struct EventEnds : EventGuests {
  enum class At { TheEnd, TheEndWithoutConnection, Home };  // where he is when it ends

  EventEnds() {
    for (const char* name : {"Li", "Mei"}) Connect(name);
  }

  std::string Brings(const std::string& name, const RuleCfg& event, At at) {
    GoesInto(name, event);
    const Belongings before = Ask(name, BelongingsOf);
    server.Say("dice 7");
    if (at == At::Home) Does(name, CLIENT_CUSTOMMSG_CLONE_QUIT);
    if (at == At::TheEndWithoutConnection) Lose(name);
    if (at != At::Home) { EXPECT_EQ(Say(name, "event won"), "") << event.ID; }
    server.Say("clock 4");  // heroes call him to the next one soon
    const Belongings after = Ask(name, BelongingsOf);
    if (clients.contains(name)) Lose(name);
    server.Say("clock 3601");  // nor does the next one wait for him any longer
    Connect(name);
    EXPECT_EQ(SceneOf(name), 1001) << event.ID;
    return Change(before, after);
  }
};

TEST_F(EventEnds, BringTheSameToWhoHasLostHisConnection) {
  int paid = 0;
  for (auto& event : Events()) {
    const std::string there = Brings("Li", *event, At::TheEnd);
    EXPECT_EQ(Brings("Mei", *event, At::TheEndWithoutConnection), there) << event->ID;
    paid += !there.empty();
  }
  EXPECT_GT(paid, 70) << "most have a prize";
}

TEST_F(EventEnds, BringNothingToWhoLeavesUnlessItIsADuel) {
  for (auto& event : Events()) {
    // his points have earned it
    const std::string brought = Brings("Li", *event, At::Home), forHisPlace = "letter letter_place +1";
    if (KindOfEvent(*event).way != Way::Duel && brought != forHisPlace) { EXPECT_EQ(brought, "") << event->ID; }
  }
}

// What an event still wants to tell him waits for a moment; by then there may be nobody.
TEST_F(EventEnds, GoOnWithoutARoleThatIsDeletedMeanwhile) {
  for (auto& event : Events()) {
    GoesInto("Li", *event);
    With("Li", [](Player& p) {
      if (auto* area = BossAreas::OfScene(p.scene->row.id)) p.Set(area->anger, area->Setting("MaxAngerValue") - 1);
    });
    server.Say("clock 2");
    Say("Li", "event won");
    Lose("Li");
    server.With([](World& world) { EXPECT_EQ(world.accounts.Delete("Li", "Li"), NoError); });
    server.Say("clock 31");
    Connect("Li");
  }
}
}  // namespace
}  // namespace sandbox
