// Fights between players and monsters on the server, and what clients see of them.
#include "net/subscriptions.h"
#include "properties/role.h"
#include "records/skills.h"
#include "sandbox/answers/fight/buffs.h"
#include "sandbox/answers/fight/cast.h"
#include "sandbox/answers/fight/fights.h"
#include "sandbox/answers/fight/sides.h"
#include "sandbox/answers/fight/strength.h"
#include "sandbox/world/player.h"
#include "sandbox/world/scene.h"
#include "tables/skills.h"
#include "tests/sandbox/client.h"
#include "tests/sandbox/played.h"

namespace {
using sandbox::Player;
using sandbox::SceneObject;

struct FightTest : PlayedTest {
  int64_t monster = 0;

  // Puts a monster two metres before the player, and selects it.
  void Meet(std::string_view who) {
    With([&](Player& p) {
      p.orient = 0;
      monster = p.scene->Add(who, p.at + Vec3(2, 0, 0))->id;
      p.Set(prop::Target, monster);
    });
    Until([&] { return Seen() && Seen()->Get(prop::MaxHP) > 0; });
  }
  void GoTo(const std::string& word, int scene) {  // until the player has arrived and the screens are ready
    Say(word);
    Until([&] {
      bool isThere = false;
      With([&](Player& p) { isThere = p.scene && p.scene->row.id == scene && p.IsShown(); });
      return isThere;
    });
  }
  Ref<NetObject> Seen() const { return NetObjectManager::GetSceneObject(monster); }
  void Use(int skill, double aimedAway = 0) {
    Vec3 at;
    With([&](Player& p) { at = p.at; });
    const double x = at.x, y = at.y, z = at.z;
    if (aimedAway > 0) Command(CLIENT_CUSTOMMSG_USE_SKILL, {skill, 0.0, x, y, z, x + aimedAway, y, z});
    else Command(CLIENT_CUSTOMMSG_USE_SKILL, {skill, 0.0, x, y, z});
  }
  void FightOn(const std::function<bool()>& done) {
    double next = FrameClock::RealNow();
    Until([&] {
      if (FrameClock::RealNow() >= next) Use(110101), next += 0.5;
      return done();
    });
  }
};

TEST_F(FightTest, AFoeOfTheStoryRisesToWhoeverMeetsIt) {
  constexpr int warden = 6102;
  auto strengthFor = [&](int attack) {  // at the beginning of the fight
    int64_t health = 0;
    With([&](Player& p) {
      const Ref<SceneObject> foe = p.scene->Add(warden, p.at + Vec3(2, 0, 0));
      p.Set(prop::Atk, attack);
      sandbox::Anger(*foe, p, 1);
      health = foe->Get(prop::MaxHP);
      EXPECT_EQ(foe->Get(prop::HP), health);
      p.scene->Remove(foe);
    });
    return health;
  };
  const int64_t own = strengthFor(1), equal = strengthFor(600), most = strengthFor(1'000'000);
  EXPECT_GT(equal, own);
  EXPECT_GT(most, equal);
  EXPECT_LT(most, 3 * own) << "somebody who is far beyond it feels that";
}

TEST_F(FightTest, ABeastFarAboveSomebodyStrikesHarderAndBearsMore) {
  constexpr int wolf = 6002, many = 300;
  With([&](Player& p) {
    p.Set({{"Level", 40}, {"Atk", 1000}, {"Def", 0}});
    const Ref<SceneObject> beast = p.scene->Add(wolf, p.at + Vec3(2, 0, 0));
    auto damage = [&](SceneObject& from, SceneObject& to, int level) {
      beast->Set({{"Level", level}, {"Atk", 1000}, {"Def", 0}});
      int64_t all = 0;
      for (int i = 0; i < many; ++i) all += sandbox::Measure(from, to, 1).damage;
      return double(all);
    };
    EXPECT_NEAR(damage(*beast, p, 45) / damage(*beast, p, 30), 1, 0.15) << "a few levels are no matter";
    EXPECT_NEAR(damage(*beast, p, 50) / damage(*beast, p, 45), 3.5, 0.5);
    EXPECT_LT(damage(p, *beast, 50), damage(p, *beast, 45) * 0.8);
    p.scene->Remove(beast);
  });
}

TEST_F(FightTest, MarkedGroundHurtsAlsoStrongPlayers) {
  constexpr int boss = 6202, marksGround = 110612;
  for (const char* word : {"luck off", "fight off"}) Say(word);
  auto takes = [&](int level) {  // the share of the health that is gone after a boss of this level has struck
    double least = 1;
    Ref<SceneObject> foe;
    With([&](Player& p) {
      p.Set({{"Level", 40}, {"MaxHP", int64_t(100'000)}});
      sandbox::Gain(p, 200'000);
      foe = p.scene->Add(boss, p.at + Vec3(2, 0, 0));
      foe->Set({{"Level", level}, {"Atk", 100}});
      sandbox::Cast::Begin(*foe, marksGround, {&p});
    });
    Until([&] {
      bool isOver = false;
      With([&](Player& p) {
        least = std::min(least, double(p.Get(prop::HP)) / sandbox::Total(p, "MaxHP"));
        isOver = !sandbox::CastOf(*foe);
      });
      return isOver;
    });
    With([&](Player& p) { p.scene->Remove(foe); });
    return 1 - least;
  };
  EXPECT_NEAR(takes(35), 0.12, 0.01);
  EXPECT_LT(takes(20), 0.02) << "bosses that are much weaker stay harmless";
}

TEST_F(FightTest, WhileTheRoadIsWatchedItsBeastsMatchWhoeverBegins) {
  constexpr int meadow = 1002, wolf = 6002;
  GoTo("scene 1002", meadow);
  Ref<SceneObject> beast;
  auto levelFor = [&](int level) {
    int met = 0;
    With([&](Player& p) {
      if (!beast) beast = p.scene->Add(wolf, p.at + Vec3(2, 0, 0));
      p.Set(prop::Level, level);
      sandbox::Anger(*beast, p, 1);
      met = beast->Get(prop::Level);
      sandbox::LetGoOf(p);
    });
    return met;
  };
  const int own = levelFor(60);
  Say("clock 16:05");
  EXPECT_EQ(levelFor(60), 58);
  EXPECT_EQ(levelFor(10), own) << "newcomers meet it as ever, also after somebody else";
}

TEST_F(FightTest, WhomTheStoryHasTakenHomeStandsThereForNobodyElse) {
  constexpr int meadow = 1002, village = 1001, warden = 6102;
  auto standsThere = [&] {
    for (int scene : {village, meadow}) {
      Say("scene " + std::to_string(scene));
      Until([&] { return NetObjectManager::Scene() && NetObjectManager::Scene()->ConfigID() == scene; });
    }
    bool found = false;
    With([&](Player& p) {
      for (auto& who : p.scene->Objects()) found = found || (who->configId == warden && !who->Get(prop::Dead));
    });
    return found;
  };
  EXPECT_TRUE(standsThere());
  Say("row me TaskCompleted 123");
  EXPECT_FALSE(standsThere());
  Say("unrow me TaskCompleted");
  EXPECT_TRUE(standsThere()) << "he has that before him";
}

TEST_F(FightTest, ABlowIsToldStepByStep) {
  struct Ear : Object {
    std::vector<SERVER_CUSTOM_MESSAGE_ENUM> heard;
    void Hear(SERVER_CUSTOM_MESSAGE_ENUM message, QuickVarList&) { heard.push_back(message); }
  };
  Meet("ridge_wolf");
  Ref<Ear> ear = New<Ear>();
  const std::vector steps{
      SERVER_CUSTOMMSG_SKILL_BEGIN, SERVER_CUSTOMMSG_FLOW_HIT, SERVER_CUSTOMMSG_RULE_SEND, SERVER_CUSTOMMSG_SKILL_END};
  for (auto message : steps) NetworkManager::RegisterServerCustom(message, {ear.get(), &Ear::Hear});
  Say("fight off");  // the wolf doesn't fight back
  Use(110101);
  Until([&] { return std::ranges::count(ear->heard, SERVER_CUSTOMMSG_SKILL_END) > 0; });
  for (auto message : steps) NetworkManager::UnregisterServerCustom(message, {ear.get(), &Ear::Hear});
  // The effects at the start, and the hit itself.
  EXPECT_EQ(ear->heard, (std::vector{steps[0], steps[1], steps[2], steps[2], steps[3]}));
}

TEST_F(FightTest, AWolfIsAFairFirstFightAndWinsExperience) {
  Meet("ridge_wolf");
  FightOn([&] { return Seen()->GetPropByte("Dead") == 1; });
  With([](Player& p) {
    EXPECT_GT(p.Get(prop::PlayerExp), 0);
    EXPECT_GT(p.Get(prop::HP), 300);
    EXPECT_LT(p.Get(prop::HP), sandbox::Total(p, "MaxHP"));  // it has attacked, too
  });
  Say("set PlayerExp 95");
  Meet("ridge_wolf");
  FightOn([&] { return MainPlayer()->Get(prop::Level) == 2; });
  Until([&] {
    return MainPlayer()->Get(prop::MaxHP) + MainPlayer()->Get(prop::MaxHPAdd) == MainPlayer()->Get(prop::HP);
  });
}

// Monsters in boss areas and in the open world come back for ever.
TEST_F(FightTest, BeastsTeachTwoLevelsADayAndThenLittle) {
  int of = 0;  // experience for one monster
  const auto fell = [&](int times) {
    With([&](Player& p) {
      for (int i = 0; i < times; ++i) {
        const int64_t before = p.Get(prop::PlayerExp);
        const Ref<SceneObject> beast = p.scene->Add("slabfist", p.at + Vec3(2, 0, 0));
        sandbox::Lose(*beast, beast->Get(prop::HP), &p);
        if (p.Get(prop::PlayerExp) > before) of = int(p.Get(prop::PlayerExp) - before);
      }
    });
  };
  GoTo("scene 549", 549);
  Say("set Level 20");
  fell(1);
  const int whole = of;
  fell(300);
  EXPECT_EQ(of, whole / 5);
  With([](Player& p) { EXPECT_GE(p.Get(prop::Level), 22); });
  Say("clock 86400");
  fell(1);
  EXPECT_EQ(of, whole) << "the next day begins anew";
}

TEST_F(FightTest, BeastsKeepOutOfEachOthersBodies) {
  std::vector<int64_t> pack;
  With([&](Player& p) {
    for (int k = 0; k < 3; ++k) {
      Ref<sandbox::SceneObject> wolf = p.scene->Add("ridge_wolf", p.at);
      pack.push_back(wolf->id);
      sandbox::Anger(*wolf, p, 1);
    }
  });
  Until([&] {
    float nearest = 9;
    With([&](Player& p) {
      std::vector<Vec3> places{p.at};
      for (int64_t id : pack)
        if (auto wolf = p.scene->Find(id)) places.push_back(wolf->at);
      for (size_t i = 0; i < places.size(); ++i)
        for (size_t k = 0; k < i; ++k) nearest = std::min(nearest, glm::distance(places[i], places[k]));
      EXPECT_EQ(places.size(), pack.size() + 1);
    });
    return nearest > 0.6f;
  });
}

// Otherwise players who follow the boss drive it away, until it is so far from home that it recovers.
TEST_F(FightTest, BossesStandTheirGroundWhenPlayersPressThem) {
  constexpr int grandmotherFerryback = 6241;
  Say("set MaxHP 90000000");
  Vec3 home;
  With([&](Player& p) {
    Ref<SceneObject> boss = p.scene->Add(grandmotherFerryback, home = p.at);
    monster = boss->id;
    sandbox::Anger(*boss, p, 1);
  });
  int frames = 0;
  Until([&] {
    With([&](Player& p) {
      p.at = p.scene->Find(monster)->at - Vec3(2, 0, 0);
      sandbox::Gain(p, 90'000'000);
    });
    return ++frames == 900;
  });
  With([&](Player& p) { EXPECT_LT(glm::distance(p.scene->Find(monster)->at, home), 2); });
}

TEST_F(FightTest, WhoFallsOnHisWayGoesNoFurther) {
  struct Eye : Object {
    int64_t wolf = 0;
    bool goesOn = false;
    // Values: who, how, where to, and whether the walk stops there.
    void OnMove(SERVER_CUSTOM_MESSAGE_ENUM, QuickVarList& args) {
      if (args.GetLong(0) == wolf) goesOn = !args.GetBool(3);
    }
  };
  Ref<Eye> eye = New<Eye>();
  NetworkManager::RegisterServerCustom(SERVER_CUSTOMMSG_MOVE, {eye.get(), &Eye::OnMove});
  With([&](Player& p) {
    Ref<SceneObject> wolf = p.scene->Add("ridge_wolf", p.at + Vec3(12, 0, 0));
    eye->wolf = wolf->id;
    sandbox::Anger(*wolf, p, 1);
  });
  Until([&] { return eye->goesOn; });
  With([&](Player& p) { p.scene->Find(eye->wolf)->Die(&p); });
  Until([&] { return !eye->goesOn; });
  NetworkManager::UnregisterServerCustom(SERVER_CUSTOMMSG_MOVE, {eye.get(), &Eye::OnMove});
}

TEST_F(FightTest, NobodyIsPushedToWhereHeCannotWalk) {
  constexpr int blowOfTheLord = 110610;  // pushes two metres back
  Say("fight off");
  Vec3 edge;
  With([&](Player& p) {
    for (edge = p.at; p.scene->place.paths.IsFree(p.at, edge + Vec3(0.5f, 0, 0)); edge.x += 0.5f) {}
  });
  Say(Format("put {0} {1}", {edge.x, edge.z}));
  With([](Player& p) {
    Ref<SceneObject> wolf = p.scene->Add("ridge_wolf", p.at - Vec3(1.5f, 0, 0));
    wolf->orient = sandbox::OrientTowards(wolf->at, p.at);
    sandbox::Cast::Begin(*wolf, blowOfTheLord, {.target = &p, .point = {}});
  });
  bool isHurt = false;
  Until(
      [&] { return With([&](Player& p) { isHurt = double(p.Get(prop::HP)) < sandbox::Total(p, "MaxHP"); }), isHurt; });
  With([](Player& p) { EXPECT_TRUE(p.scene->place.paths.IsFree(p.at, p.at)); });
}

TEST_F(FightTest, ANewLevelCostsNoHealth) {
  // as gear does
  With([](Player& p) {
    p.Set(prop::MaxHPAdd, 2000);
    sandbox::Gain(p, 9000);
  });
  Until([] { return MainPlayer()->Get(prop::HP) > 2000; });
  struct Ear : Object {
    int losses = 0;
    void Hear(Ref<NetObject>, const std::string& name, const Variant& before, const Variant& now) {
      losses += name == prop::HP && now.GetInt64() < before.GetInt64();
    }
  };
  Ref<Ear> ear = New<Ear>();
  Subscriptions health;
  health.Listen(MainPlayer(), {ear.get(), &Ear::Hear});
  const int64_t before = MainPlayer()->Get(prop::HP);
  Say("set Level 5");
  Until([&] { return MainPlayer()->Get(prop::HP) > before; });
  EXPECT_EQ(ear->losses, 0);
}

// Monsters don't attack players who have just arrived or woken, nor near a lantern.
TEST_F(FightTest, BeastsBeginNoFightWithWhoHasJustCome) {
  GoTo("scene 1007", 1007);
  With([&](Player& p) { monster = p.scene->Add("trial_wolf", p.at + Vec3(0, 0, 7.5f), 0, {{"MoveSpeed", 0.0}})->id; });
  auto isAngry = [&] {
    bool angry = false;
    With([&](Player& p) { angry = sandbox::IsAngryWith(*p.scene->Find(monster), p); });
    return angry;
  };
  Say("clock 10");
  EXPECT_FALSE(isAngry()) << "at the lantern";
  With([&](Player& p) { p.Relocate(p.scene->Find(monster)->at + Vec3(0, 0, 1), 0); });
  Until(isAngry);

  // A monster doesn't follow a player who dies and wakes at the lantern.
  With([](Player& p) { p.Die(nullptr); });
  Command(CLIENT_CUSTOMMSG_RELIVE_FREE);
  Until([] { return MainPlayer()->GetPropByte("Dead") == 0; });
  EXPECT_FALSE(isAngry());
}

// The player may still read the result of an event.
TEST_F(FightTest, BeastsLeaveAloneWhoComesBackIntoTheWildUntilHeGoesOn) {
  constexpr int meadow = 1002, picture = 2002;
  GoTo("scene 1002", meadow);
  With([](Player& p) { p.Relocate({46, 3.92f, 140}, 0); });  // among the hounds
  GoTo("scene 2002", picture);
  GoTo("back", meadow);
  auto isHunted = [] { return MainPlayer()->Get(prop::FightState) == 1; };
  Say("clock 20");
  EXPECT_FALSE(isHunted());
  With([&](Player& p) { p.Relocate(p.at + Vec3(2, 0, 0), 0); });
  Until(isHunted);
}

TEST_F(FightTest, AGreatBeastThatComesBackLeavesAloneWhoHasWon) {
  GoTo("scene 1007", 1007);
  With([](Player& p) { p.Relocate(p.at + Vec3(0, 0, 8.5f), 0); });
  Meet("wheel_keeper");
  int kind = 0;
  With([&](Player& p) {
    SceneObject& beast = *p.scene->Find(monster);
    kind = beast.configId;
    sandbox::Lose(beast, beast.Get(prop::HP), &p);
  });
  Say("clock 10");
  With([&](Player& p) { sandbox::AwaitBeasts(*p.scene.Get(), kind); });
  Until([&] { return Seen() && Seen()->GetPropByte("Dead") == 0; });
  auto isHunted = [] { return MainPlayer()->Get(prop::FightState) == 1; };
  Say("clock 20");
  EXPECT_FALSE(isHunted());
  With([&](Player& p) { p.Relocate(p.at + Vec3(1.5f, 0, 0), 0); });
  Until(isHunted);
}

TEST_F(FightTest, NobodyIsBittenWhileHeWatchesAFilm) {
  Meet("trial_wolf");
  auto isAngry = [&] {
    bool angry = false;
    With([&](Player& p) { angry = sandbox::IsAngryWith(*p.scene->Find(monster), p); });
    return angry;
  };
  With([&](Player& p) { sandbox::Anger(*p.scene->Find(monster), p, 1); });
  Say("show evening");
  Until([&] { return !isAngry(); });
  Say("clock 5");
  EXPECT_FALSE(isAngry());
  With([&](Player& p) { p.Relocate(p.at + Vec3(1, 0, 0), 0); });  // the player moves on
  Until([&] { return MainPlayer()->Get(prop::CantBeAttack) == 0; });

  GoTo("scene 2011", 2011);  // an event that opens with a film
  Until([&] { return MainPlayer()->Get(prop::CantBeAttack) == 1; });
}

TEST_F(FightTest, WhoDiesToABossStandsUpAgain) {
  Meet("wheel_keeper");
  // After the player has moved, the monster may attack.
  With([&](Player& p) { p.Relocate(p.at + Vec3(0, 0, 1.5f), 0); });
  Until([&] { return MainPlayer()->GetPropByte("Dead") == 1; });
  EXPECT_EQ(MainPlayer()->Get(prop::PlayerKiller), "Lantern Serpent");
  Use(110101);
  Command(CLIENT_CUSTOMMSG_RELIVE, {0});
  Until([&] { return MainPlayer()->GetPropByte("Dead") == 0; });
  EXPECT_EQ(MainPlayer()->Get(prop::GoldCoin), 80);
  With([&](Player& p) {  // next to the monster, which stops attacking
    const sandbox::SceneObject& beast = *p.scene->Find(monster);
    EXPECT_GT(glm::distance(p.at, beast.at), sandbox::RadiusOf(beast) + 1);
    EXPECT_FALSE(sandbox::CanBeHurt(p));
  });
  Say("kill me");
  Until([&] { return MainPlayer()->GetPropByte("Dead") == 1; });
  Command(CLIENT_CUSTOMMSG_RELIVE_FREE);
  Until([&] { return MainPlayer()->GetPropByte("Dead") == 0 && MainPlayer()->Get(prop::HP) > 0; });
}

// The price for reviving on the spot must be worth it: the enemy keeps its damage.
TEST_F(FightTest, AFoeRecoversOnlyWhenTheFallenGoesAway) {
  Meet("wheel_keeper");
  int64_t most = 0, left = 0;
  auto look = [&] {
    With([&](Player& p) {
      const sandbox::SceneObject& foe = *p.scene->Find(monster);
      most = int64_t(sandbox::Total(foe, "MaxHP"));
      left = foe.Get(prop::HP);
    });
  };
  With([&](Player& p) {
    sandbox::Anger(*p.scene->Find(monster), p, 1);
    sandbox::Lose(*p.scene->Find(monster), 200, &p);
  });
  look();
  const int64_t wounded = left;
  ASSERT_LT(wounded, most);
  With([](Player& p) { p.Die(nullptr); });
  Say("clock 20");
  look();
  EXPECT_EQ(left, wounded) << "while he lies there";
  Command(CLIENT_CUSTOMMSG_RELIVE, {0});
  Until([&] { return MainPlayer()->GetPropByte("Dead") == 0; });
  Say("clock 4");
  look();
  EXPECT_EQ(left, wounded) << "he has stood up, and nobody hurts him yet";
  With([](Player& p) { p.Die(nullptr); });
  Until([&] { return MainPlayer()->GetPropByte("Dead") == 1; });
  Command(CLIENT_CUSTOMMSG_RELIVE_FREE);
  Until([&] { return MainPlayer()->GetPropByte("Dead") == 0; });
  look();
  EXPECT_EQ(left, most) << "he woke at the lantern";
}

TEST_F(FightTest, TwoPlayersSeeTheSameHealthAndMayFightEachOther) {
  ClientProcess mei(server.Port(), "Mei");
  auto sees = [&](const std::string& line) { return mei.Ask("state").find(line) != std::string::npos; };
  Meet("ridge_wolf");
  Use(110101);
  Until([&] { return Seen()->Get(prop::HP) < Seen()->Get(prop::MaxHP); });
  Say("fight off");
  Until([&] { return sees("object " + std::to_string(monster) + " HP=" + std::to_string(Seen()->Get(prop::HP))); });

  constexpr int meadow = 1002;  // players can't attack each other in the village
  for (const char* words : {"as Li scene 1002", "as Mei scene 1002"}) Say(words);
  Until([&] {
    bool areThere = true;
    With([&](Player& p) {
      for (Player* who : {&p, p.world.accounts.Role("Mei").get()})
        areThere &= who->scene && who->scene->row.id == meadow && who->IsShown();
    });
    return areThere;
  });
  With([&](Player& p) {
    Ref<Player> other = p.world.accounts.Role("Mei");
    monster = other->id;
    other->at = p.at + Vec3(2, 0, 0);
    p.Set(prop::Target, monster);
  });
  // This mode allows no attack.
  EXPECT_TRUE(Hears(SERVER_CUSTOMMSG_SKILL_ERROR, [&] { Use(110111); }).ends_with(" 13"));
  Command(CLIENT_CUSTOMMSG_CHANGE_PK_MODE, {1});  // attacks everybody but friends
  for (const char* words : {"as Li set Level 20", "as Mei set Level 20"}) Say(words);
  Say("fight on");  // damage only counts while fights are on
  FightOn([&] { return Seen()->Get(prop::HP) < Seen()->Get(prop::MaxHP); });
  for (const char* words : {"as Li guild Herons", "as Mei guild Herons"}) Say(words);
  With([&](Player& p) { EXPECT_FALSE(IsEnemy(p, *p.world.accounts.Role("Mei"))) << "they are in one guild"; });
}

TEST_F(FightTest, SkillsAreRefusedWithTheirReason) {
  Meet("ridge_wolf");
  // A skill of another style.
  EXPECT_TRUE(Hears(SERVER_CUSTOMMSG_SKILL_ERROR, [&] { Use(110401); }).ends_with(" 110401 21"));
  Use(110112);
  EXPECT_TRUE(Hears(SERVER_CUSTOMMSG_SKILL_ERROR, [&] { Use(110112); }).ends_with(" 110112 11"));  // it cools down
  Say("set Target 0");
  EXPECT_TRUE(Hears(SERVER_CUSTOMMSG_SKILL_ERROR, [&] { Use(110111); }).ends_with(" 110111 13"));
  Say("style 1002");  // out of reach
  EXPECT_TRUE(Hears(SERVER_CUSTOMMSG_SKILL_ERROR, [&] { Use(110214, 19); }).ends_with(" 110214 40"));
}
TEST_F(FightTest, TheStyleChangesAsSoonAsABlowIsOver) {
  Meet("ridge_wolf");
  Say("fight off");
  Use(110101);
  Command(CLIENT_CUSTOMMSG_FACTION_SWITCH, {2});
  Until([] { return MainPlayer()->Get(prop::Faction) == 1002; });
  // Must wait before the next change.
  Hears(SERVER_CUSTOMMSG_SYSINFO, [&] { Command(CLIENT_CUSTOMMSG_FACTION_SWITCH, {1}); });
  EXPECT_EQ(MainPlayer()->Get(prop::Faction), 1002);
}
TEST_F(FightTest, EachStyleKeepsTheOrderOfItsSkills) {
  auto bar = [] { return SkillBar::Of(MainPlayer())[0].skill; };
  const auto first = bar();
  Command(CLIENT_CUSTOMMSG_SET_SHORTCUT, {0, first[2]});
  Command(CLIENT_CUSTOMMSG_SET_SHORTCUT, {4, 0});
  Until([&] { return bar()[2] == first[0] && bar()[4] == 0; });
  const auto arranged = bar();
  for (int style : {1002, 1001}) {
    Say(Format("style {0}", {style}));
    Until([&] { return MainPlayer()->Get(prop::Faction) == style; });
    EXPECT_EQ(bar() == arranged, style == 1001) << style;
  }
}
TEST_F(FightTest, OnGuardHardlyAnythingComesThroughUntilOneLetsGo) {
  Meet("ridge_wolf");
  Say("fight off");
  auto hurt = [&] {  // the highest damage of twenty attacks
    int64_t most = 0;
    With([&](Player& p) {
      for (int i = 0; i < 20; ++i) most = std::max(most, sandbox::Measure(*p.scene->Find(monster), p, 1).damage);
    });
    return most;
  };
  const int64_t open = hurt();
  Use(5422);
  Until([] { return MainPlayer()->GetRecordRowNum("buffer_rec") == 1; });
  EXPECT_LT(hurt(), open / 3);
  Command(CLIENT_CUSTOMMSG_STOP_HOLD);
  Until([] { return MainPlayer()->GetRecordRowNum("buffer_rec") == 0; });
  EXPECT_GT(hurt(), open / 2);
}

// The methods Two Shores, Stone and Mist, and Four Winds.
TEST_F(FightTest, HeartMethodsDoWhatTheySay) {
  constexpr int rest = 120001, harm = 120002, fatal = 120003, skill = 110112;
  double rested = 0;
  Meet("ridge_wolf");
  Say("fight off");
  With([&](Player& p) {
    struct Blows {
      double damage = 0, fatal = 0;
    };
    auto average = [](sandbox::SceneObject& from, sandbox::SceneObject& to) {
      constexpr int many = 20000;
      Blows blows;
      for (int i = 0; i < many; ++i) {
        const sandbox::Blow blow = sandbox::Measure(from, to, 100);
        blows.damage += double(blow.damage) / many;
        blows.fatal += double(blow.isCritical) / many;
      }
      return blows;
    };
    sandbox::SceneObject& wolf = *p.scene->Find(monster);
    const double bites = average(wolf, p).damage, fatalBlows = average(p, wolf).fatal;
    sandbox::Records used = p.Record("faction_combination_set_rec");
    for (int method : {rest, harm, fatal})
      if (used.Find(0, method) < 0) used.Add({method});
    EXPECT_NEAR(average(wolf, p).damage / bites, 0.92, 0.02);
    EXPECT_NEAR(average(p, wolf).fatal - fatalBlows, 0.1, 0.02);
    rested = 0.95 * ConfigManager::Get<SkillMainCfgLoader>()->GetValue(skill)->CoolDownTime;
  });
  Use(skill);
  Until([] { return MainPlayer()->GetRecordRowNum("cooldown_rec") == 1; });
  const int64_t wait = MainPlayer()->GetRecordValue("cooldown_rec", 0, 2).GetInt64() -
      MainPlayer()->GetRecordValue("cooldown_rec", 0, 1).GetInt64();
  EXPECT_NEAR(double(wait), rested, 1);
}

TEST_F(FightTest, BuffsAndAttackSpeedChangeHowFastOneIs) {
  With([](Player& p) {
    const double pace = sandbox::SpeedOf(p);
    EXPECT_EQ(sandbox::PaceOf(p), 1);
    p.Set(prop::AtkSpeed, 5000.0);
    EXPECT_DOUBLE_EQ(sandbox::PaceOf(p), 0.65);
    sandbox::AddBuff(p, 8330012, 30);
    EXPECT_DOUBLE_EQ(sandbox::SpeedOf(p), pace / 2);
    sandbox::EndFightBuffs(p);
    EXPECT_DOUBLE_EQ(sandbox::SpeedOf(p), pace);
  });
}

TEST_F(FightTest, PlacesAnswerWhoComesNearAndNobodyElse) {
  Say("scene 1002");
  Until([] {
    return NetObjectManager::Scene()->ConfigID() == 1002 &&
        NetObjectManager::Scene()->GetRecordRowNum("scene_simple_rec") > 0;
  });
  const int64_t key = NetObjectManager::Scene()->GetRecordValue("scene_simple_rec", 0, 0).GetInt64();
  EXPECT_EQ(Hears(SERVER_CUSTOMMSG_SERVER_MESSAGE,
                [&] {
    Command(CLIENT_CUSTOMMSG_SIMPLE_RAISE, {key});  // from too far away
    Say("message SERVER_CUSTOMMSG_SERVER_MESSAGE nothing");
  }),
      "nothing");
  Say("put 150 160");
  EXPECT_EQ(
      Hears(SERVER_CUSTOMMSG_SERVER_MESSAGE, [&] { Command(CLIENT_CUSTOMMSG_SIMPLE_RAISE, {key}); }), "spring_6101");
}

TEST_F(FightTest, NewcomersGetOneGiftAfterTheOther) {
  auto next = [] { return MainPlayer()->Get(prop::CurEquipGiveLevel); };
  EXPECT_EQ(next(), 3);
  Command(CLIENT_CUSTOMMSG_GET_EQUIP_GIVE);  // too early
  Say("set Level 4");
  Until([] { return MainPlayer()->Get(prop::Level) == 4; });
  EXPECT_EQ(next(), 3);
  Command(CLIENT_CUSTOMMSG_GET_EQUIP_GIVE);
  Until([&] { return next() == 6; });
  With([](Player& p) { EXPECT_TRUE(p.Bag().Find(20000042)); });
}
}  // namespace
