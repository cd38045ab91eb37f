// Contests: points, ranks and prizes, and the prices of challenges.
#include "properties/challenges.h"
#include "records/challenges.h"
#include "records/daily.h"
#include "records/letters.h"
#include "records/quiz.h"
#include "sandbox/answers/contests/standings.h"
#include "sandbox/answers/fight/buffs.h"
#include "sandbox/answers/fight/fights.h"
#include "sandbox/answers/fight/strength.h"
#include "sandbox/answers/teams/teams.h"
#include "tables/territory.h"
#include "tests/sandbox/letters.h"
#include "tests/sandbox/players.h"

namespace sandbox {
namespace {

// Two players, Li and Mei, go through an event together. Goes asks for entry, Arrives waits for a
// scene, and With or Ask reaches the server's player, also after Lose has cut the connection. The
// server's clock is moved by hand: "clock 13:31" goes to an hour, while "clock 21" lets that many
// seconds pass.
struct ContestsTest : PlayersTest {
  static constexpr int Bells = 21301, Fields = 2017001, Shores = 2016002, AgainstOne = 20701, Duel = 20421,
                       Hall = 20451, TeamBeast = 20441;

  ContestsTest() {
    for (const char* name : {"Li", "Mei"}) {
      Connect(name);
      Say(name, "set Level 26");
    }
  }
  void Goes(const std::string& name, int event) { Does(name, CLIENT_CUSTOMMSG_EVENT_ACCEPT, {event}); }
  // Counts only the letters about a place in a contest, so other mail doesn't disturb the tests.
  int Letters(const std::string& name) {
    return Ask(name, [](Player& p) { return CountLetters(p, "letter_place"); });
  }
  void Fells(const std::string& name, int times) {  // defeats fighters of the server
    With(name, [&](Player& p) {
      // Each round takes the first opponent without a client. In PKMode 5 he must belong to
      // another camp. If there is none, the round does nothing, and the number of victories is
      // smaller than asked for.
      for (int i = 0; i < times; ++i)
        for (auto& other : p.scene->Players())
          if (!other->client && (other->Get(prop::Camp) != p.Get(prop::Camp) || p.Get(prop::PKMode) != 5)) {
            // The same fighter may have fallen in the round before. He has to stand up first, so
            // that his next fall counts as a new victory.
            StandUp(*other, 1);
            other->Die(&p);
            break;
          }
    });
  }
  // Brings both from their village to the first second of the event.
  void BothBegin(int event, const char* hour, int scene) {
    // Both wait in scene 21300 first. After 21 seconds the server takes them to the scene of the
    // event, and 6 more pass before it really begins.
    server.Say(std::string("clock ") + hour);
    for (const char* name : {"Li", "Mei"}) {
      Goes(name, event);
      Arrives(name, 21300);
    }
    server.Say("clock 21");
    for (const char* name : {"Li", "Mei"}) Arrives(name, scene);
    server.Say("clock 6");
  }
};

TEST_F(ContestsTest, APlaceBringsOneLetterAlsoToWhoHasLeft) {
  Goes("Li", Bells);
  EXPECT_EQ(SceneOf("Li"), 1001) << "not its hour";
  BothBegin(Bells, "13:31", 21301);
  Fells("Li", 3);
  Fells("Mei", 1);
  With("Li", [](Player& p) {
    EXPECT_EQ(PlaceOf(*p.scene.Get(), p), 1);
    // Three victories at 10 points each.
    EXPECT_EQ(StandingsIn(*p.scene.Get())[0].score, 30);
    EXPECT_EQ(StandingsIn(*p.scene.Get()).size(), 6u) << "wanderers fill up";
  });
  Does("Mei", CLIENT_CUSTOMMSG_CLONE_QUIT);
  // Mei has left, but her rank can still change while the others fight, so her letter must wait
  // for the end.
  EXPECT_EQ(Letters("Mei"), 0) << "it goes on";
  // The first step runs out the time of the contest, and the second one the half minute until
  // everybody is taken home.
  server.Say("clock 241");
  server.Say("clock 31");
  EXPECT_EQ(SceneOf("Li"), 1001);
  EXPECT_EQ(Letters("Li"), 1);
  EXPECT_EQ(Letters("Mei"), 1);
  constexpr const char* bead = "20285023";  // only for the first rank
  for (const char* name : {"Li", "Mei"})
    With(name, [=](Player& p) {
      std::string things;
      // The leading colons are needed: inside the fixture, the plain name means its method Letters
      // and not the record.
      for (const ::Letters& letter : ::Letters::Of(p)) things += letter.appendix;
      EXPECT_EQ(things.find(bead) != things.npos, p.name == "Li") << name;
    });
}

TEST_F(ContestsTest, TheServerGoesOnUntilTheRanksArePaid) {
  BothBegin(Bells, "13:31", 21301);
  // Nobody is connected any more. Li's player can still be asked, because the server keeps him.
  for (const char* name : {"Li", "Mei"}) {
    Does(name, CLIENT_CUSTOMMSG_CLONE_QUIT);
    Lose(name);
  }
  const auto waits = [&] { return Ask("Li", [](Player& p) { return p.world.IsAwaitingSomebody(); }); };
  server.Say("clock 130");
  EXPECT_TRUE(waits());
  // With the 130 seconds before, the first step makes 241, the length that ends the contest in the
  // test above. The others leave time for the ranks to be paid, after which the server no longer
  // has to wait.
  for (const char* passes : {"clock 111", "clock 31", "clock 31"}) server.Say(passes);
  EXPECT_FALSE(waits());
  EXPECT_EQ(Letters("Li"), 1);
}

TEST_F(ContestsTest, WhoComesWhenItIsOverHasNoPlaceAndPaysNothing) {
  server.Say("clock 13:31");
  for (const char* name : {"Li", "Mei"}) {
    Goes(name, Bells);
    Arrives(name, 21300);
  }
  // Mei loses her connection in the waiting scene, so she has entered but never reached the
  // contest itself.
  Lose("Mei");
  server.Say("clock 21");
  Arrives("Li", 21301);
  server.Say("clock 6");
  // Ends the contest by hand before Mei is back. What she finds is already over, so it must
  // neither use up her entry nor send her a letter.
  With("Li", [](Player& p) { EndEvent(*p.scene.Get(), true); });
  Connect("Mei");
  server.Say("clock 31");
  EXPECT_EQ(Rows("Li", "event_completed_rec"), 1);
  EXPECT_EQ(Rows("Mei", "event_completed_rec"), 0);
  EXPECT_EQ(Letters("Li"), 1);
  EXPECT_EQ(Letters("Mei"), 0);
}

// The result counts as it was at the end, for the guilds that were there at the beginning.
TEST_F(ContestsTest, ATownIsItsGuildsWhateverBecomesOfOthers) {
  constexpr int War = 18004, Field = 803, Keep = 18021;
  for (const char* name : {"Li", "Mei"}) Say(name, "set Level 40");
  Say("Li", "guild Herons");
  Say("Mei", "guild Ducks");
  server.Say("towns");
  Goes("Li", War);
  Arrives("Li", Field);
  With("Li", [](Player& p) {
    // Looks for the keep among the monsters and lets Li bring it down. The return leaves the loop
    // at once, so it doesn't go on over a collection that the death may have changed.
    for (auto& [id, monster] : FightsIn(*p.scene.Get()).monsters)
      if (monster.who->configId == Keep) return monster.who->Die(&p);
  });
  // From here on things turn against the winner: he leaves and loses his connection, and the other
  // guild grows richer. None of this may change who gets the town.
  Does("Li", CLIENT_CUSTOMMSG_CLONE_QUIT);
  Lose("Li");
  Say("Mei", "guildfunds 50");
  server.Say("clock 1800");
  auto towns = [&](const std::string& name) {
    return Ask(name, [](Player& p) { return CountLetters(p, "letter_town"); });
  };
  EXPECT_EQ(towns("Li"), 1);
  EXPECT_EQ(towns("Mei"), 0);

  Connect("Li");
  // The town gives its strength as a buff, which the table finds by the keep's id.
  auto isStronger = [](Player& p) {
    return Has(p, ConfigManager::Get<TerritoryCityCfgLoader>()->GetConfigByTowerID(Keep)->BuffID);
  };
  // The first pass checks Li in the guild that won, then moves him to another. The second pass
  // must find the buff gone.
  for (bool isHis : {true, false}) {  // until the player leaves the guild
    EXPECT_EQ(Ask("Li", isStronger), isHis);
    Say("Li", "guild Geese");
  }
}

TEST_F(ContestsTest, FieldsAreEnteredOneAfterTheOther) {
  BothBegin(Fields, "11:01", 21311);
  // Four victories are one too few: three seconds later he is still in the first field. The fifth
  // takes him up.
  Fells("Li", 4);
  server.Say("clock 3");
  With("Li", [](Player& p) { EXPECT_EQ(p.scene->Get(prop::EventID), Fields); });
  Fells("Li", 1);
  server.Say("clock 3");
  Arrives("Li", 21311);
  // Both fields use scene 21311, so arriving there doesn't tell them apart. Only the event id of
  // the scene does.
  With("Li", [](Player& p) { EXPECT_EQ(p.scene->Get(prop::EventID), Fields + 1); });
  Goes("Mei", Fields + 1);
  With("Mei", [](Player& p) { EXPECT_EQ(p.scene->Get(prop::EventID), Fields) << "she has not fought her way up"; });
  Does("Li", CLIENT_CUSTOMMSG_CLONE_QUIT);
  Arrives("Li", 1001);
  // Li had already reached this field, but after leaving he can't return to it directly, either.
  Goes("Li", Fields + 1);
  EXPECT_EQ(SceneOf("Li"), 1001) << "there is no other way into it";
}

TEST_F(ContestsTest, WhoFallsOnHisWayUpStandsInTheNextField) {
  BothBegin(Fields, "11:01", 21311);
  Fells("Li", 5);
  // He dies in the three seconds between his fifth victory and the move, so he is taken up while
  // dead and has to be brought back to life on the way.
  With("Li", [](Player& p) { p.Die(nullptr); });
  server.Say("clock 3");
  Arrives("Li", 21311);
  With("Li", [](Player& p) {
    EXPECT_EQ(p.scene->Get(prop::EventID), Fields + 1);
    EXPECT_EQ(p.Get(prop::Dead), 0);
  });
}

TEST_F(ContestsTest, WhoWakesAmongEnemiesIsSafeForAMoment) {
  // Leaves him a single point of health. The function needs its namespace here, because the
  // fixture's own Lose, which cuts a connection, hides it.
  With("Li", [](Player& p) { sandbox::Lose(p, p.Get(prop::HP) - 1, nullptr); });
  BothBegin(Bells, "13:31", 21301);
  auto canBeHurt = [&] { return Ask("Li", [](Player& p) { return CanBeHurt(p); }); };
  // The greatest health is a real number, while HP is a whole one, so the fraction is cut off
  // before they are compared.
  auto isWell = [&] { return Ask("Li", [](Player& p) { return p.Get(prop::HP) == int64_t(Total(p, "MaxHP")); }); };
  EXPECT_TRUE(isWell()) << "wounds of another fight";
  EXPECT_TRUE(canBeHurt());
  With("Li", [](Player& p) { p.Die(nullptr); });
  Does("Li", CLIENT_CUSTOMMSG_RELIVE_FREE);
  // Reviving heals him fully and protects him at first. Six seconds later the protection has
  // ended.
  EXPECT_FALSE(canBeHurt());
  EXPECT_TRUE(isWell());
  server.Say("clock 6");
  EXPECT_TRUE(canBeHurt());
}

TEST_F(ContestsTest, PointsOfTheShoresBringThingsOnce) {
  // The event isn't held on each day. Twelve hours after 15:01 it is 03:01, so the next 15:01
  // falls on the following day, and seven rounds try each weekday once.
  for (int day = 0; day < 7 && SceneOf("Li") == 1001; ++day) {  // goes on to the next day with this event
    server.Say("clock 43200");
    server.Say("clock 15:01");
    Goes("Li", Shores);
  }
  server.Say("clock 21");
  Arrives("Li", 21321);
  server.Say("clock 6");
  // Asking without points must bring nothing and must not use up the tiers that he reaches later.
  Does("Li", CLIENT_CUSTOMMSG_FAIRY_AUTO_AWARD);
  EXPECT_EQ(Value("Li", "FairyAutoScore"), 0);
  Fells("Li", 6);
  const int before = Value("Li", "SilverCoin");
  // The second tap finds both tiers already paid.
  for (int tap = 0; tap < 2; ++tap) Does("Li", CLIENT_CUSTOMMSG_FAIRY_AUTO_AWARD);
  EXPECT_EQ(Value("Li", "FairyAutoScore"), 50);
  EXPECT_EQ(Value("Li", "SilverCoin") - before, 500) << "of both tiers, each once";
  Fells("Li", 6);
  // No request for the things comes after these victories. The end of the event itself has to add
  // their points.
  Say("Li", "event lost");
  EXPECT_EQ(Value("Li", "FairyAutoScore"), 100) << "his last victories count, too";
}

TEST_F(ContestsTest, CourageAgainstTheCommonEnemyIsPaidAndEnds) {
  const auto comes = [&](const char* name) {
    With(name, [](Player& p) {  // on any day of the week
      // The row is added only if it's missing, so the event counts as open without a second entry
      // on a day that has one anyway.
      if (p.Record("EventValidOpen").Find(0, 8001057) < 0) p.Record("EventValidOpen").Add({8001057});
    });
    Goes(name, AgainstOne);
    Arrives(name, 20401);
  };
  server.Say("clock 13:01");
  comes("Li");
  // Without bound gold the price can only come from GoldCoin, which keeps the sums below exact.
  server.Say("as Li set BindGoldCoin 0");
  server.Say("as Li set GoldCoin 14");
  // The first tap costs 5 of the 14 coins. The second would cost 10, but only 9 are left, so it
  // and the third change nothing.
  for (int tap = 0; tap < 3; ++tap) Does("Li", CLIENT_CUSTOMMSG_CLONE_WORLD_CHALLENGE_INSPIRE);
  EXPECT_EQ(Value("Li", "GoldCoin"), 9) << "the second takes 10";
  With("Li", [](Player& p) { EXPECT_FLOAT_EQ(FightsIn(*p.scene.Get()).edge(p, p), 1.1F); });
  server.Say("as Li set GoldCoin 1000");
  // One of the five steps is already bought, so four of these nine taps are paid, for 110 coins
  // together. The other five are free of charge and without effect.
  for (int tap = 0; tap < 9; ++tap) Does("Li", CLIENT_CUSTOMMSG_CLONE_WORLD_CHALLENGE_INSPIRE);
  EXPECT_EQ(Value("Li", "GoldCoin"), 890) << "five are all";
  comes("Mei");
  server.Say("clock 13:29");
  // It is now 13:29:50, and the event ends at 13:30. Mei has enough gold for a first step, but
  // it's too late to sell her one.
  server.Say("clock 50");
  server.Say("as Mei set GoldCoin 50");
  Does("Mei", CLIENT_CUSTOMMSG_CLONE_WORLD_CHALLENGE_INSPIRE);
  EXPECT_EQ(Value("Mei", "GoldCoin"), 50) << "ten seconds are left";
}

TEST_F(ContestsTest, WhoLeavesTheCommonEnemyAtOnceIsNotTheFirst) {
  static constexpr int daily = 8001057;
  server.Say("clock 13:01");
  With("Li", [](Player& p) {  // on any day of the week
    if (p.Record("EventValidOpen").Find(0, daily) < 0) p.Record("EventValidOpen").Add({daily});
  });
  Goes("Li", AgainstOne);
  Arrives("Li", 20401);
  Does("Li", CLIENT_CUSTOMMSG_CLONE_QUIT);
  Arrives("Li", 1001);
  EXPECT_EQ(Letters("Li"), 0) << "it goes on";
  // Leaving uses up the day's entry at once, although the letter has to wait for the end.
  EXPECT_EQ(Ask("Li", [](Player& p) { return DailyEvents::Find(p, daily)->flag; }), DoneForToday);
  // Starting after 13:01, 31 minutes lead past the end at 13:30. They pass one by one, so that the
  // server gets to work in between.
  for (int minute = 0; minute < 31; ++minute) server.Say("clock 60");
  // Without a letter, the loop below would check nothing and still succeed.
  ASSERT_EQ(Letters("Li"), 1);
  With("Li", [](Player& p) {
    for (const ::Letters& letter : ::Letters::Of(p)) EXPECT_FALSE(letter.text.ends_with("#1")) << letter.text;
  });
}

// Players who miss the beginning get a prize, too. It takes the entry of the day.
TEST_F(ContestsTest, AQuizAndABanquetPayOnceADay) {
  // Lets the time pass in steps of five seconds, so that whatever is timed within the event gets
  // its turn. 160 seconds make 32 steps.
  const auto passes = [&](int seconds) {
    for (; seconds > 0; seconds -= 5) server.Say("clock 5");
  };
  Say("Li", "guild Herons");
  struct Case {
    int event;
    const char* hour;
    int firstHalf;  // seconds
  };
  for (auto [event, hour, firstHalf] : {Case{24001, "11:31", 160}, {24002, "20:01", 110}}) {
    server.Say(std::string("clock ") + hour);
    Goes("Li", event);
    Arrives("Li", event);
    // Leaving before the end must not cost the entry of the day. Li misses the first half, comes
    // back, and is taken home when it ends. Only then is the third attempt refused.
    Does("Li", CLIENT_CUSTOMMSG_CLONE_QUIT);
    Arrives("Li", 1001);
    passes(firstHalf);
    Goes("Li", event);
    Arrives("Li", event);
    passes(120);
    Arrives("Li", 1001);
    Goes("Li", event);
    EXPECT_EQ(SceneOf("Li"), 1001) << event;
  }
}

TEST_F(ContestsTest, OnlyTheFirstAnswerCountsAtABanquet) {
  constexpr int banquet = 24002;
  Say("Li", "guild Herons");
  server.Say("clock 20:01");
  Goes("Li", banquet);
  Arrives("Li", banquet);
  const auto question = [&] { return Ask("Li", [](Player& p) { return p.scene->Get(prop::QuestionID); }); };
  // The first question may take a while, and an id of 0 means that there is none yet. The wait
  // ends after 300 seconds at most.
  for (int wait = 0; wait < 60 && question() == 0; ++wait) server.Say("clock 5");
  // Sends an answer to the present question and returns what Li has learned at this banquet so
  // far. No time passes between the two calls below, so both belong to the same question.
  const auto answers = [&](int answer) {
    Does("Li", CLIENT_CUSTOMMSG_QUESTION_ANSWERED, {question(), answer});
    return Ask("Li", [](Player& p) { return QuizRanks::Find(*p.scene.Get(), p.guid)->exp; });
  };
  const int64_t learned = answers(1);
  EXPECT_GT(learned, 0);
  EXPECT_EQ(answers(2), learned);
}

TEST_F(ContestsTest, AMasterTeachesWhoHasBeatenHim) {
  auto knows = [&] {
    bool does = false;
    With("Li", [&](Player& p) { does = p.Record("faction_skill_rec").Find(1, 110121) >= 0; });
    return does;
  };
  // the wanderer stays behind
  With("Li", [](Player& p) {
    // Gives Li a team with a copy of himself as a mate. He must still meet the master alone.
    FoundTeam(p, 0);
    FindTeam(p)->mates.push_back(MateLike(p, 1));
  });
  Goes("Li", Duel);
  Arrives("Li", 20421);
  // The first duel is lost, and half a minute later he has learned nothing. The second one is won
  // and teaches him at once.
  With("Li", [](Player& p) { p.Die(nullptr); });
  server.Say("clock 31");
  EXPECT_FALSE(knows());
  Arrives("Li", 1001);
  Goes("Li", Duel);
  Arrives("Li", 20421);
  Fells("Li", 1);
  EXPECT_TRUE(knows());
  EXPECT_EQ(Ask("Li", [](Player& p) { return EventCounts::Find(p, Duel)->doneToday; }), 1) << "games ask for it";
}

TEST_F(ContestsTest, RingsAreForVictoriesAndWornOneAtATime) {
  constexpr int ring = 20431;
  const int before = Value("Li", "AtkAdd");
  With("Li", [](Player& p) {
    // Two victories are not enough for the ring. The third comes from another contest, which shows
    // that they are counted together.
    for (int i = 0; i < 2; ++i) EventEnded(p, Bells, true);
  });
  Does("Li", CLIENT_CUSTOMMSG_REQUEST_WEAR_SEASON_RING, {ring});
  EXPECT_EQ(Value("Li", "AtkAdd"), before);
  With("Li", [](Player& p) { EventEnded(p, Shores, true); });
  // The second tap must not add the ring's strength again. Taking it off once brings back exactly
  // the value from before.
  for (int tap = 0; tap < 2; ++tap) Does("Li", CLIENT_CUSTOMMSG_REQUEST_WEAR_SEASON_RING, {ring});
  EXPECT_GT(Value("Li", "AtkAdd"), before);
  Does("Li", CLIENT_CUSTOMMSG_REQUEST_PUTOFF_SEASON_RING, {ring});
  EXPECT_EQ(Value("Li", "AtkAdd"), before);

  With("Li", [](Player& p) {
    // Three victories are there already, so this makes 40 in all, enough for the next ring, too.
    for (int won = 3; won < 40; ++won) EventEnded(p, Shores, true);
  });
  // Putting on the second ring takes off the first, without a request for that.
  for (int each : {ring, ring + 1}) Does("Li", CLIENT_CUSTOMMSG_REQUEST_WEAR_SEASON_RING, {each});
  With("Li", [&](Player& p) {
    EXPECT_EQ(SeasonRings::Find(p, ring)->worn, 0);
    EXPECT_EQ(SeasonRings::Find(p, ring + 1)->worn, 1);
  });
}

TEST_F(ContestsTest, GuardiansAreCalledForGoldUntilItBegins) {
  Goes("Li", Hall);
  Arrives("Li", 20451);
  server.Say("as Li set BindGoldCoin 0");
  server.Say("as Li set GoldCoin 41");
  auto guardians = [&] {
    int count = 0;
    With("Li", [&](Player& p) { count = p.scene->Get(prop::BlusterGuardian); });
    return count;
  };
  EXPECT_EQ(guardians(), 2) << "who come anyway";
  Does("Li", CLIENT_CUSTOMMSG_BLUSTER_COUNTER, {0});
  EXPECT_EQ(guardians(), 3);
  Does("Li", CLIENT_CUSTOMMSG_BLUSTER_COUNTER, {2});
  EXPECT_EQ(guardians(), 3) << "golden ones take more than he has";
  // Two more guardians at 5 gold each: five are there now, and 41 - 5 - 10 = 26 coins are left.
  for (int twice = 0; twice < 2; ++twice) Does("Li", CLIENT_CUSTOMMSG_BLUSTER_COUNTER, {0});
  Does("Li", CLIENT_CUSTOMMSG_BLUSTER_COUNTER, {1});  // five are missing: that costs 25 gold, and not 30
  Does("Li", CLIENT_CUSTOMMSG_BLUSTER_COUNTER, {0});
  EXPECT_EQ(guardians(), 10);
  // The five missing ones cost 25 of the 26 coins. Ten guardians are the limit, so the last
  // request is refused.
  EXPECT_EQ(Value("Li", "GoldCoin"), 1) << "nobody pays for an eleventh";
}

TEST_F(ContestsTest, TheHallIsOverWithItsLastGuardianAndNothingIsLeftLying) {
  constexpr int guardian = 6242;
  Goes("Li", Hall);
  Arrives("Li", Hall);
  server.Say("clock 120");
  With("Li", [](Player& p) {
    Scene& hall = *p.scene.Get();
    // Lets all guardians fall at once, with Li as the one who defeats them.
    for (auto& each : hall.Objects())
      if (each->configId == guardian) each->Die(&p);
    EXPECT_TRUE(IsOver(hall));
    // What the guardians drop is collected for the players when the hall ends, so the list of
    // things on the ground must be empty.
    EXPECT_GT(PickedUpInHall::Of(hall).Count(), 0);
    EXPECT_EQ(hall.Record("npc_drop_rec").Count(), 0);
  });
}

TEST_F(ContestsTest, TheLordWhomOneWantsEachTimeComesHoweverSoonGuardiansFall) {
  constexpr int callsLord = 32, guardian = 6242, notCalled = 0, isHere = 1;
  server.Say("as Li set BindGoldCoin 0");
  server.Say("as Li set GoldCoin 40");
  auto begins = [&] {
    Goes("Li", Hall);
    Arrives("Li", Hall);
    // Guardians can be called only before the fight. After two minutes it has begun, and they are
    // in the scene.
    server.Say("clock 120");
  };
  auto lord = [&] {
    int state = 0;
    With("Li", [&](Player& p) { state = p.scene->Get(prop::HasBossOccurred); });
    return state;
  };
  begins();
  Does("Li", CLIENT_CUSTOMMSG_EVENT_RAISE, {Hall, callsLord});
  // Switches on that the lord is called on later visits, too. The second visit sends no such
  // request.
  Does("Li", CLIENT_CUSTOMMSG_BLUSTER_AUTO_BOSS, {1});
  server.Say("as Li back");
  Arrives("Li", 1001);

  begins();
  // The lord doesn't come with the beginning but with the fall of the guardians, even if they all
  // fall in the same moment.
  EXPECT_EQ(lord(), notCalled);
  With("Li", [](Player& p) {
    for (auto& each : p.scene->Objects())
      if (each->configId == guardian) each->Die(&p);
  });
  EXPECT_EQ(lord(), isHere);
  // The 40 coins have paid for the lord once on each visit.
  EXPECT_EQ(Value("Li", "GoldCoin"), 0);
}

TEST_F(ContestsTest, WhoGoesIntoTheHallLearnsNoLessThanWhoSendsSomebody) {
  constexpr int lord = 6243, callsLord = 32;
  int64_t alone = 0, withLord = 0;
  With("Li", [&](Player& p) {
    // The experience for sending somebody is the lower limit for going oneself, once without the
    // lord and once with him.
    alone = RuleUtils::SweptExperience(*FindRule(Hall), 0, p.Get(prop::Level));
    withLord = RuleUtils::SweptExperience(*FindRule(Hall), 1, p.Get(prop::Level));
  });
  // The loop below recognises the visit with the lord by its value, so the two must differ.
  ASSERT_GT(withLord, alone);
  server.Say("as Li set GoldCoin 30");
  for (const int64_t least : {alone, withLord}) {
    Goes("Li", Hall);
    Arrives("Li", Hall);
    server.Say("clock 120");
    if (least == withLord) {
      Does("Li", CLIENT_CUSTOMMSG_EVENT_RAISE, {Hall, callsLord});
      With("Li", [](Player& p) {
        for (auto& each : p.scene->Objects())
          if (each->configId == lord) each->Die(&p);
      });
    }
    // Sets the experience to 0 just before the victory, so that the value read afterwards is what
    // the victory alone has brought.
    server.Say("as Li set PlayerExp 0");
    server.Say("as Li event won");
    EXPECT_GE(Value("Li", "PlayerExp"), least);
    server.Say("as Li back");
    Arrives("Li", 1001);
  }
  constexpr int golden = 1;  // also costs gold for the lord without a fight
  // A day later the entries used above no longer stand in the way.
  server.Say("clock 86400");
  for (const char* words : {"give 20291991 1", "set BindGoldCoin 0", "set GoldCoin 20"})
    server.Say(std::string("as Li ") + words);
  Does("Li", CLIENT_CUSTOMMSG_REQUEST_SWEEP, {Hall, golden});
  EXPECT_EQ(Value("Li", "GoldCoin"), 0);
}

TEST_F(ContestsTest, EachRoundBringsOthersToHelpTheBeast) {
  Goes("Li", TeamBeast);
  Arrives("Li", 20441);
  auto others = [&] {
    int count = 0;
    With("Li", [&](Player& p) {
      count = int(std::ranges::count(p.scene->Objects(), 6022, [](auto& who) { return who->configId; }));
    });
    return count;
  };
  // The beast begins without helpers. They come with a round, and half a minute is enough for the
  // first one.
  EXPECT_EQ(others(), 0);
  server.Say("clock 31");
  EXPECT_EQ(others(), 2);
  With("Li", [](Player& p) { EXPECT_EQ(p.scene->Get(prop::Temp0), 2); });
}

TEST_F(ContestsTest, HeroesThankWhoHelpsAndABoughtEntryCounts) {
  constexpr int Heroes = 19061;
  for (int time = 0; time < 4; ++time) {
    // Adds one bought entry for the last visit.
    if (time == 3) With("Li", [](Player& p) { p.Record("event_add_count_rec").Add({4, 1}); });
    const int before = Value("Li", "ReputationCoin");
    Goes("Li", Heroes);
    Arrives("Li", 19013);
    With("Li", [](Player& p) {
      p.scene->Set(prop::LCScoreLevel, 1);
      EndEvent(*p.scene.Get(), true);
    });
    // The first two visits use the entries of the day. The third is only help and brings 10 coins
    // of thanks. The fourth uses the bought entry and so isn't thanked again.
    EXPECT_EQ(Value("Li", "ReputationCoin") - before, time == 2 ? 10 : 0) << time;
    server.Say("clock 31");
    Arrives("Li", 1001);
  }
}

TEST_F(ContestsTest, WhoHasNoEntriesLeftHelpsForAThankYou) {
  // the player has bought back one entry
  With("Li", [](Player& p) { MissedActivities::Of(p).Put({.activity = 8001004, .added = 1}); });
  for (int time = 0; time < 5; ++time) {
    const int before = Value("Li", "ReputationCoin");
    Goes("Li", TeamBeast);
    Arrives("Li", 20441);
    With("Li", [](Player& p) { EndEvent(*p.scene.Get(), true); });
    // Four visits count as his own, three of the day and the one that was bought back. Only the
    // fifth is help and brings 20 coins.
    EXPECT_EQ(Value("Li", "ReputationCoin") - before, time < 4 ? 0 : 20) << time;
    server.Say("clock 31");
    Arrives("Li", 1001);
  }
  EXPECT_EQ(Value("Li", "TestBossCount"), -1);
  constexpr int ticket = 20291991;
  server.Say("as Li give 20291991 1");
  Does("Li", CLIENT_CUSTOMMSG_REQUEST_SWEEP, {TeamBeast, 0});
  // Sending somebody needs an entry that is left. The request is refused before the ticket is
  // used.
  With("Li", [](Player& p) { EXPECT_EQ(p.HomeOf(ticket).Count(ticket), 1) << "nobody else can go there for him"; });
}

TEST_F(ContestsTest, WhoHasBeenAwayForLongIsNoLongerTakenToADuelOfTheLadder) {
  constexpr int ladder = 21010;
  Does("Li", CLIENT_CUSTOMMSG_MOBA_MATCH, {false, ladder});
  Lose("Li");
  // Li is still listed for the ladder when his connection breaks. An hour later his old request
  // must no longer be paired with Mei's.
  server.Say("clock 3600");
  Connect("Li");
  Does("Mei", CLIENT_CUSTOMMSG_MOBA_MATCH, {false, ladder});
  // Both confirm, although no duel may have been arranged. That alone must not start one.
  for (const char* name : {"Li", "Mei"}) Does(name, CLIENT_CUSTOMMSG_1V1_CONFIRM);
  server.Say("clock 5");
  // Looks through all scenes of the server, since a duel could also have begun without either of
  // the two being in it yet.
  server.With([](World& world) {
    EXPECT_TRUE(std::ranges::none_of(world.Scenes(), [](auto& scene) { return scene->row.id == 21002; }));
  });
}

}  // namespace
}  // namespace sandbox
