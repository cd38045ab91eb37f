// The battle of two teams, with one player among fighters of the server.
#include "properties/rankings.h"
#include "properties/three_fords.h"
#include "records/achievements.h"
#include "sandbox/answers/three_fords/battle.h"
#include "tests/sandbox/played.h"
#include "tests/sandbox/players.h"

namespace sandbox {

struct ThreeFordsTest : PlayedTest {
  Scene* scene = nullptr;
  ThreeFordsTest() { Say("set Level 30"); }
  void GoThere() {
    Command(CLIENT_CUSTOMMSG_MOBA_MATCH, {0, Named::ThreeFords});
    Until([&] {
      With([&](Player& p) { scene = p.scene && IsBattle(*p.scene.Get()) ? p.scene.Get().get() : nullptr; });
      return scene != nullptr;
    });
  }
  void Wait(double seconds) {
    for (int i = 0; i < int(seconds * 30); ++i) client.Frame();
  }
};

TEST_F(ThreeFordsTest, ItEndsByItselfAndCountsForWhoWasThere) {
  GoThere();
  int seen = 0, inWalls = 0, mostMarchers = 0;
  bool isOver = false;
  for (int seconds = 0; seconds < 760 && !isOver; seconds += 5) {
    Wait(5);
    With([&](Player&) {
      isOver = IsOver(*scene);
      int marchers = 0;
      for (auto& [id, unit] : BattleOf(*scene).units) marchers += unit.kind == Unit::Marcher;
      mostMarchers = std::max(mostMarchers, marchers);
      for (const Warrior& each : BattleOf(*scene).warriors)
        if (each.guid == 0 && !each.who->Get(prop::Dead)) {
          ++seen;
          inWalls += !scene->place.paths.IsFree(each.who->at, each.who->at);
        }
    });
  }
  EXPECT_TRUE(isOver);
  EXPECT_LT(inWalls, seen / 20) << "they walk round what stands in the way";
  EXPECT_LT(mostMarchers, 60);
  With([&](Player& p) {
    const Battle& battle = BattleOf(*scene);
    int kills = 0, deaths = 0, towers = 0;
    for (const Warrior& each : battle.warriors) {
      kills += each.kills;
      deaths += each.deaths;
      towers += each.towers;
    }
    EXPECT_GE(deaths, kills);
    EXPECT_GT(kills, 5);
    EXPECT_GT(towers, 0);
    EXPECT_EQ(p.Get(prop::MoBaSchedule), 1);
    EXPECT_EQ(BattleTasks::Of(p)[0].progress, 1);
    EXPECT_EQ(BattlePrizes::Of(*scene).Count(), 2 * SideSize);
    int best = 99;
    for (const BattleRanks& each : BattleRanks::Of(*scene))
      EXPECT_LE(each.ifWon, best) << "the first one of a side wears its medal", best = each.ifWon;
    EXPECT_EQ(BattleRanks::Of(*scene).Count(), 2 * SideSize);
  });
}

TEST_F(ThreeFordsTest, WhatStandsBehindATowerIsSafe) {
  GoThere();
  Wait(3);
  With([&](Player&) {
    auto safe = [&](Unit::Kind kind, int place) {
      for (auto& [id, unit] : BattleOf(*scene).units)
        if (unit.kind == kind && unit.place == place && unit.camp == BlueSide && unit.way == 1)
          return unit.Who().Get(prop::CantBeAttack);
      return -1;
    };
    EXPECT_EQ(safe(Unit::Tower, 1), 0);
    EXPECT_EQ(safe(Unit::Tower, 2), 1);
    EXPECT_EQ(safe(Unit::Heart, 0), 1);
    OutmostTower(BattleOf(*scene), BlueSide, 1)->Who().Die();
    EXPECT_EQ(safe(Unit::Tower, 2), 0);
    EXPECT_EQ(safe(Unit::Heart, 0), 1);
    OutmostTower(BattleOf(*scene), BlueSide, 1)->Who().Die();
    EXPECT_EQ(safe(Unit::Heart, 0), 0);
    EXPECT_FALSE(IsOver(*scene));
    HeartOf(BattleOf(*scene), BlueSide)->Who().Die();
    EXPECT_TRUE(IsOver(*scene));
  });
}

TEST_F(ThreeFordsTest, EachBeastComesBackInItsOwnTime) {
  constexpr int wolf = 21833;
  auto wolves = [&] {
    std::vector<Ref<SceneObject>> alive;
    for (auto& who : scene->Objects())
      if (who->configId == wolf && !who->Get(prop::Dead)) alive.push_back(who);
    return alive;
  };
  auto fell = [&] { With([&](Player& p) { wolves().front()->Die(&p); }); };
  auto count = [&] {
    size_t alive = 0;
    With([&](Player&) { alive = wolves().size(); });
    return alive;
  };
  GoThere();
  Wait(3);
  const size_t all = count();
  fell();
  Wait(30);
  fell();
  EXPECT_EQ(count(), all - 2);
  Wait(25);
  EXPECT_EQ(count(), all - 1);
  Wait(30);
  EXPECT_EQ(count(), all);
}

TEST_F(ThreeFordsTest, WhoNoLongerWantsToIsNotAwaited) {
  auto matched = [&] {
    int rows = 0;
    With([&](Player& p) { rows = BattleMatch::Of(p).Count(); });
    return rows;
  };
  Command(CLIENT_CUSTOMMSG_MOBA_MATCH, {0, Named::ThreeFords});
  Command(CLIENT_CUSTOMMSG_MOBA_MATCH, {0, Named::ThreeFords});
  EXPECT_EQ(matched(), 1);
  Command(CLIENT_CUSTOMMSG_MOBA_REMOVE_MATCH);
  EXPECT_EQ(matched(), 0);
  Wait(30);
  With([](Player& p) { EXPECT_EQ(p.scene->row.id, 1001); });
}

TEST_F(ThreeFordsTest, WhatIsEarnedIsGivenOnce) {
  With([](Player& p) {
    BattleTasks::Of(p).Set(0, &BattleTasks::progress, 2);
    ReachedDeeds::Of(p).Add({.achievement = 21803});
  });
  auto rungs = [&] {
    int has = 0;
    With([&](Player& p) { has = p.Get(prop::LadderCoin); });
    return has;
  };
  const int before = rungs();
  for (int i = 0; i < 2; ++i) Command(CLIENT_CUSTOMMSG_MOBA_TAKE_TASK, {1});
  Command(CLIENT_CUSTOMMSG_MOBA_TAKE_TASK, {2});  // not done yet
  EXPECT_EQ(rungs(), before + 10);
  for (int i = 0; i < 2; ++i) Command(CLIENT_CUSTOMMSG_REQ_ACHIEVEMENT_REWARD, {21803});
  Command(CLIENT_CUSTOMMSG_REQ_ACHIEVEMENT_REWARD, {21804});
  EXPECT_EQ(rungs(), before + 50);
}

TEST_F(ThreeFordsTest, AMonthOfBattlesIsWorthALetter) {
  constexpr int day = 86'400;
  auto letters = [&] {
    int count = 0;
    With([&](Player& p) {
      for (int row = 0; row < p.Record("RecvLetterRec").Count(); ++row)
        count += p.Record("RecvLetterRec").Get(row, 5).GetString() == "letter_fords";
    });
    return count;
  };
  auto pass = [&](int days) {
    Say("clock " + std::to_string(days * day));
    Wait(1);
  };
  pass(1);
  Say("set MoBaSchedule 9");
  pass(32);
  EXPECT_EQ(letters(), 0);
  Say("set MoBaSchedule 10");
  pass(32);
  EXPECT_EQ(letters(), 1);
  pass(32);
  EXPECT_EQ(letters(), 1);
  With([](Player& p) {
    Records all = p.Record("RecvLetterRec");
    EXPECT_NE(all.Get(all.Find(5, "letter_fords"), 8).GetString().find("\"20210001\""), std::string::npos)
        << "these are the prizes of June, not of July";
  });
}

struct ThreeFordsWithTwo : PlayersTest {  // Li and Mei search for a battle
  ThreeFordsWithTwo() {
    for (const char* name : {"Li", "Mei"}) {
      Connect(name);
      Say(name, "set Level 30");
    }
    for (const char* name : {"Li", "Mei"}) Does(name, CLIENT_CUSTOMMSG_MOBA_MATCH, {0, Named::ThreeFords});
  }
  // Moves the clock until this is true for all connected players.
  void Until(const std::function<bool(Player&)>& isSo) {
    for (int seconds = 400; !std::ranges::all_of(clients, [&](auto& one) { return Ask(one.first, isSo); });
        server.Say("clock 1"))
      ASSERT_GT(seconds--, 0);
  }
  static bool Fights(Player& p) { return p.scene && IsBattle(*p.scene.Get()); }
};

TEST_F(ThreeFordsWithTwo, WhoCannotComeKeepsNobodyFromIt) {
  Until([](Player& p) { return BattleMatch::Of(p).Count() == 2 * SideSize; });
  With("Mei", [](Player& p) { p.Die(); });
  Until([](Player& p) { return Fights(p) || p.name == "Mei"; });
  With("Mei", [](Player& p) {
    EXPECT_FALSE(Fights(p));
    EXPECT_EQ(BattleMatch::Of(p).Count(), 0);
  });
  With("Li", [](Player& p) { EXPECT_EQ(p.scene->Players().size(), size_t(2 * SideSize)); });
}

TEST_F(ThreeFordsWithTwo, SomebodyElseTakesThePlaceOfWhoLeaves) {
  Until(Fights);
  auto leadsHerself = [](Player& p) {
    auto& warriors = BattleOf(*p.scene.Get()).warriors;
    return std::ranges::find(warriors, "Mei", &Warrior::name)->guid != 0;
  };
  clients.erase("Mei");  // the connection is lost for a while
  Until([&](Player& p) { return !leadsHerself(p); });
  auto& mei = clients["Mei"] = std::make_unique<WireClient>(server.Port());
  mei->Login("Mei", "1");
  mei->Enter("Mei");
  Until([&](Player& p) { return Fights(p) && leadsHerself(p); });

  With("Li", [](Player& p) {
    EXPECT_EQ(p.Get(prop::Camp), RedSide);
    p.Set(prop::MoBaScore, 50);
    p.Ready();
    Answer(p, CLIENT_CUSTOMMSG_CLONE_QUIT, Args({}));
    EXPECT_EQ(p.Get(prop::MoBaScore), 40) << "it counts as lost";
  });
  With("Mei", [](Player& p) {
    EXPECT_EQ(p.Get(prop::Camp), BlueSide);
    const Warrior& other = BattleOf(*p.scene.Get()).warriors.front();
    EXPECT_EQ(other.name, "Li");
    EXPECT_EQ(other.guid, 0);
    EXPECT_EQ(other.who->scene.Get(), p.scene.Get());
    EXPECT_EQ(p.scene->Players().size(), size_t(2 * SideSize));
  });
}

}  // namespace sandbox
