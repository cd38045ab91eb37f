// How events end: whoever took part has what he earned, also when his connection was lost in the last second; whoever
// left has no prize. Every event that the rules know is played, so that a new one is tested without a word here.
#include "records/instances.h"
#include "sandbox/answers/events/course.h"
#include "tables/boss_areas.h"
#include "tables/items.h"
#include "tests/sandbox/players.h"

namespace sandbox {
namespace {

using Belongings = std::map<std::string, int64_t>;
Belongings Of(Player& p) {
  Belongings has{{"Level", p.Int("Level")}, {"PlayerExp", p.Long("PlayerExp")}};
  for (auto& [id, currency] : ConfigManager::Get<CapitalCfgLoader>()->GetData())
    if (!currency.CapitalProp.empty()) has[currency.CapitalProp] = p.Long(currency.CapitalProp);
  for (auto& [number, view] : p.Views())
    for (auto& [slot, thing] : view->Items()) has["thing " + std::to_string(thing->configId)] += thing->Amount();
  Records done = p.Record("event_completed_rec"), letters = p.Record("RecvLetterRec");
  for (int row = 0; row < done.Count(); ++row)
    has["entries " + done.Get(row, 0).ToString()] = done.Get(row, 1).GetInt();
  for (int row = 0; row < letters.Count(); ++row) ++has["letter " + letters.Get(row, 5).GetString()];
  return has;
}
std::string Change(Belongings before, Belongings now) {  // "SilverCoin +200, thing 20210001 +2"
  std::string text;
  for (auto& [name, count] : before) now.try_emplace(name, 0);
  for (auto& [name, count] : now)
    if (const int64_t more = count - before[name]; more != 0)
      text += Format("{0}{1} {2}{3}", {text.empty() ? "" : ", ", name, more > 0 ? "+" : "", more});
  return text;
}

struct EventEnds : PlayersTest {
  enum class At { TheEnd, TheEndWithoutConnection, Home };  // where he is when it ends

  EventEnds() { for (const char* name : {"Li", "Mei"}) Connect(name); }

  std::vector<Ref<RuleCfg>> Events() {
    std::map<int, Ref<RuleCfg>> all;
    server.With([&](World& world) {
      for (auto& [id, scene] : world.tables.scenes)
        if (scene.kind == SceneRow::Instance)
          for (auto& event : ConfigManager::Get<RuleConfigCfgLoader>()->GetRuleEventByScene(id)) all[event->ID] = event;
    });
    std::vector<Ref<RuleCfg>> events;
    for (auto& [id, event] : all) events.push_back(event);
    return events;
  }

  void GoesInto(const std::string& name, const RuleCfg& event) {
    for (const char* words : {"set Level 60", "set PlayerExp 0", "guild Ducks"}) Say(name, words);
    if (const auto& hours = event.Times().FixTimes; !hours.empty()) {
      constexpr int64_t minute = 60'000, hour = 60 * minute;
      const int64_t begins = hours[0].StartTime.milliseconds + minute;
      server.Say(Format("clock {0}:{1:D2}", {begins / hour, begins % hour / minute}));
    }
    EXPECT_EQ(Say(name, Format("event {0}", {event.ID})), "") << event.ID;
    if (SceneOf(name) != NumberIn(event, "scene")) {  // on the other server
      const std::string pass = Ask(name, [](Player& p) { return p.world.accounts.NewPass(p.account); });
      auto& client = clients[name] = std::make_unique<WireClient>(server.CrossPort());
      client->Login(name, "1", pass);
      client->Enter(name);
    }
    Arrives(name, NumberIn(event, "scene"));
  }
  std::string Brings(const std::string& name, const RuleCfg& event, At at) {
    GoesInto(name, event);
    const Belongings before = Ask(name, Of);
    server.Say("dice 7");
    if (at == At::Home) Does(name, CLIENT_CUSTOMMSG_CLONE_QUIT);
    if (at == At::TheEndWithoutConnection) Lose(name);
    if (at != At::Home) {
      EXPECT_EQ(Say(name, "event won"), "") << event.ID;
    }
    server.Say("clock 4");  // heroes call him to the next one soon
    const Belongings after = Ask(name, Of);
    if (clients.contains(name)) Lose(name);
    server.Say("clock 121");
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
    if (KindOfEvent(*event).way != Way::Duel && brought != forHisPlace) {
      EXPECT_EQ(brought, "") << event->ID;
    }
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
