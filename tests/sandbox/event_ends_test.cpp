// How events end: participants get what they have earned, even if they lose the connection in the last second. Players
// who leave early get no prize. The test plays all events of the rules, so new ones are tested automatically.
#include "tables/boss_areas.h"
#include "tests/sandbox/event_guests.h"

namespace sandbox {
namespace {

struct EventEnds : EventGuests {
  enum class At { TheEnd, TheEndWithoutConnection, Home };  // where the player is at the end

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
    server.Say("clock 4");  // events with several stages go on soon
    const Belongings after = Ask(name, BelongingsOf);
    if (clients.contains(name)) Lose(name);
    server.Say("clock 3601");  // the next stage no longer waits, either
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
    // the prize for the points that were won
    const std::string brought = Brings("Li", *event, At::Home), forHisPlace = "letter letter_place +1";
    if (KindOfEvent(*event).way != Way::Duel && brought != forHisPlace) { EXPECT_EQ(brought, "") << event->ID; }
  }
}

// Li was there first, and his role can't be changed.
TEST_F(EventEnds, PayEachPlayerByItself) {
  constexpr int grounds = 19016;
  GoesInto("Li", *Ask("Li", [](Player&) { return FindRule(grounds); }));
  With("Mei", [](Player& p) {
    const Ref<Player> li = p.world.accounts.Role("Li");
    p.Set(prop::Level, 60);
    p.Enter(*li->scene.Get(), li->at, 0);
  });
  Arrives("Mei", SceneOf("Li"));
  const Belongings before = Ask("Mei", BelongingsOf);
  With("Li", [](Player& li) {
    const auto saveFirst = std::exchange(li.world.saveFirst, [](Player& p) {
      p.awaitsSave = true;
      throw std::runtime_error(p.name + " can't be saved");
    });
    li.awaitsSave = true;
    EndEvent(*li.scene.Get(), true);
    li.awaitsSave = false;
    li.world.saveFirst = saveFirst;
  });
  EXPECT_NE(Change(before, Ask("Mei", BelongingsOf)), "");
  server.Say("clock 60");
  for (const char* name : {"Li", "Mei"}) EXPECT_EQ(SceneOf(name), 1001) << name;
}

TEST_F(EventEnds, OfTheLadderBringCoinsToWhoStays) {
  constexpr int ladder = 21010;
  const auto events = Events();
  const auto duel = std::ranges::find(events, ladder, [](auto& event) { return event->ID; });
  ASSERT_NE(duel, events.end());
  for (At at : {At::TheEnd, At::Home})
    EXPECT_EQ(Brings("Li", **duel, at).find("LadderCoin") != std::string::npos, at == At::TheEnd);
}

// Messages about an event may come a moment later, when the role is gone.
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
