// What happens in an event happens to all participants. First a player controlled by the server plays the event from
// beginning to end. Then another player loses the connection just before a second in which something happened, and
// returns three seconds later. From then on both must be in the same state, and bring home the same.
//
// ./test plays one event of each kind in this way, with a friend who stays, and won after a minute.
// LOST_LINES=all build/sandbox_tests --gtest_filter='LostLines.*' plays all events, also alone and until their time is
// over. LOST_LINES=2017001 plays only that one.
#include <set>

#include "records/buffs.h"
#include "records/quiz.h"
#include "sandbox/answers/contests/standings.h"
#include "sandbox/answers/fight/buffs.h"
#include "sandbox/answers/fight/fights.h"
#include "tables/event_rules.h"
#include "tests/sandbox/event_guests.h"

namespace sandbox {
namespace {

struct LostLines : EventGuests {
  static constexpr int Longest = 2000, Absence = 3, Falls = 20, Scores = 40, Wins = 60;  // seconds
  enum class Manner { Alone, ToItsEnd, WithAFriend };
  struct Visit {
    std::vector<std::string> places;  // scene and state of the player, for each second
    std::set<int> moments;            // seconds in which something happened
    std::string brought;
  };

  LostLines() {
    for (const char* name : {"Li", "Mei", "Gu"}) Connect(name);
  }

  static std::string WhereIs(Player& p, const RuleCfg& event) {
    Ref<Scene> here = p.scene.Get();
    // the film of an event is shown again after a return, and protects the player until the next move
    const int isSafe = RuleUtils::GetCutScenes(event).empty() ? p.Get(prop::CantBeAttack) : 0;
    return Format("{0} dead {1} camp {2} safe {3}",
        {here && here->row.IsVisited() ? here->row.id : 0, p.Get(prop::Dead), p.Get(prop::Camp), isSafe});
  }
  // Everything that the player and others can see, except values that change all the time.
  static std::string AllOf(Player& p) {
    std::string all;
    auto add = [&](ServerObject& object) {
      for (auto& [name, value] : object.Properties(ServerObject::Owner))
        if (!std::set<std::string_view>{"HP", "HPRatio", "MP", "PKArea"}.contains(name)) all += value.ToString() + " ";
      for (auto& [name, rows] : object.AllRecords()) all += std::to_string(rows.size()) + " ";
    };
    add(p);
    if (p.scene) add(*p.scene.Get());
    return all;
  }

  void ComesBack(const std::string& name) {  // to the port of the event
    const std::string pass =
        Ask(name, [](Player& p) { return p.scene && p.scene->row.isCross ? p.world.accounts.NewPass(p.account) : ""; });
    if (pass.empty()) return Connect(name);
    auto& client = clients[name] = std::make_unique<WireClient>(server.CrossPort());
    client->Login(name, "1", pass);
    client->Enter(name);
  }

  bool IsAccompanied(const std::string& name) {  // Gu comes along
    Say("Gu", "set Level 60");
    const int scene = Ask(name, [](Player& p) {
      if (p.scene->row.isCross) return 0;
      p.world.accounts.Role("Gu")->Enter(*p.scene.Get(), p.at, p.orient);
      return p.scene->row.id;
    });
    if (scene) Arrives("Gu", scene);
    return scene != 0;
  }
  void Acts(const std::string& name, int second) {
    With(name, [=](Player& p) {
      if (!p.scene) return;  // on the way home from the cross server
      Scene& here = *p.scene.Get();
      if (second == Falls) {
        p.Die(nullptr);
        for (auto& player : here.Players())
          if (!IsOver(here) && !player->IsLed()) player->Die(nullptr);
      }
      if (second == Scores && PlaceOf(here, p) > 0) Score(here, p, [](Standing& own) { own.score += 60; });
      if (const int question = here.Get(prop::QuestionID))
        Answer(p, CLIENT_CUSTOMMSG_QUESTION_ANSWERED, Args(std::vector<Variant>{question, 1}));
    });
  }
  Visit Plays(const std::string& name, const RuleCfg& event, Manner manner, int lost = 0) {
    server.Say("clock 9:00");  // so that there is no midnight during the event
    server.Say("dice 7");
    GoesInto(name, event);
    const bool hasFriend = manner == Manner::WithAFriend && IsAccompanied(name);
    const Belongings before = Ask(name, BelongingsOf);
    Visit visit;
    std::string all = Ask(name, AllOf);
    for (int second = 1; second < Longest && (visit.places.empty() || !visit.places.back().starts_with("0"));
        ++second) {
      if (second == lost) Lose(name);
      if (second == lost && Ask(name, [](Player& p) { return p.scene && p.scene->Rests(); })) {
        for (int away = 0; away < Absence; ++away) server.Say("clock 1");  // nothing happens there meanwhile
        ComesBack(name);
      }
      if (second == lost + Absence && !clients.contains(name)) ComesBack(name);
      if (clients.contains(name)) Acts(name, second);
      if (second == Wins && manner != Manner::ToItsEnd) Say(name, "event won");
      // fights are off, because they depend too much on chance
      With(name, [](Player& p) {
        if (p.scene) FightsIn(*p.scene.Get()).isOn = false;
      });
      server.Say("clock 1");
      With(name, [&](Player& p) {
        for (auto& player : p.world.accounts.Playing()) player->Ready();  // wherever they were moved
        visit.places.push_back(WhereIs(p, event));
        if (std::string now = AllOf(p); now != all) {
          visit.moments.insert(second);
          all = now;
        }
      });
    }
    visit.brought = Change(before, Ask(name, BelongingsOf));
    if (clients.contains(name)) Lose(name);
    if (hasFriend)
      With("Gu", [](Player& p) {
        if (p.scene && p.scene->row.IsVisited()) p.Back();
      });
    server.Say("clock 121");
    Connect(name);
    EXPECT_EQ(SceneOf(name), 1001) << event.ID;
    return visit;
  }
  static std::string Difference(const Visit& there, const Visit& away, int lost) {
    for (size_t second = size_t(lost + Absence); second < std::max(there.places.size(), away.places.size()); ++second) {
      const std::string before = second < there.places.size() ? there.places[second] : "",
                        now = second < away.places.size() ? away.places[second] : "";
      if (before != now) return Format("after {0} s {1}, not {2}", {int(second) + 1, now, before});
    }
    return away.brought == there.brought ? "" : Format("brings {0}, not {1}", {away.brought, there.brought});
  }
};

TEST_F(LostLines, ChangeNothing) {
  const char* chosen = getenv("LOST_LINES");
  std::vector<Manner> manners{Manner::WithAFriend};
  if (chosen) manners = {Manner::Alone, Manner::ToItsEnd, Manner::WithAFriend};
  std::set<std::string> kinds;
  for (auto& event : Events()) {
    const std::string id = std::to_string(event->ID);
    if (!chosen ? !kinds.insert(event->GetProp("EventDefine")).second : chosen != id && chosen != std::string("all"))
      continue;
    for (Manner manner : manners) {
      const Visit there = Plays("Li", *event, manner);
      if (chosen) printf("%s, %zu s: %s\n", id.c_str(), there.places.size(), there.brought.c_str());
      for (int moment : there.moments) {
        if (moment == Falls || moment == Scores) continue;  // the player must be online then
        EXPECT_EQ(Difference(there, Plays("Mei", *event, manner, moment), moment), "")
            << id << ", lost before second " << moment << ", manner " << int(manner);
      }
    }
  }
}

// Two players wait for the drums. A player who is offline at the start comes a moment later, and only then pays.
TEST_F(LostLines, LeadToWhatHasBegunMeanwhile) {
  constexpr int drums = 19013;
  auto played = [&](const char* name) { return Ask(name, BelongingsOf)["entries " + std::to_string(drums)]; };
  for (bool comesBack : {true, false}) {
    for (const char* name : {"Li", "Mei"}) Does(name, CLIENT_CUSTOMMSG_EVENT_ACCEPT, {drums});
    const int64_t before = played("Mei"), silver = Value("Mei", "SilverCoin");
    Lose("Mei");
    server.Say("clock 11");
    EXPECT_EQ(SceneOf("Mei"), SceneOf("Li"));
    EXPECT_EQ(played("Mei"), before);
    if (comesBack) Connect("Mei");
    Say("Li", "event won");
    EXPECT_EQ(played("Mei"), before + comesBack);
    EXPECT_EQ(Value("Mei", "SilverCoin") > silver, comesBack);
    server.Say("clock 31");
    if (!comesBack) Connect("Mei");
    EXPECT_EQ(SceneOf("Mei"), 1001);
  }
}

// An event on the other server has ended without the player. The first new connection lasts only a moment.
TEST_F(LostLines, LeadHomeFromTheOtherServer) {
  const auto events = Events();
  const auto isElsewhere = [&](auto& event) {
    return Ask("Li", [&](Player& p) { return p.world.Row(event->Int("scene")).isCross; });
  };
  const auto event = std::ranges::find_if(events, isElsewhere);
  ASSERT_NE(event, events.end());
  GoesInto("Li", **event);
  Lose("Li");
  With("Li", [](Player& p) { p.Back(); });
  for (int time = 0; time < 2; ++time) {
    if (clients.contains("Li")) Lose("Li");
    const std::string pass = Ask("Li", [](Player& p) { return p.world.accounts.NewPass(p.account); });
    auto& client = clients["Li"] = std::make_unique<WireClient>(server.CrossPort());
    client->Login("Li", "1", pass);
    client->Enter("Li");
    WaitFor("Li", [](Player& p) { return p.IsShown(); });
  }
  server.Say("clock 2");
  With("Li", [](Player& p) { p.Error(NotPossibleNow); });  // the last message
  bool goesHome = false;
  for (Ref<NetReceiver> message; (message = clients["Li"]->Next()) && message->ID != int(StocErrorCode);)
    if (message->ID == int(StocCustom) || message->ID == int(StocCpCustom))
      goesHome |= RuleReader(*message).ReadVarlistInt() == int(SERVER_CUSTOMMSG_CROSS_TRANSFER_BACK);
  EXPECT_TRUE(goesHome);
}

// A stun for 2 s, tea for half an hour, and help for an event. However the player leaves, only the tea is left a minute
// later, and nothing that the scene has set.
TEST_F(LostLines, LeaveOnlyWhatStillLasts) {
  constexpr int stunned = 8330002, slow = 8330012, tea = 210001, help = 8330204;
  auto asHeIs = [](Player& p) {
    std::string all;
    for (const Buffs& buff : Buffs::Of(p)) all += std::to_string(buff.buff) + " ";
    for (const char* name : {"CantMove", "MoveSpeedMul", "PKArea", "Anonymous", "CantBeAttack", "PKMode"})
      all += Format("{0}:{1:F3} ", {name, std::abs(p.Get(name).GetDouble())});
    return all;
  };
  for (const char* words : {"set Level 60", "guild Ducks"}) Say("Li", words);
  With("Li", [=](Player& p) { AddBuff(p, tea, 1800); });
  const std::string before = Ask("Li", asHeIs);
  auto quits = [&] { Does("Li", CLIENT_CUSTOMMSG_CLONE_QUIT); };
  const std::pair<const char*, std::function<void()>> ways[] = {{"he leaves", quits},
      {"he falls", [&] { Say("Li", "kill me"); }},
      {"he loses the line",
          [&] {
    Lose("Li");
    server.Say("clock 3");
    ComesBack("Li");
    server.Say("clock 1");
    quits();
  }},
      {"he stays away", [&] { Lose("Li"); }}, {"it ends", [&] { Say("Li", "event won"); }}};
  std::set<std::string> kinds;
  for (auto& event : Events()) {
    if (!kinds.insert(event->GetProp("EventDefine")).second) continue;
    for (auto& [how, leaves] : ways) {
      GoesInto("Li", *event);
      server.Say("clock 1");  // the scene sets properties, too
      With("Li", [=](Player& p) {
        for (int buff : {stunned, slow}) AddBuff(p, buff, 2);
        for (int buff : {tea, help}) AddBuff(p, buff, 1800);
      });
      leaves();
      for (int second = 0; second < 60; ++second) server.Say("clock 1");
      for (int time = 0; time < 2; ++time) {  // an opponent of the server may still wait
        if (clients.contains("Li")) Lose("Li");
        server.Say("clock 121");
        ComesBack("Li");
        if (SceneOf("Li") != 1001) quits();
      }
      for (int look = 0; look < 80; ++look) server.Say("clock 1");  // a film may have started again
      EXPECT_EQ(Ask("Li", asHeIs), before) << event->ID << ", " << how;
    }
  }
}

// Also in the open world: others have defeated the player's monster.
TEST_F(LostLines, LoseNoExperience) {
  constexpr int beast = 6102;
  Ref<SceneObject> prey;
  With("Li", [&](Player& li) {
    prey = li.scene->Add(beast, li.at);
    for (const char* name : {"Li", "Mei"}) Anger(*prey, *li.world.accounts.Role(name), 10);
  });
  const int64_t before = Ask("Mei", BelongingsOf)["PlayerExp"];
  Lose("Mei");
  With("Li", [&](Player& li) { prey->Die(&li); });
  EXPECT_GT(Ask("Mei", BelongingsOf)["PlayerExp"], before);
}

}  // namespace
}  // namespace sandbox
