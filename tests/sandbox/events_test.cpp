// Entering events, their prices, and the way home.
#include "properties/role.h"
#include "properties/trials.h"
#include "sandbox/answers/events/course.h"
#include "sandbox/answers/fight/buffs.h"
#include "sandbox/answers/fight/fights.h"
#include "sandbox/answers/fight/strength.h"
#include "sandbox/answers/tasks/quests.h"
#include "sandbox/answers/teams/teams.h"
#include "sandbox/world/given_time.h"
#include "tables/vip.h"
#include "tests/sandbox/players.h"

namespace {
using namespace sandbox;

struct EventsTest : PlayersTest {
  static constexpr int Pages = 19011, Frost = 19012, Drums = 19013, Bout = 19015, Village = 1001, Tea = 210001;

  EventsTest() {
    for (const char* name : {"Li", "Mei"}) {
      Connect(name);
      Say(name, "set Level 20");
      Say(name, "set SilverCoin 250");
    }
  }
  void Goes(const std::string& name, int event) { Does(name, CLIENT_CUSTOMMSG_EVENT_ACCEPT, {event}); }
  void Leaves(const std::string& name) { Does(name, CLIENT_CUSTOMMSG_CLONE_QUIT); }
  // Returns "1001 250 2": scene, silver, and entries left for the event with the pages.
  std::string State(const std::string& name) {
    return Ask(name, [](Player& p) {
      return Format("{0} {1} {2}",
          {p.scene ? p.scene->row.id : 0, p.Int(prop::SilverCoin),
              EventsLeft(p, *ConfigManager::Get<RuleConfigCfgLoader>()->GetRuleCfgByID(Pages))});
    });
  }
};

TEST_F(EventsTest, EachEntryIsPaidAndCountedOnceAndComesBackAtMidnight) {
  Say("Li", "set Level 4");
  Goes("Li", Pages);
  EXPECT_EQ(State("Li"), "1001 250 2") << "too young";
  Say("Li", "set Level 5");
  Goes("Li", Pages);
  Goes("Li", Pages);
  EXPECT_EQ(State("Li"), "19011 150 1");
  Leaves("Li");
  EXPECT_EQ(State("Li"), "1001 150 1");
  Goes("Li", Pages);
  Say("Li", "kill npc:6025");
  Say("Li", "kill npc:6025");
  Say("Li", "kill npc:6025");
  EXPECT_EQ(State("Li"), "19011 450 0") << "the prize";
  With("Li", [](Player& p) { EXPECT_EQ(Victories(p, Pages), 1); });
  server.Say("clock 31");
  EXPECT_EQ(State("Li"), "1001 450 0");
  Goes("Li", Pages);
  EXPECT_EQ(State("Li"), "1001 450 0");
  server.Say("clock 86400");
  EXPECT_EQ(State("Li"), "1001 450 2");
  Say("Mei", "set SilverCoin 99");
  Goes("Mei", Pages);
  EXPECT_EQ(State("Mei"), "1001 99 2");
}

// A window of the floor before sends it when the place changes.
TEST_F(EventsTest, ALeaveThatMeansThePlaceBeforeEndsNothing) {
  Goes("Li", Pages);
  With("Li", [](Player& p) { Answer(p, CLIENT_CUSTOMMSG_CLONE_QUIT, Args({})); });
  EXPECT_EQ(State("Li"), "19011 150 1");
}

TEST_F(EventsTest, WhatStillLiesThereComesAlong) {
  constexpr int tea = 20210001;
  auto count = [&] { return Ask("Li", [](Player& p) { return std::to_string(p.HomeOf(tea).Count(tea)); }); };
  const int before = std::stoi(count());
  Goes("Li", Pages);
  Say("Li", Format("loot {0} 2 4 mine", {tea}));
  Say("Li", Format("loot {0} 3 5 others", {tea}));
  Leaves("Li");
  EXPECT_EQ(count(), std::to_string(before + 2));
}

TEST_F(EventsTest, WhereAllFightTogetherNobodyTurnsAgainstTheOthers) {
  constexpr int Peace = 0, Friend = 1, Kill = 2;
  Say("Li", "scene 1002");
  Does("Li", CLIENT_CUSTOMMSG_CHANGE_PK_MODE, {Friend});
  Goes("Li", Pages);
  EXPECT_EQ(Value("Li", "PKMode"), Peace);
  Does("Li", CLIENT_CUSTOMMSG_CHANGE_PK_MODE, {Kill});
  EXPECT_EQ(Value("Li", "PKMode"), Peace);
  Leaves("Li");
  EXPECT_EQ(Value("Li", "PKMode"), Friend);
}

TEST_F(EventsTest, TheTempleCountsDownWhatIsLeftToday) {
  constexpr int Temple = 19031, TempleScene = 19023;
  auto state = [&] {
    return Ask("Li", [](Player& p) { return Format("{0} {1}", {p.scene->row.id, p.Get(prop::StageTempleCount)}); });
  };
  EXPECT_EQ(state(), "1001 3");
  Goes("Li", Temple);
  EXPECT_EQ(state(), Format("{0} 2", {TempleScene}));
  Leaves("Li");
  Say("Li", "vip 5");
  Does("Li", CLIENT_CUSTOMMSG_VIP_BUY_EVENT, {int(ActionType::VIP_TYPE_CLONE_GENIE), Temple});
  EXPECT_EQ(state(), "1001 3") << "one more is bought";
  Say("Li", "set StageTempleCount 0");
  Goes("Li", Temple);
  EXPECT_EQ(state(), "1001 0");
  server.Say("clock 86400");
  EXPECT_EQ(state(), "1001 3");
}

TEST_F(EventsTest, TimeRunsOutButStandsForWhoIsAway) {
  Goes("Li", Pages);
  Goes("Mei", Pages);
  Lose("Mei");
  server.Say("clock 181");
  server.Say("clock 31");
  EXPECT_EQ(State("Li"), "1001 150 1");
  Connect("Mei");
  EXPECT_EQ(State("Mei"), "19011 150 1");
  for (const char* passes : {"clock 181", "clock 31"}) server.Say(passes);
  EXPECT_EQ(State("Mei"), "1001 150 1");
  With("Mei", [](Player& p) { EXPECT_EQ(Victories(p, Pages), 0); });
}

// The trial lasts for three minutes. The player closes the game after two, or puts the machine to sleep.
TEST_F(EventsTest, NobodyLosesATrialWhileNobodyCanPlay) {
  for (const char* name : {"Li", "Mei"}) Goes(name, Pages);
  server.Say("clock 120");
  Lose("Mei");
  server.With([](World&) { SetRealNow(RealNow() + 600'000); });
  server.Say("clock 1");
  const auto isOver = [&](const char* name) { return Ask(name, [](Player& p) { return IsOver(*p.scene.Get()); }); };
  EXPECT_FALSE(isOver("Li"));
  for (int second = 0; second < 600; second += 50) server.Say("clock 50");
  EXPECT_EQ(State("Li"), "1001 150 1") << "the time was over";
  Connect("Mei");
  EXPECT_EQ(State("Mei"), "19011 150 1");
  server.Say("clock 50");
  EXPECT_FALSE(isOver("Mei"));
  server.Say("clock 20");
  EXPECT_TRUE(isOver("Mei"));
}

// One player has drunk a potion, and another has closed the game in a trial. Then the machine sleeps all night.
TEST_F(EventsTest, ANightAsleepCostsNoPotionAndNoTrial) {
  constexpr int night = 8 * 3'600'000;
  Connect("Li");
  Goes("Mei", Pages);
  Lose("Mei");
  Say("Li", "buff 8330203 7200");
  server.With([](World&) { SetRealNow(RealNow() + night); });
  server.Say("clock 1");
  EXPECT_TRUE(Ask("Li", [](Player& p) { return Has(p, 8330203); }));
  Connect("Mei");
  EXPECT_TRUE(State("Mei").starts_with("19011 ")) << State("Mei");
}

TEST_F(EventsTest, AfterANightAsleepATrialWaitsOnlyForTheRestOfItsHour) {
  Goes("Mei", Pages);
  for (const char* name : {"Li", "Mei"}) Lose(name);
  server.Say("clock 600");
  server.With([](World&) { SetRealNow(RealNow() + 8 * 3'600'000); });
  const auto waits = [&] { return Ask("Mei", [](Player& p) { return p.world.IsAwaitingSomebody(); }); };
  server.Say("clock 2900");
  EXPECT_TRUE(waits());
  server.Say("clock 200");
  EXPECT_FALSE(waits());
}

// The potion is the first thing that the server hears of after the night.
TEST_F(EventsTest, APotionOfTheMorningLastsNoLongerBecauseOfTheNight) {
  SetRealNow(RealNow() + 8 * 3'600'000);
  Say("Li", Format("buff {0} 7200", {Tea}));
  server.Say("clock 7300");
  EXPECT_FALSE(Ask("Li", [](Player& p) { return Has(p, Tea); }));
}

TEST_F(EventsTest, APotionStaysIfTheMachineSleepsWhileThePlayerComesBack) {
  Say("Li", Format("buff {0} 7200", {Tea}));
  Lose("Li");
  server.Say("clock 28800");
  auto& client = clients["Li"] = std::make_unique<WireClient>(server.Port());
  client->Login("Li", "1");
  client->Send(Write(ChooseRoleRequest{"Li", ""}));
  ASSERT_TRUE(client->Await(StocEnterScene));
  server.With([](World&) { SetRealNow(RealNow() + 600'000); });
  client->Send(Write(ReadyRequest()));
  WaitFor("Li", [](Player& p) { return p.IsShown(); });
  EXPECT_TRUE(Ask("Li", [](Player& p) { return Has(p, Tea); }));
}

// The player closes the game after the first stage. The second one begins by itself.
TEST_F(EventsTest, TheNextStageWaitsForWhoIsAway) {
  constexpr int Heroes = 19061;
  Goes("Li", Heroes);
  Say("Li", "event won");
  Lose("Li");
  server.Say("clock 6");
  const auto left = [&] {  // seconds
    return Ask("Li", [](Player& p) {
      EXPECT_EQ(EventOf(*p.scene.Get())->ID, Heroes + 1);
      return int(p.scene->Get(prop::LCFinishTime) - p.world.Now()) / 1000;
    });
  };
  const int atFirst = left();
  for (int time = 0; time < 9; ++time) server.Say("clock 10");
  Connect("Li");
  EXPECT_NEAR(left(), atFirst, 2);
}

// A master of the server fights there. An hour after the player has left, the server may end.
TEST_F(EventsTest, TheServerWaitsForPlayersAndNotForItsOwnFighters) {
  constexpr int master = 20421;
  Say("Li", Format("event {0}", {master}));
  Arrives("Li", master);
  for (const char* name : {"Li", "Mei"}) Lose(name);
  const auto waits = [&] { return Ask("Li", [](Player& p) { return p.world.IsAwaitingSomebody(); }); };
  server.Say("clock 1800");
  EXPECT_TRUE(waits());
  server.Say("clock 1810");
  EXPECT_FALSE(waits());
}

// Nobody else of the guild is there. The enemies would destroy the statue within a few minutes.
TEST_F(EventsTest, TheStatueWaitsForItsOnlyDefender) {
  constexpr int statue = 18002, yard = 18001;
  Say("Li", "guild Ducks");
  Goes("Li", statue);
  Arrives("Li", yard);
  server.Say("clock 15");
  Lose("Li");
  for (int minute = 0; minute < 30; ++minute) server.Say("clock 60");
  Connect("Li");
  EXPECT_EQ(SceneOf("Li"), yard);
  EXPECT_FALSE(Ask("Li", [](Player& p) { return IsOver(*p.scene.Get()); }));
  const auto entries = [&] { return Ask("Li", [](Player& p) { return EventsLeft(p, *FindRule(statue)); }); };
  EXPECT_EQ(entries(), 1);
  Lose("Li");
  server.Say("clock 3601");
  EXPECT_EQ(entries(), 2) << "it no longer waits, and hasn't been defended";
}

TEST_F(EventsTest, ALostConnectionLosesNeitherThePlaceNorThePrize) {
  Goes("Mei", Pages);
  Lose("Mei");
  Connect("Mei");
  EXPECT_EQ(State("Mei"), "19011 150 1") << "and she pays once";
  Lose("Mei");
  server.With([](World& world) {
    for (auto& scene : world.Scenes())
      if (EventOf(*scene)) return EndEvent(*scene, true);
  });
  EXPECT_EQ(State("Mei"), "19011 550 1");
}

TEST_F(EventsTest, AGroundIsOneForAllAndLeadsBack) {
  Goes("Li", Frost);
  Goes("Li", Frost);
  Goes("Mei", Frost);
  With("Li", [](Player& p) {
    Records done = p.Record("event_completed_rec");
    EXPECT_EQ(done.Get(done.Find(0, Frost), 1).GetInt(), 1) << "the second tap came too late";
    EXPECT_EQ(p.scene->Players().size(), 2u);
    EXPECT_TRUE(std::ranges::any_of(p.scene->Objects(), [](auto& who) { return who->configId == 6111; }))
        << "whom the rule brings";
  });
  const std::vector<Variant> here{Frost}, pages{Pages};
  With("Li", [&](Player& p) { Answer(p, CLIENT_CUSTOMMSG_SWITCH_SCENE, Args(pages)); });
  EXPECT_EQ(State("Li"), "19012 250 2") << "that one has a door";
  server.Say("clock 3");  // an earlier request would count as a second tap on the way in
  With("Li", [&](Player& p) { Answer(p, CLIENT_CUSTOMMSG_SWITCH_SCENE, Args(here)); });
  Leaves("Mei");
  EXPECT_EQ(State("Li") + State("Mei"), "1001 250 21001 250 2");
}

TEST_F(EventsTest, WhoWaitsTogetherBeginsTogether) {
  Goes("Li", Drums);
  Goes("Mei", Drums);
  EXPECT_EQ(State("Li").substr(0, 5), "19014");
  server.Say("clock 11");
  With("Mei", [](Player& p) {
    EXPECT_EQ(p.scene->row.id, 19013);
    EXPECT_EQ(p.scene->Players().size(), 3u) << "a wanderer fills up";
  });
  Say("Li", "kill npc:6102");
  server.Say("clock 31");
  EXPECT_EQ(State("Li") + State("Mei"), "1001 650 21001 650 2");
}

TEST_F(EventsTest, RivalsAreOfTwoSidesAndOneOfThemWins) {
  Goes("Li", Bout);
  Goes("Mei", Bout);
  int sides[2];
  With("Li", [&](Player& p) { sides[0] = p.Get(prop::Camp); });
  With("Mei", [&](Player& p) {
    sides[1] = p.Get(prop::Camp);
    EXPECT_EQ(p.scene->Players().size(), 2u);
  });
  EXPECT_EQ(sides[0] + sides[1], 9);
  Leaves("Mei");  // Mei gives up
  server.Say("clock 31");
  EXPECT_EQ(State("Li") + State("Mei"), "1001 650 21001 250 2");
  With("Li", [](Player& p) { EXPECT_EQ(p.Get(prop::Camp), 1) << "as before"; });

  // Nobody else searches, so the server brings an opponent, who fights.
  Goes("Li", Bout);
  server.Say("clock 11");
  With("Li", [&](Player& p) { EXPECT_EQ(p.scene->Players().size(), 2u); });
  With("Li", [](Player& p) { p.Ready(); });
  for (int second = 0; second < 400 && State("Li") == "19013 650 2"; ++second) server.Say("clock 1");
  With("Li", [](Player& p) { EXPECT_EQ(Victories(p, Bout), 1) << "he has lost the second one"; });
  EXPECT_EQ(State("Li"), "1001 650 2");
}

TEST_F(EventsTest, FloorsOfATowerAreClimbedInTheirOrder) {
  constexpr int First = 193001;
  Say("Li", "set Level 30");
  Goes("Li", First + 1);
  EXPECT_EQ(State("Li").substr(0, 4), "1001") << "the first one comes before";
  Goes("Li", First);
  EXPECT_EQ(State("Li").substr(0, 4), "2202");
  Say("Li", "kill npc:6025");
  With("Li", [&](Player& p) {
    EXPECT_EQ(p.Get(prop::RuneSchedule), First);
    sandbox::Lose(p, p.Get(prop::HP) - 1, nullptr);
    const std::vector<Variant> next{First + 1};
    Answer(p, CLIENT_CUSTOMMSG_CLONE_CONTINUE, Args(next));
    EXPECT_EQ(p.scene->Get(prop::EventID), First + 1);
    EXPECT_EQ(p.Get(prop::HP), int64_t(Total(p, "MaxHP"))) << "the next one begins with the wounds of the first";
  });
  Leaves("Li");
  Goes("Li", First);
  EXPECT_EQ(State("Li").substr(0, 4), "1001") << "nobody takes its prize twice";
  Say("Li", "item 20291991 1");
  With("Li", [](Player& p) {
    const int before = p.Get(prop::MSCoin);
    const std::vector<Variant> errand{First, 0};
    Answer(p, CLIENT_CUSTOMMSG_REQUEST_SWEEP, Args(errand));
    EXPECT_EQ(p.Get(prop::MSCoin), before) << "nor sends somebody for it";
  });
}

// Ox can't enter, since something fails on the way.
TEST_F(EventsTest, WhoeverCannotEnterPaysNothingAndKeepsNobodyOut) {
  Connect("Ox");
  Say("Ox", "set Level 20");
  Say("Ox", "set SilverCoin 250");
  server.With([](World& world) {
    EventKind kind = KindOfEvent(*FindRule(Pages));
    kind.entered = [](Player& p, const RuleCfg&) {
      if (p.name == "Ox") throw std::runtime_error("Ox can't enter");
    };
    Event(Pages, kind);
    std::vector<Ref<Player>> players;
    for (const char* name : {"Li", "Ox", "Mei"}) players.push_back(world.accounts.Role(name));
    Guarded([&] { EnterTogether(players, Pages, {}); });
  });
  EXPECT_EQ(State("Li"), "19011 150 1");
  EXPECT_EQ(State("Ox"), "1001 250 2");
  EXPECT_EQ(State("Mei"), "19011 150 1");
}

// The player leaves two trials by taps on the map. The second one has reached its second stage.
TEST_F(EventsTest, TheClientKnowsAllPaidTrialsThatWait) {
  constexpr int Heroes = 19061, Meadow = 1002;
  const auto goesAway = [&] {
    Does("Li", CLIENT_CUSTOMMSG_SWITCH_SCENE, {Meadow});
    Arrives("Li", Meadow);
  };
  Goes("Li", Pages);
  Arrives("Li", Pages);
  goesAway();
  Goes("Li", Heroes);
  Say("Li", "event won");
  Does("Li", CLIENT_CUSTOMMSG_CLONE_CONTINUE, {Heroes + 1});
  Arrives("Li", 19013);
  goesAway();
  const auto kept = [&] { return Ask("Li", [](Player& p) { return p.Get(prop::KeptEvents); }); };
  EXPECT_EQ(kept(), "19011,19062");
  Goes("Li", Pages);
  Arrives("Li", Pages);
  EXPECT_EQ(kept(), "19062");
}

TEST_F(EventsTest, TheClientKnowsWhenATrialNoLongerWaits) {
  constexpr int Meadow = 1002;
  Goes("Li", Pages);
  Arrives("Li", Pages);
  Does("Li", CLIENT_CUSTOMMSG_SWITCH_SCENE, {Meadow});
  Arrives("Li", Meadow);
  const auto kept = [&] { return Ask("Li", [](Player& p) { return p.Get(prop::KeptEvents); }); };
  EXPECT_EQ(kept(), "19011");
  server.Say("clock 3601");
  EXPECT_EQ(kept(), "");
}

// The player closes the game in the evening, and plays again the next day.
TEST_F(EventsTest, ATrialThatWasPaidForCanBeginAgainTheNextDay) {
  Goes("Li", Pages);
  EXPECT_EQ(State("Li"), "19011 150 1");
  Lose("Li");
  for (int hour = 0; hour < 24; ++hour) server.Say("clock 3600");
  Connect("Li");
  EXPECT_EQ(State("Li"), "1001 150 2");
  EXPECT_EQ(Ask("Li", [](Player& p) { return p.Get(prop::KeptEvents); }), "19011");
  for (const char* state : {"19011 150 2", "19011 50 1"}) {
    Goes("Li", Pages);
    EXPECT_EQ(State("Li"), state);
    Leaves("Li");
  }
}

// Two friends close the game, one a little later than the other. So the trial ends only after the first one's hour.
TEST_F(EventsTest, ATrialOfFriendsCanBeginAgainForBoth) {
  Does("Li", CLIENT_CUSTOMMSG_TEAM_CREATE, {Pages});
  Does("Mei", CLIENT_CUSTOMMSG_TEAM_REQUEST, {Value("Li", "TeamID")});
  Does("Li", CLIENT_CUSTOMMSG_TEAM_INVITE, {std::string("Mei")});
  With("Li",
      [](Player& p) { ASSERT_TRUE(EnterTogether({&p, p.world.accounts.Role("Mei")}, Pages, FindTeam(p)->mates)); });
  for (const char* name : {"Li", "Mei"}) {
    Arrives(name, Pages);
    Lose(name);
    server.Say("clock 60");
  }
  for (int minute = 0; minute < 80; ++minute) server.Say("clock 60");
  for (const char* name : {"Li", "Mei"}) {
    Connect(name);
    EXPECT_EQ(Ask(name, [](Player& p) { return p.Get(prop::KeptEvents); }), "19011") << name;
  }
}

// The player learns on the training grounds with each victory, and closes the game just before the end.
TEST_F(EventsTest, AVisitToTheGroundsThatHasTaughtSomethingIsOver) {
  constexpr int Grounds = 19016, pass = 20291992;
  for (bool hasLearned : {false, true}) {
    Say("Li", Format("give {0}", {pass}));
    Goes("Li", Grounds);
    Arrives("Li", 19011);
    server.Say("clock 5");
    if (hasLearned) Say("Li", "kill npc:19522");
    Lose("Li");
    server.Say("clock 3601");
    Connect("Li");
    EXPECT_EQ(Ask("Li", [](Player& p) { return p.Get(prop::KeptEvents); }), hasLearned ? "" : "19016");
  }
}

// Only the first stage has an entrance. A player who has left a later one by a tap on the map goes on there.
TEST_F(EventsTest, TheEntranceLeadsBackToTheStageThatThePlayerHasReached) {
  constexpr int Heroes = 19061, Meadow = 1002;
  Goes("Li", Heroes);
  Say("Li", "event won");
  Does("Li", CLIENT_CUSTOMMSG_CLONE_CONTINUE, {Heroes + 1});
  Arrives("Li", 19013);
  Does("Li", CLIENT_CUSTOMMSG_SWITCH_SCENE, {Meadow});
  Arrives("Li", Meadow);
  Goes("Li", Heroes);
  With("Li", [](Player& p) { EXPECT_EQ(p.scene->Get(prop::EventID), Heroes + 1); });
}

TEST_F(EventsTest, WhoHelpsElsewhereMeanwhileStillGetsTheFullPrize) {
  constexpr int Boss = 20441, Other = 20442, Meadow = 1002;
  const auto wins = [&] {
    Say("Li", "event won");
    return Ask("Li", [](Player& p) { return p.scene->State<Course>().guests.front().prizes; });
  };
  Say("Li", "set Level 60");
  Goes("Li", Boss);
  Arrives("Li", 20441);
  Does("Li", CLIENT_CUSTOMMSG_SWITCH_SCENE, {Meadow});
  Arrives("Li", Meadow);
  Say("Li", "set TestBossCount 0");
  Goes("Li", Other);
  Arrives("Li", 20441);
  EXPECT_EQ(wins(), "20280012,30") << "thanks for the help";
  server.Say("clock 31");
  Arrives("Li", Meadow);
  Goes("Li", Boss);
  Arrives("Li", 20441);
  EXPECT_NE(wins(), "20280012,20") << "this entry was paid";
}

// The server has ended during the paid fight. Before the player begins it again, the player helps elsewhere.
TEST_F(EventsTest, AFightThatBeginsAgainHasItsFullPrize) {
  static constexpr int Boss = 20441, Other = 20442;
  Say("Li", "set Level 60");
  Say("Li", "set TestBossCount 0");
  With("Li", [](Player& p) { p.State<PaidTrials>().events[Boss] = 1; });
  for (int fight : {Other, Boss}) {
    Goes("Li", fight);
    Arrives("Li", 20441);
    Say("Li", "event won");
    const auto prizes = Ask("Li", [](Player& p) { return p.scene->State<Course>().guests.front().prizes; });
    EXPECT_EQ(prizes.starts_with("20280012,"), fight == Other) << prizes;
    server.Say("clock 31");
    Arrives("Li", Village);
  }
}

// This enemy also appears on the top of a tower.
TEST_F(EventsTest, TheStorysLastFoeCountsWhereTheStoryLeads) {
  constexpr int task = 750, tower = 2209, night = 2013;
  Say("Li", Format("task {0} accept", {task}));
  for (int scene : {tower, night}) {
    Say("Li", Format("scene {0}", {scene}));
    Arrives("Li", scene);
    Say("Li", "spawn ink_judge");
    Say("Li", "kill npc:6114");
    const bool isWaiting = Ask("Li", [](Player& p) { return Quests(p).IsAccepted(task) && !Quests(p).IsDone(task); });
    EXPECT_EQ(isWaiting, scene == tower) << scene;
  }
}

// Two taps begin one journey. A player who gives it up gets back half of the deposit, but no prize.
TEST_F(EventsTest, ACartIsPaidForOnceAndPaysAtItsGoalAlone) {
  server.Say("clock 10:01");
  Say("Li", "scene 1002");
  // the player has finished the tutorial
  Say("Li", "set GuideID 0");
  Say("Li", "story over");
  With("Li", [](Player& p) {
    p.Ready();
    auto hong = std::ranges::find(p.scene->Objects(), 5031, [](auto& who) { return who->configId; });
    ASSERT_NE(hong, p.scene->Objects().end());
    const std::vector<Variant> task{600, (*hong)->id};
    Answer(p, CLIENT_CUSTOMMSG_TASK_CONFIRM_ACCEPT, Args(task));
    EXPECT_EQ(p.Get(prop::EscortState), 0) << "he stands too far away";
    p.Relocate((*hong)->at, 0);
    for (int tap = 0; tap < 2; ++tap) Answer(p, CLIENT_CUSTOMMSG_TASK_CONFIRM_ACCEPT, Args(task));
    EXPECT_EQ(p.Get(prop::EscortState), 1);
    EXPECT_EQ(p.Int(prop::SilverCoin), 50);
    Answer(p, CLIENT_CUSTOMMSG_TASK_GIVE_UP, Args(task));
  });
  server.Say("clock 1");
  With("Li", [](Player& p) {
    EXPECT_EQ(p.Get(prop::EscortState), 0);
    EXPECT_EQ(p.Int(prop::SilverCoin), 150);
  });
}

TEST_F(EventsTest, WhoOnlyStandsByLearnsNothingFromTheWorkOfOthers) {
  constexpr int all = 8;  // scarecrows until the work is done
  for (const char* name : {"Li", "Mei"}) {
    Say(name, "scene 1002");
    Arrives(name, 1002);
  }
  const int before = Value("Mei", "PlayerExp");
  std::vector<int> learned{Value("Li", "PlayerExp")};
  With("Li", [&](Player& p) {
    const Ref<SceneObject> scarecrow =
        *std::ranges::find(p.scene->Objects(), 6005, [](auto& who) { return who->configId; });
    for (int kill = 0; kill < all; ++kill) {
      scarecrow->Die(&p);
      scarecrow->Set(prop::Dead, 0);
      learned.push_back(p.Int(prop::PlayerExp));
    }
  });
  EXPECT_GT(learned[all] - learned[all - 1], learned[1] - learned[0]);
  EXPECT_EQ(Value("Mei", "PlayerExp"), before);
}

// The player gives up the quest while robbers attack, and one of them is dead. All robbers must disappear for good.
TEST_F(EventsTest, RobbersLeaveTheRoadWithTheCart) {
  constexpr int wolf = 6009;
  server.Say("clock 10:01");
  Say("Li", "scene 1002");
  Say("Li", "set GuideID 0");
  Say("Li", "story over");
  std::vector<Variant> task;
  size_t before = 0;
  auto wolves = [&](Player& p) {
    return size_t(std::ranges::count(
        FightsIn(*p.scene.Get()).monsters, wolf, [](auto& entry) { return entry.second.who->configId; }));
  };
  With("Li", [&](Player& p) {
    p.Ready();
    auto hong = std::ranges::find(p.scene->Objects(), 5031, [](auto& who) { return who->configId; });
    ASSERT_NE(hong, p.scene->Objects().end());
    p.Relocate((*hong)->at, 0);
    p.Set({{"SilverCoin", 9000}, {"MaxHP", 900'000}, {"HP", 900'000}});
    before = wolves(p);
    task = {600, (*hong)->id};
    Answer(p, CLIENT_CUSTOMMSG_TASK_CONFIRM_ACCEPT, Args(task));
  });
  for (int beat = 0; beat < 2000 && Ask("Li", wolves) == before; ++beat) {
    With("Li", [](Player& p) {  // the player walks next to the cart
      if (Ref<SceneObject> cart = p.scene->Find(p.Get(prop::EscortID))) p.at = cart->at;
    });
    server.Say("clock 1");
  }
  ASSERT_EQ(Ask("Li", wolves), before + 2);
  With("Li", [&](Player& p) {
    for (auto& [id, monster] : FightsIn(*p.scene.Get()).monsters)
      if (monster.who->configId == wolf && monster.anger.contains(p.id)) {
        monster.who->Die(&p);
        break;
      }
    Answer(p, CLIENT_CUSTOMMSG_TASK_GIVE_UP, Args(task));
  });
  for (int second = 0; second < 120; ++second) server.Say("clock 1");
  EXPECT_EQ(Ask("Li", wolves), before);
}

// The player fights near the cart, or is in another place.
TEST_F(EventsTest, ACartWaitsTenMinutesForItsMaster) {
  constexpr int ford = 1001, almost = 590, soon = 20;  // seconds
  Say("Li", "set GuideID 0");
  Say("Li", "story over");
  for (int elsewhere : {0, ford}) {
    Say("Li", "scene 1002");
    server.Say("clock 10:01");
    With("Li", [&](Player& p) {
      p.Ready();
      auto hong = std::ranges::find(p.scene->Objects(), 5031, [](auto& who) { return who->configId; });
      ASSERT_NE(hong, p.scene->Objects().end());
      p.Relocate((*hong)->at, 0);
      p.Set(prop::SilverCoin, 9000);
      const std::vector<Variant> task{600, (*hong)->id};
      Answer(p, CLIENT_CUSTOMMSG_TASK_CONFIRM_ACCEPT, Args(task));
      ASSERT_EQ(p.Get(prop::EscortState), 1);
      p.Relocate((*hong)->at + Vec3(40, 0, 0), 0);
    });
    if (elsewhere > 0) Say("Li", "scene " + std::to_string(elsewhere));
    const auto pass = [&](int seconds) {
      for (double left = seconds; left > 0; left -= 0.25) server.Say("clock 1");  // a beat for each call
    };
    pass(almost);
    With("Li", [](Player& p) { EXPECT_EQ(p.Get(prop::EscortState), 1); });
    pass(soon);
    With("Li", [](Player& p) { EXPECT_EQ(p.Get(prop::EscortState), 0); });
  }
}
}  // namespace
