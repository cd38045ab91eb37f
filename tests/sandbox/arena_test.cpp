// Ranks of the arena, the search for opponents in duels, and rankings.
#include "records/ladder.h"
#include "records/skills.h"
#include "sandbox/answers/arena/arena.h"
#include "sandbox/answers/events/events.h"
#include "sandbox/answers/events/regulars.h"
#include "tests/sandbox/played.h"

using namespace sandbox;

struct ArenaTest : PlayedTest {
  static constexpr int Duel = 2014301, Ladder = 21010;
  ArenaTest() { Say("set Level 20"); }

  int Place() {
    int place = 0;
    With([&](Player& p) { place = PlaceInArena(p); });
    return place;
  }
  // Returns "2 1 20 ...": ranks won, whether Li has won, the current rank, the prizes.
  std::string Fights(int rival, bool wins) {
    Command(CLIENT_CUSTOMMSG_EVENT_ACCEPT, {Duel, 0, rival});
    const std::string result =
        Hears(SERVER_CUSTOMMSG_FIGHT_RES, [&] { With([&](Player& p) { EndEvent(*p.scene.Get(), wins); }); });
    Command(CLIENT_CUSTOMMSG_CLONE_QUIT);
    return result;
  }
};

TEST_F(ArenaTest, OnlyAVictoryOverSomebodyAboveTakesHisPlace) {
  Say("arena 22");
  EXPECT_EQ(Fights(20, true), "2 1 20 -7,30;-3,500");
  EXPECT_EQ(Fights(3, false), "0 0 20 -7,10");
  EXPECT_EQ(Fights(30, true), "0 1 20 -7,30;-3,500") << "he stands below";
  EXPECT_EQ(Fights(1, true), "1 1 19 -7,30;-3,500") << "he stands too far above, so the next one comes";
  Say("clock 86400");
  With([](Player& p) {
    Records letters = p.Record("RecvLetterRec");
    EXPECT_GE(letters.Find(6, "letter_arena_text#19"), 0) << "what the place earns at midnight";
  });
}

TEST_F(ArenaTest, WhoWasChosenIsMetWhereverHeStandsByNow) {
  server.With([](World& world) { world.accounts.Create("bo", 0, "Bo", 1, 0); });
  Say("arena 1");
  Say("as Bo arena 2");  // the list shows all of the next five ranks
  Command(CLIENT_CUSTOMMSG_ARENA_FIGHT_LIST);
  Say("as Bo arena 5");
  Command(CLIENT_CUSTOMMSG_EVENT_ACCEPT, {Duel, 0, 2});
  With([](Player& p) {
    EXPECT_TRUE(std::ranges::any_of(p.scene->Players(), [](auto& who) { return who->name == "Bo"; }));
  });
}

TEST_F(ArenaTest, NobodyFightsForAPlaceThatOthersHaveWonMeanwhile) {
  server.With([](World& world) { world.accounts.Create("bo", 0, "Bo", 1, 0); });
  Say("as Bo arena 1");
  Say("arena 6");
  Command(CLIENT_CUSTOMMSG_ARENA_FIGHT_LIST);
  Say("as Bo arena 20");
  const std::string rivals =
      Hears(SERVER_CUSTOMMSG_ARENA_FIGHTER_LIST, [&] { Command(CLIENT_CUSTOMMSG_EVENT_ACCEPT, {Duel, 0, 1}); });
  EXPECT_FALSE(rivals.empty()) << "he sees who stands there now";
  With([](Player& p) { EXPECT_FALSE(EventOf(*p.scene.Get())) << "and has lost no duel"; });
}

TEST_F(ArenaTest, RivalsStayTheSameOnTheWayHomeUntilHeAsksForOthers) {
  Say("arena 60");
  auto look = [&] {
    return Hears(SERVER_CUSTOMMSG_ARENA_FIGHTER_LIST, [&] { Command(CLIENT_CUSTOMMSG_ARENA_FIGHT_LIST); });
  };
  Command(CLIENT_CUSTOMMSG_EVENT_ACCEPT, {Duel, 0, 50});
  With([&](Player& p) { EndEvent(*p.scene.Get(), true); });
  const std::string read = look();
  Command(CLIENT_CUSTOMMSG_CLONE_QUIT);
  EXPECT_EQ(look(), read);
  bool areOthers = false;
  for (int tries = 0; tries < 5; ++tries) areOthers |= look() != read;
  EXPECT_TRUE(areOthers);
}

TEST_F(ArenaTest, WhoHasFallenLiesUntilTheNextDuelAndPaysNothingForIt) {
  Say("arena 22");
  Say("set GoldCoin 1000");
  Say("set OffLineAutoRelive 1");  // revives the player for gold wherever that is possible
  Command(CLIENT_CUSTOMMSG_EVENT_ACCEPT, {Duel, 0, 20});
  With([](Player& p) { p.Die(); });
  Say("clock 3");
  Command(CLIENT_CUSTOMMSG_RELIVE);
  auto state = [&] {
    std::string now;
    With([&](Player& p) {
      now = Format("{0} {1} {2}", {p.Get(prop::Dead), p.Get(prop::GoldCoin), int(IsOver(*p.scene.Get()))});
    });
    return now;
  };
  EXPECT_EQ(state(), "1 1000 1");
  Command(CLIENT_CUSTOMMSG_EVENT_ACCEPT, {Duel, 0, 20});
  EXPECT_EQ(state(), "0 1000 0");
}

TEST_F(ArenaTest, WhoStandsThereForSomebodyHasTheSkillsOfHisStyle) {
  Say("arena 22");
  Command(CLIENT_CUSTOMMSG_EVENT_ACCEPT, {Duel, 0, 20});
  With([](Player& p) {
    const auto players = p.scene->Players();
    EXPECT_EQ(players.size(), 2u);
    for (auto& player : players) EXPECT_GT(SkillBar::Of(player)[0].skill[0], 0) << player->name;
  });
}

TEST_F(ArenaTest, WhoLosesHisPlaceWhileHeIsAwayReadsOfIt) {
  server.With([](World& world) { world.accounts.Create("bo", 0, "Bo", 1, 0); });
  Say("as Bo arena 20");
  Say("arena 22");
  Fights(20, true);
  server.With([](World& world) {
    EXPECT_EQ(PlaceInArena(*world.accounts.Role("Bo")), 22);
    EXPECT_GE(world.accounts.Role("Bo")->Record("RecvLetterRec").Find(6, "letter_arena_lost#22#Li"), 0);
  });
}

TEST_F(ArenaTest, TheOthersGrowOvernightButStayBehindTheBestPlayer) {
  auto best = [&] {
    int level = 0;
    server.With([&](World& world) { level = Regulars(world).front()->Get(prop::Level); });
    return level;
  };
  EXPECT_EQ(best(), 45);
  Say("set Level 60");
  Say("clock 86400");
  Say("clock 60");
  EXPECT_EQ(best(), 58);
}

TEST_F(ArenaTest, WhoDoesNotAgreeToAMatchMaySearchAgain) {
  const auto search = [&] { Command(CLIENT_CUSTOMMSG_MOBA_MATCH, {false, Ladder}); };
  const auto after = [&](const char* seconds) {
    return Hears(SERVER_CUSTOMMSG_1V1_MATCH_CONFIRM, [&] { Say(std::string("clock ") + seconds); });
  };
  EXPECT_EQ(Hears(SERVER_CUSTOMMSG_1V1_MATCH_CONFIRM, search), "0");
  EXPECT_TRUE(after("7").starts_with("1 ")) << "nobody else seeks, so somebody comes";
  EXPECT_EQ(after("11"), "-1");
  EXPECT_EQ(Hears(SERVER_CUSTOMMSG_1V1_MATCH_CONFIRM, search), "0");
}

TEST_F(ArenaTest, TasksOfTheLadderPayOnceWhenTheyAreDone) {
  auto coins = [&] {
    int has = 0;
    With([&](Player& p) { has = p.Get(prop::LadderCoin); });
    return has;
  };
  Command(CLIENT_CUSTOMMSG_1V1_TAKE_TASK, {1});
  EXPECT_EQ(coins(), 0);
  With([](Player& p) { LadderTasks::Of(p).Set(0, &LadderTasks::progress, 2); });
  for (int tap = 0; tap < 2; ++tap) Command(CLIENT_CUSTOMMSG_1V1_TAKE_TASK, {1});
  EXPECT_EQ(coins(), 20);
}

TEST_F(ArenaTest, RankingsTellAPageAndTheOwnPlace) {
  Say("set Level 99");
  auto page = [&](int first) {
    return Hears(SERVER_CUSTOMMSG_SEND_LEVEL_TOP, [&] { Command(CLIENT_CUSTOMMSG_GET_LEVEL_TOP, {first, first + 6}); });
  };
  EXPECT_TRUE(page(0).starts_with("1 0 7 1 0 Li")) << page(0);
  EXPECT_TRUE(page(0).ends_with(" 1"));
  EXPECT_TRUE(page(7).starts_with("1 7 14 8 ")) << "the next page goes on: " << page(7);
  EXPECT_EQ(page(700), "1 41 41 1") << "beyond the last one";
}
