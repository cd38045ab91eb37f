// Four players on one server: joining teams, leading them, and entering events.
#include "records/events.h"
#include "records/friends.h"
#include "records/team.h"
#include "sandbox/answers/events/course.h"
#include "tests/sandbox/players.h"

namespace {
using namespace sandbox;

struct TeamsTest : PlayersTest {
  static constexpr int Mossback = 2102;
  static constexpr int Trial = 19061, TrialScene = 19013;  // can be entered twice a day

  TeamsTest() {
    for (const char* name : {"Bo", "Li", "Mei", "Wen"}) {
      Connect(name);
      Say(name, "set Level 20");
    }
  }
  // Returns the members in their order, with the leader first: "Li Mei".
  std::string Team(const std::string& name) {
    std::string members;
    With(name, [&](Player& p) {
      for (const TeamMembers& member : TeamMembers::Of(p)) members += (members.empty() ? "" : " ") + member.name;
    });
    return members;
  }
  void Gather(std::initializer_list<const char*> others) {  // makes a team with Li as the leader
    Does("Li", CLIENT_CUSTOMMSG_TEAM_CREATE, {Mossback});
    for (const char* name : others) {
      Does(name, CLIENT_CUSTOMMSG_TEAM_REQUEST, {Value("Li", "TeamID")});
      Does("Li", CLIENT_CUSTOMMSG_TEAM_INVITE, {std::string(name)});
    }
  }
  void SetOut(int event) {  // Li and Mei enter an event
    Does("Li", CLIENT_CUSTOMMSG_EVENT_ACCEPT, {event, 1});
    Does("Mei", CLIENT_CUSTOMMSG_CLONE_TEAM_CONFIRM, {event, 1});
    Does("Li", CLIENT_CUSTOMMSG_CLONE_PLAYER_TEAM_CONFIRM, {event, 1});
  }
};

TEST_F(TeamsTest, NobodyIsInTwoTeamsAndNoneHasFour) {
  Gather({"Mei", "Wen"});
  EXPECT_EQ(Team("Wen"), "Li Mei Wen");
  Does("Bo", CLIENT_CUSTOMMSG_TEAM_REQUEST, {Value("Li", "TeamID")});
  EXPECT_EQ(Rows("Li", "team_request_rec"), 0) << "there is no room for him";
  Does("Bo", CLIENT_CUSTOMMSG_TEAM_CREATE, {0});
  Does("Bo", CLIENT_CUSTOMMSG_TEAM_INVITE, {std::string("Mei")});
  EXPECT_EQ(Rows("Mei", "team_invite_rec"), 0) << "she has a team";

  // An invitation that comes too late has no effect, and is removed.
  Does("Wen", CLIENT_CUSTOMMSG_TEAM_LEAVE);
  Does("Li", CLIENT_CUSTOMMSG_TEAM_INVITE, {std::string("Wen")});
  Does("Bo", CLIENT_CUSTOMMSG_TEAM_LEAVE);
  Does("Bo", CLIENT_CUSTOMMSG_TEAM_REQUEST, {Value("Li", "TeamID")});
  EXPECT_EQ(Team("Bo"), "") << "he waits for an answer";
  Does("Li", CLIENT_CUSTOMMSG_TEAM_SET_IMMEDIATELY, {1});
  EXPECT_EQ(Team("Bo"), "") << "whoever asks may join, and he has asked, but Wen was first";
  server.Say("clock 61");
  EXPECT_EQ(Team("Bo"), "Li Mei Bo") << "Wen doesn't answer";
  Does("Wen", CLIENT_CUSTOMMSG_TEAM_INVITE_ACCEPT, {Value("Li", "TeamID")});
  EXPECT_EQ(Team("Wen"), "");
  EXPECT_EQ(Rows("Wen", "team_invite_rec"), 0);

  Does("Mei", CLIENT_CUSTOMMSG_TEAM_KICKOUT, {int64_t(FirstGuid + 1)});
  EXPECT_EQ(Team("Bo"), "Li Mei Bo") << "only the leader sends somebody off";
}

TEST_F(TeamsTest, ATeamOutlivesItsLeader) {
  Gather({"Mei", "Wen"});
  Does("Li", CLIENT_CUSTOMMSG_TEAM_LEAVE);
  EXPECT_EQ(Team("Wen"), "Mei Wen");
  EXPECT_EQ(Team("Li") + std::to_string(Value("Li", "TeamID")), "0");

  Lose("Mei");
  for (int distance = 0; distance != 3;) With("Wen", [&](Player& p) { distance = TeamMembers::Of(p)[0].distance; });
  server.Say("clock 30");
  EXPECT_EQ(Team("Wen"), "Mei Wen") << "she may come back";
  server.Say("clock 40");
  EXPECT_EQ(Team("Wen"), "Wen Mei");
  Connect("Mei");
  EXPECT_EQ(Team("Mei"), "Wen Mei");
  server.Say("clock 700");
  EXPECT_EQ(Team("Wen"), "Wen Mei") << "she is there again";
  Does("Wen", CLIENT_CUSTOMMSG_TEAM_LEAVE);
  Does("Mei", CLIENT_CUSTOMMSG_TEAM_LEAVE);
  Does("Bo", CLIENT_CUSTOMMSG_TEAM_REQUEST, {1});
  EXPECT_EQ(Team("Bo"), "") << "there is no such team any more";
}

TEST_F(TeamsTest, ALeaderWhoIsNoMoreLeadsNobody) {
  Gather({"Mei"});
  Lose("Li");
  server.With([](World& world) { ASSERT_EQ(world.accounts.Delete("Li", "Li"), NoError); });
  server.Say("clock 70");
  With("Mei", [](Player& p) { EXPECT_EQ(p.Get(prop::LeaderID), p.guid); });
  server.Say("clock 600");
  EXPECT_EQ(Team("Mei"), "Mei");
}

TEST_F(TeamsTest, AllOfThemSetOutOrNobody) {
  Gather({"Mei", "Wen"});
  Does("Mei", CLIENT_CUSTOMMSG_EVENT_ACCEPT, {Mossback, 1});
  EXPECT_EQ(Rows("Mei", "event_team_check_rec"), 0) << "the leader decides when";
  Does("Li", CLIENT_CUSTOMMSG_EVENT_ACCEPT, {Mossback, 1});
  Does("Mei", CLIENT_CUSTOMMSG_CLONE_TEAM_CONFIRM, {Mossback, 1});
  Does("Li", CLIENT_CUSTOMMSG_CLONE_PLAYER_TEAM_CONFIRM, {Mossback, 1});
  EXPECT_EQ(SceneOf("Li"), 1001) << "Wen has not said yes";
  Does("Wen", CLIENT_CUSTOMMSG_CLONE_TEAM_CONFIRM, {Mossback, 0});
  Does("Wen", CLIENT_CUSTOMMSG_CLONE_TEAM_CONFIRM, {Mossback, 1});
  Does("Li", CLIENT_CUSTOMMSG_CLONE_PLAYER_TEAM_CONFIRM, {Mossback, 1});
  EXPECT_EQ(SceneOf("Li"), 1001) << "the first answer counts";

  Does("Li", CLIENT_CUSTOMMSG_EVENT_ACCEPT, {Mossback, 1});
  for (const char* name : {"Mei", "Wen"}) Does(name, CLIENT_CUSTOMMSG_CLONE_TEAM_CONFIRM, {Mossback, 1});
  for (const char* name : {"Wen", "Li", "Mei"}) Does(name, CLIENT_CUSTOMMSG_CLONE_PLAYER_TEAM_CONFIRM, {Mossback, 1});
  int together = 0;
  With("Li", [&](Player& p) { together = int(p.scene->Players().size()); });
  EXPECT_EQ(SceneOf("Li"), 2102);
  EXPECT_EQ(together, 3) << "in one place, not in one each";

  int64_t mei = 0;
  With("Mei", [&](Player& p) { mei = p.guid; });
  Does("Li", CLIENT_CUSTOMMSG_TEAM_KICKOUT, {mei});
  EXPECT_EQ(SceneOf("Mei"), 2102) << "she has paid for it, too";
  Does("Wen", CLIENT_CUSTOMMSG_TEAM_LEAVE);
  EXPECT_EQ(SceneOf("Wen"), 1001);
  Say("Mei", "kill me");
  Vec3 place(0);
  Does("Mei", CLIENT_CUSTOMMSG_CLONE_QUIT);
  With("Mei", [&](Player& p) {
    EXPECT_EQ(p.Get(prop::Dead), 0);
    p.at.x += 3;
    place = p.at;
  });
  Does("Mei", CLIENT_CUSTOMMSG_CLONE_QUIT);
  With("Mei", [&](Player& p) { EXPECT_TRUE(p.at == place) << "a second tap leads nowhere"; });
  Say("Li", "kill npc:6101");
  server.Say("clock 31");
  EXPECT_EQ(SceneOf("Li"), 1001);
  EXPECT_EQ(Team("Mei"), "Li Mei");
}

// The event waits for an hour, because it has cost an entry. Only then does the team forget Li.
TEST_F(TeamsTest, AnEventWaitsForItsTeam) {
  Say("Li", Format("team {0}", {Trial}));
  Does("Li", CLIENT_CUSTOMMSG_EVENT_ACCEPT, {Trial, 1});
  Does("Li", CLIENT_CUSTOMMSG_CLONE_PLAYER_TEAM_CONFIRM, {Trial, 1});
  Arrives("Li", TrialScene);
  for (auto [seconds, scene, members] : {std::tuple(1500, TrialScene, 3), {4300, 1001, 0}}) {
    Lose("Li");
    for (int passed = 0; passed < seconds; passed += 100) server.Say("clock 100");
    Connect("Li");
    EXPECT_EQ(SceneOf("Li"), scene) << seconds;
    EXPECT_EQ(Rows("Li", "team_rec"), members) << seconds;
  }
}

// Li leaves by a tap on the map, and then by leaving the team. Nobody but wanderers is there.
TEST_F(TeamsTest, ItsEventIsPaidOnceAlsoWithWanderers) {
  constexpr int Ford = 1001;
  Say("Li", Format("team {0}", {Trial}));
  Does("Li", CLIENT_CUSTOMMSG_EVENT_ACCEPT, {Trial, 1});
  Does("Li", CLIENT_CUSTOMMSG_CLONE_PLAYER_TEAM_CONFIRM, {Trial, 1});
  for (auto leaves : {CLIENT_CUSTOMMSG_SWITCH_SCENE, CLIENT_CUSTOMMSG_TEAM_LEAVE}) {
    Arrives("Li", TrialScene);
    Does("Li", leaves, {Ford});
    Arrives("Li", Ford);
    Does("Li", CLIENT_CUSTOMMSG_EVENT_ACCEPT, {Trial, 1});
    EXPECT_EQ(SceneOf("Li"), TrialScene) << int(leaves);
    With("Li", [](Player& p) {
      EXPECT_EQ(EventCounts::Find(p, Trial)->doneToday, 1);
      EXPECT_EQ(p.scene->Players().size(), 3u);
    });
  }
}

// The server has ended during the trial, and so has the team. The player has another one now.
TEST_F(TeamsTest, WanderersComeAlongWhenATrialBeginsAgain) {
  With("Li", [](Player& p) { p.State<PaidTrials>().events[Trial] = 1; });
  Say("Li", Format("team {0}", {Trial}));
  Does("Li", CLIENT_CUSTOMMSG_EVENT_ACCEPT, {Trial, 1});
  EXPECT_EQ(SceneOf("Li"), TrialScene);
  With("Li", [](Player& p) {
    EXPECT_EQ(EventCounts::Find(p, Trial)->doneToday, 0);
    EXPECT_EQ(p.scene->Players().size(), 3u);
  });
}

TEST_F(TeamsTest, AWanderersBlowsAreTheTeams) {
  Gather({"Mei"});
  Does("Li", CLIENT_CUSTOMMSG_TEAM_RECRUIT_START, {Mossback});
  server.Say("clock 31");
  for (const char* name : {"Li", "Mei"}) Say(name, "empty 6");
  SetOut(Mossback);
  for (const char* name : {"Li", "Mei"}) Arrives(name, Mossback);
  With("Li", [](Player& p) {
    const auto players = p.scene->Players();
    const auto wanderer = std::ranges::find_if(players, &Player::IsLed);
    ASSERT_NE(wanderer, players.end());
    for (auto& beast : p.scene->Objects())
      if (beast->configId == 6101) return beast->Die(wanderer->get());
    ADD_FAILURE() << "it isn't there";
  });
  server.Say("clock 31");
  for (const char* name : {"Li", "Mei"}) With(name, [](Player& p) { EXPECT_FALSE(p.Bag().Items().empty()) << p.name; });
}

TEST_F(TeamsTest, FriendsLearnAsMuchInItsEventAsWithWanderers) {
  Gather({"Mei", "Wen"});
  Say("Bo", "team " + std::to_string(Mossback));
  for (const char* name : {"Li", "Bo"}) Does(name, CLIENT_CUSTOMMSG_EVENT_ACCEPT, {Mossback, 1});
  for (const char* name : {"Mei", "Wen"}) Does(name, CLIENT_CUSTOMMSG_CLONE_TEAM_CONFIRM, {Mossback, 1});
  for (const char* name : {"Li", "Bo"}) Does(name, CLIENT_CUSTOMMSG_CLONE_PLAYER_TEAM_CONFIRM, {Mossback, 1});
  for (const char* name : {"Bo", "Li", "Mei", "Wen"}) {
    Arrives(name, Mossback);
    Say(name, "set Level 100");
    Say(name, "set PlayerExp 0");
  }
  for (const char* name : {"Li", "Bo"}) Say(name, "kill npc:6101");
  EXPECT_GT(Value("Bo", "PlayerExp"), 0);
  for (const char* name : {"Li", "Mei", "Wen"}) EXPECT_EQ(Value(name, "PlayerExp"), Value("Bo", "PlayerExp")) << name;
}

TEST_F(TeamsTest, WhoeverFellInItsEventFindsWhatIsHis) {
  constexpr int Stair = 2104;
  Gather({"Mei"});
  SetOut(Stair);
  for (const char* name : {"Li", "Mei"}) {
    Arrives(name, Stair);
    Say(name, "empty 6");
  }
  Does("Li", CLIENT_CUSTOMMSG_TEAM_KICKOUT, {Ask("Mei", [](Player& p) { return p.guid; })});
  Say("Li", "kill npc:6104");  // at the top, while Mei is at the entrance after dying
  server.Say("clock 31");
  for (const char* name : {"Li", "Mei"}) With(name, [](Player& p) { EXPECT_FALSE(p.Bag().Items().empty()) << p.name; });
}

// Clients give up items that lie far away, if the player doesn't pick up automatically.
TEST_F(TeamsTest, WhatLiesFarAwayInItsEventStaysHis) {
  constexpr int Stair = 2104;
  Gather({"Mei"});
  SetOut(Stair);
  for (const char* name : {"Li", "Mei"}) Arrives(name, Stair);
  Say("Mei", "set OffLineAutoPickUP 0");
  Say("Mei", "empty 6");
  Say("Li", "kill npc:6104");
  for (int drop = 1; drop < 20; ++drop) Does("Mei", CLIENT_CUSTOMMSG_GIVEUP_PICKUP_DROP_ITEM, {int64_t(drop)});
  server.Say("clock 31");
  With("Mei", [](Player& p) { EXPECT_FALSE(p.Bag().Items().empty()); });
}

TEST_F(TeamsTest, NobodyIsTakenAlongUnasked) {
  Gather({"Mei"});
  Does("Li", CLIENT_CUSTOMMSG_EVENT_ACCEPT, {Mossback, 1});
  Does("Mei", CLIENT_CUSTOMMSG_CLONE_TEAM_CONFIRM, {Mossback, 1});
  Does("Li", CLIENT_CUSTOMMSG_TEAM_INVITE, {std::string("Wen")});
  Does("Wen", CLIENT_CUSTOMMSG_TEAM_INVITE_ACCEPT, {Value("Li", "TeamID")});
  ASSERT_EQ(Team("Wen"), "Li Mei Wen");
  Does("Li", CLIENT_CUSTOMMSG_CLONE_PLAYER_TEAM_CONFIRM, {Mossback, 1});
  EXPECT_EQ(SceneOf("Wen"), 1001) << "he has only just joined";
}

TEST_F(TeamsTest, WhoHasATeamMayStillGoAlone) {
  constexpr int Temple = 19031, TempleScene = 19023;
  Gather({"Mei"});
  for (const char* name : {"Mei", "Li"}) Does(name, CLIENT_CUSTOMMSG_EVENT_ACCEPT, {Temple});
  EXPECT_EQ(SceneOf("Mei"), TempleScene);
  EXPECT_EQ(SceneOf("Li"), TempleScene);
  With("Li", [](Player& p) { EXPECT_EQ(p.scene->Players().size(), 1u); });
}

TEST_F(TeamsTest, FlawlessHeroesGoOnTogether) {
  constexpr int First = 19061;
  Gather({"Mei"});
  SetOut(First);
  Say("Li", "kill npc:6101");
  server.Say("clock 6");
  With("Li", [](Player& p) {
    EXPECT_EQ(p.scene->Get(prop::EventID), First + 1);
    EXPECT_EQ(p.scene->Players().size(), 2u);
  });
  Does("Bo", CLIENT_CUSTOMMSG_EVENT_ACCEPT, {First + 1});
  EXPECT_EQ(SceneOf("Bo"), 1001) << "only the first stage has a door";
}

TEST_F(TeamsTest, TheySetOutThoughNobodyIsLeftToHearThatAllCome) {
  Gather({"Mei"});
  Does("Li", CLIENT_CUSTOMMSG_EVENT_ACCEPT, {Mossback, 1});
  Does("Mei", CLIENT_CUSTOMMSG_CLONE_TEAM_CONFIRM, {Mossback, 1});
  server.Say("clock 2");
  EXPECT_EQ(SceneOf("Li"), Mossback);
  EXPECT_EQ(SceneOf("Mei"), Mossback);
}

TEST_F(TeamsTest, EveryVoteHasItsTime) {
  Gather({"Mei"});
  for (int comes : {0, 1}) {
    Does("Li", CLIENT_CUSTOMMSG_EVENT_ACCEPT, {Mossback, 1});
    server.Say("clock 25");
    Does("Mei", CLIENT_CUSTOMMSG_CLONE_TEAM_CONFIRM, {Mossback, comes});
  }
  Does("Li", CLIENT_CUSTOMMSG_CLONE_PLAYER_TEAM_CONFIRM, {Mossback, 1});
  EXPECT_EQ(SceneOf("Li"), Mossback);
}

TEST_F(TeamsTest, PeopleComeBeforeWanderers) {
  Does("Li", CLIENT_CUSTOMMSG_TEAM_CREATE, {Mossback});
  Does("Wen", CLIENT_CUSTOMMSG_TEAM_REQUEST, {Value("Li", "TeamID")});
  Does("Li", CLIENT_CUSTOMMSG_TEAM_INVITE, {std::string("Mei")});
  Does("Li", CLIENT_CUSTOMMSG_TEAM_RECRUIT_START, {Mossback});
  EXPECT_EQ(Team("Li"), "Li Wen") << "he looks for people, and she has asked";
  Does("Bo", CLIENT_CUSTOMMSG_TEAM_MATCH_START, {Mossback});
  EXPECT_EQ(Team("Bo"), "") << "the last place is Mei's";
  server.Say("clock 31");
  EXPECT_EQ(Rows("Li", "team_rec"), 2) << "also before wanderers";
  server.Say("clock 31");
  EXPECT_EQ(Rows("Li", "team_rec"), 3) << "she has had her time";
  Does("Mei", CLIENT_CUSTOMMSG_TEAM_INVITE_ACCEPT, {Value("Li", "TeamID")});
  EXPECT_EQ(Team("Li"), "Li Wen Mei") << "the wanderer makes room for her";
}

TEST_F(TeamsTest, ATeamForNothingSearchesForWhatItsLeaderChooses) {
  Does("Li", CLIENT_CUSTOMMSG_TEAM_CREATE, {0});
  Does("Li", CLIENT_CUSTOMMSG_TEAM_RECRUIT_START, {Mossback});
  EXPECT_EQ(Value("Li", "TeamTarget"), Mossback);
  Does("Bo", CLIENT_CUSTOMMSG_TEAM_MATCH_START, {Mossback});
  EXPECT_EQ(Team("Li"), "Li Bo");
}

TEST_F(TeamsTest, TwoFoundersWhoSearchForTheSameMeet) {
  for (const char* who : {"Li", "Bo"}) Does(who, CLIENT_CUSTOMMSG_TEAM_CREATE, {Mossback});
  for (const char* who : {"Li", "Bo"}) Does(who, CLIENT_CUSTOMMSG_TEAM_RECRUIT_START, {Mossback});
  EXPECT_EQ(Team("Bo"), "Li Bo");
  server.Say("clock 31");
  EXPECT_EQ(Rows("Bo", "team_rec"), 3);
}

TEST_F(TeamsTest, WhoeverSearchesAloneGoesToThoseWhoAreTwoAlready) {
  Does("Li", CLIENT_CUSTOMMSG_TEAM_CREATE, {Mossback});
  Does("Li", CLIENT_CUSTOMMSG_TEAM_RECRUIT_START, {Mossback});
  server.Say("clock 20");
  Does("Mei", CLIENT_CUSTOMMSG_TEAM_CREATE, {0});
  Does("Mei", CLIENT_CUSTOMMSG_TEAM_SET_IMMEDIATELY, {1});
  Does("Wen", CLIENT_CUSTOMMSG_TEAM_REQUEST, {Value("Mei", "TeamID")});
  Does("Mei", CLIENT_CUSTOMMSG_TEAM_RECRUIT_START, {Mossback});
  EXPECT_EQ(Team("Li"), "Mei Wen Li");
}

TEST_F(TeamsTest, WhoHasAskedIsNotLeftBehindByASearch) {
  Does("Mei", CLIENT_CUSTOMMSG_TEAM_CREATE, {Mossback});
  Does("Mei", CLIENT_CUSTOMMSG_TEAM_RECRUIT_START, {Mossback});
  Does("Li", CLIENT_CUSTOMMSG_TEAM_CREATE, {Mossback});
  Does("Bo", CLIENT_CUSTOMMSG_TEAM_REQUEST, {Value("Li", "TeamID")});
  Does("Li", CLIENT_CUSTOMMSG_TEAM_RECRUIT_START, {Mossback});
  EXPECT_EQ(Team("Bo"), "Li Bo Mei");
}

TEST_F(TeamsTest, WhoFindsSomebodyNeedNotWaitAnew) {
  Does("Li", CLIENT_CUSTOMMSG_TEAM_MATCH_START, {Mossback});
  server.Say("clock 25");
  Does("Mei", CLIENT_CUSTOMMSG_TEAM_MATCH_START, {Mossback});
  EXPECT_EQ(Team("Li"), "Li Mei");
  server.Say("clock 6");
  EXPECT_EQ(Rows("Li", "team_rec"), 3);
}

TEST_F(TeamsTest, ATeamOfOneKeepsHimFromNobody) {
  const auto seenByMei = [&] { return Ask("Mei", [](Player& p) { return Friends::Of(p)[0].team; }); };
  With("Li", [](Player& p) { Friends::Of(p).Add({.name = "Mei", .role = p.world.accounts.Role("Mei")->guid}); });
  With("Mei", [](Player& p) { Friends::Of(p).Add({.name = "Li", .role = p.world.accounts.Role("Li")->guid}); });
  Does("Mei", CLIENT_CUSTOMMSG_TEAM_CREATE, {0});
  for (const char* own : {"team", "team 2102"}) {  // the second team has wanderers
    Say("Li", own);
    EXPECT_EQ(seenByMei(), 0) << own;
    Does("Mei", CLIENT_CUSTOMMSG_TEAM_INVITE, {std::string("Li")});
    Does("Li", CLIENT_CUSTOMMSG_TEAM_INVITE_ACCEPT, {Value("Mei", "TeamID")});
    EXPECT_EQ(Team("Li"), "Mei Li") << own;
    EXPECT_GT(seenByMei(), 0);
    Does("Li", CLIENT_CUSTOMMSG_TEAM_LEAVE);
  }
  // Li has entered an event with wanderers, so an invitation must not take Li out of it.
  Say("Li", "team 2102");
  Does("Mei", CLIENT_CUSTOMMSG_TEAM_INVITE, {std::string("Li")});
  Does("Li", CLIENT_CUSTOMMSG_EVENT_ACCEPT, {Mossback, 1});
  Does("Li", CLIENT_CUSTOMMSG_CLONE_PLAYER_TEAM_CONFIRM, {Mossback, 1});
  Does("Li", CLIENT_CUSTOMMSG_TEAM_INVITE_ACCEPT, {Value("Mei", "TeamID")});
  EXPECT_EQ(SceneOf("Li"), Mossback);
  EXPECT_EQ(Rows("Li", "team_invite_rec"), 1) << "it waits for him";
}

TEST_F(TeamsTest, WhoHasSetOutLooksForNobody) {
  Gather({"Mei"});
  Does("Li", CLIENT_CUSTOMMSG_TEAM_RECRUIT_START, {Mossback});
  SetOut(Mossback);
  EXPECT_EQ(Value("Li", "TeamAutoMatch"), 0);
  Does("Bo", CLIENT_CUSTOMMSG_TEAM_CREATE, {Mossback});
  Does("Bo", CLIENT_CUSTOMMSG_TEAM_RECRUIT_START, {Mossback});
  EXPECT_EQ(Team("Bo"), "Bo");
  server.Say("clock 31");
  EXPECT_EQ(Rows("Li", "team_rec"), 2);
}

TEST_F(TeamsTest, WanderersMakeRoomForWhomTheLeaderTakesIn) {
  Say("Li", "team 2102");
  for (const char* who : {"Bo", "Mei"}) {
    Does(who, CLIENT_CUSTOMMSG_TEAM_REQUEST, {Value("Li", "TeamID")});
    EXPECT_EQ(Team(who), "") << "Li decides";
    Does("Li", CLIENT_CUSTOMMSG_TEAM_INVITE, {std::string(who)});
  }
  EXPECT_EQ(Team("Li"), "Li Bo Mei");
}

TEST_F(TeamsTest, AnInvitationWaitsForWhoHasSetOut) {
  Say("Li", "team 2102");
  Does("Li", CLIENT_CUSTOMMSG_TEAM_INVITE, {std::string("Mei")});
  Does("Li", CLIENT_CUSTOMMSG_EVENT_ACCEPT, {Mossback, 1});
  Does("Li", CLIENT_CUSTOMMSG_CLONE_PLAYER_TEAM_CONFIRM, {Mossback, 1});
  Arrives("Li", Mossback);
  const int team = int(Value("Li", "TeamID"));
  Does("Mei", CLIENT_CUSTOMMSG_TEAM_INVITE_ACCEPT, {team});
  EXPECT_EQ(Team("Mei"), "") << "the wanderers fight beside him";
  Does("Li", CLIENT_CUSTOMMSG_CLONE_QUIT);
  Does("Mei", CLIENT_CUSTOMMSG_TEAM_INVITE_ACCEPT, {team});
  EXPECT_TRUE(Team("Mei").starts_with("Li ")) << Team("Mei");
}

TEST_F(TeamsTest, WanderersLearnAsFastAsTheirLeader) {
  Say("Li", "set Level 5");
  Say("Li", "team 2102");
  Say("Li", "set Level 60");
  Say("Li", "set AtkAdd 1000");
  Does("Li", CLIENT_CUSTOMMSG_EVENT_ACCEPT, {Mossback, 1});
  Does("Li", CLIENT_CUSTOMMSG_CLONE_PLAYER_TEAM_CONFIRM, {Mossback, 1});
  With("Li", [](Player& p) {
    EXPECT_EQ(TeamMembers::Of(p)[1].level, 60);
    for (auto& mate : p.scene->Players())
      if (mate->IsLed()) { EXPECT_TRUE(mate->Get(prop::Level) == 60 && mate->Real(prop::AtkAdd) > 500) << mate->name; }
    EXPECT_EQ(p.scene->Players().size(), 3u);
  });
}

TEST_F(TeamsTest, ASearchGoesOnUntilTheyHaveSetOut) {
  Gather({"Mei"});
  Does("Li", CLIENT_CUSTOMMSG_TEAM_RECRUIT_START, {Mossback});
  Does("Li", CLIENT_CUSTOMMSG_EVENT_ACCEPT, {Mossback, 1});
  Does("Bo", CLIENT_CUSTOMMSG_TEAM_MATCH_START, {Mossback});
  EXPECT_EQ(Team("Bo"), "") << "they are just being asked";
  Does("Mei", CLIENT_CUSTOMMSG_CLONE_TEAM_CONFIRM, {Mossback, 0});
  server.Say("clock 1");
  EXPECT_EQ(Team("Bo"), "Li Mei Bo");
}

TEST_F(TeamsTest, NobodyIsInvitedToWhatIsTooHighForHim) {
  Say("Mei", "set Level 1");
  Does("Li", CLIENT_CUSTOMMSG_TEAM_CREATE, {0});
  Does("Li", CLIENT_CUSTOMMSG_TEAM_INVITE, {std::string("Mei")});
  EXPECT_EQ(Rows("Mei", "team_invite_rec"), 1);
  Does("Li", CLIENT_CUSTOMMSG_TEAM_CHANGE_TARGET, {Mossback});
  EXPECT_EQ(Rows("Mei", "team_invite_rec"), 0) << "it is for something else now";
  Does("Li", CLIENT_CUSTOMMSG_TEAM_INVITE, {std::string("Mei")});
  EXPECT_EQ(Rows("Mei", "team_invite_rec"), 0);
}

TEST_F(TeamsTest, WhoInvitesSomebodyWhileHeSearchesGoesOnSearching) {
  Does("Li", CLIENT_CUSTOMMSG_TEAM_MATCH_START, {Mossback});
  Does("Li", CLIENT_CUSTOMMSG_TEAM_INVITE, {std::string("Mei")});
  EXPECT_EQ(Value("Li", "TeamTarget"), Mossback);
  Does("Bo", CLIENT_CUSTOMMSG_TEAM_MATCH_START, {Mossback});
  EXPECT_EQ(Team("Li"), "Li Bo");
  const auto invitedFor = [&] { return Ask("Mei", [](Player& p) { return TeamInvitations::Of(p)[0].event; }); };
  EXPECT_EQ(invitedFor(), Mossback);
  Does("Li", CLIENT_CUSTOMMSG_TEAM_CHANGE_TARGET, {2101});
  EXPECT_EQ(invitedFor(), 2101);
}

TEST_F(TeamsTest, ASearchFindsATeamThatTakesWhoeverAsks) {
  Does("Li", CLIENT_CUSTOMMSG_TEAM_CREATE, {Mossback});
  Does("Wen", CLIENT_CUSTOMMSG_TEAM_MATCH_START, {Mossback});
  EXPECT_EQ(Team("Wen"), "");
  Does("Li", CLIENT_CUSTOMMSG_TEAM_SET_IMMEDIATELY, {1});
  Does("Mei", CLIENT_CUSTOMMSG_TEAM_MATCH_START, {Mossback});
  EXPECT_EQ(Team("Li"), "Li Wen Mei") << "whoever searches first";
}

TEST_F(TeamsTest, ASearchLeadsToWhoWantsToSetOutAndNotBack) {
  Does("Li", CLIENT_CUSTOMMSG_TEAM_CREATE, {Mossback});
  Does("Li", CLIENT_CUSTOMMSG_TEAM_SET_IMMEDIATELY, {1});
  Does("Mei", CLIENT_CUSTOMMSG_TEAM_MATCH_START, {Mossback});
  EXPECT_EQ(Team("Mei"), "Li Mei");
  server.Say("clock 31");
  EXPECT_EQ(Rows("Li", "team_rec"), 3) << "her search goes on";
  Does("Li", CLIENT_CUSTOMMSG_TEAM_KICKOUT, {Ask("Mei", [](Player& p) { return p.guid; })});
  Does("Mei", CLIENT_CUSTOMMSG_TEAM_MATCH_START, {Mossback});
  EXPECT_EQ(Team("Mei"), "") << "he has sent her off";
  server.Say("clock 301");
  Does("Bo", CLIENT_CUSTOMMSG_TEAM_MATCH_START, {Mossback});
  server.Say("clock 31");
  EXPECT_TRUE(Team("Bo").starts_with("Bo ")) << "Li has long been doing something else: " << Team("Bo");
}

TEST_F(TeamsTest, WhoHasHuntedWithHimIsFoundAgainAndWhoWasSentOffIsNot) {
  const auto meetAgain = [&] {
    for (const char* who : {"Li", "Mei"}) {
      Does(who, CLIENT_CUSTOMMSG_TEAM_LEAVE);
      Does(who, CLIENT_CUSTOMMSG_TEAM_MATCH_START, {Mossback});
    }
    return Team("Mei") == "Li Mei";
  };
  Gather({"Mei"});
  SetOut(Mossback);
  for (const char* name : {"Li", "Mei"}) Arrives(name, Mossback);
  Say("Li", "kill npc:6101");
  server.Say("clock 31");
  EXPECT_TRUE(meetAgain());
  Does("Li", CLIENT_CUSTOMMSG_TEAM_KICKOUT, {Ask("Mei", [](Player& p) { return p.guid; })});
  EXPECT_FALSE(meetAgain()) << "also when his team has ended since";
  server.Say("clock 31");
  EXPECT_EQ(Rows("Mei", "team_rec"), 3) << "wanderers come all the same";
  Does("Mei", CLIENT_CUSTOMMSG_TEAM_KICKOUT, {int64_t(-1)});
  Does("Bo", CLIENT_CUSTOMMSG_TEAM_MATCH_START, {Mossback});
  Does("Mei", CLIENT_CUSTOMMSG_TEAM_RECRUIT_START, {Mossback});
  EXPECT_EQ(Team("Bo").substr(0, 3), "Mei") << "nor is he who has sent one off kept from others";
}

TEST_F(TeamsTest, WhoFoundsATeamWhileHeSearchesGoesOnForWhatItWants) {
  Does("Li", CLIENT_CUSTOMMSG_TEAM_MATCH_START, {2101});
  EXPECT_EQ(Value("Li", "TeamTarget"), 2101) << "he sees for what";
  Does("Li", CLIENT_CUSTOMMSG_TEAM_CREATE, {Mossback});
  server.Say("clock 31");
  EXPECT_EQ(Rows("Li", "team_rec"), 3);
}

TEST_F(TeamsTest, WhoGetsATeamAsksNoOtherOneAnyMore) {
  Does("Wen", CLIENT_CUSTOMMSG_TEAM_CREATE, {Mossback});
  Does("Wen", CLIENT_CUSTOMMSG_TEAM_SET_IMMEDIATELY, {1});
  Does("Li", CLIENT_CUSTOMMSG_TEAM_CREATE, {Mossback});
  const struct {
    const char* way;
    CLIENT_CUSTOM_MESSAGE_ENUM command;
    int value;
  } ways[] = {{"he founds one", CLIENT_CUSTOMMSG_TEAM_CREATE, 0},
      {"he joins one", CLIENT_CUSTOMMSG_TEAM_REQUEST, int(Value("Wen", "TeamID"))},
      {"he searches, and wanderers come", CLIENT_CUSTOMMSG_TEAM_MATCH_START, 2101}};
  for (auto& [way, command, value] : ways) {
    Does("Bo", CLIENT_CUSTOMMSG_TEAM_REQUEST, {Value("Li", "TeamID")});
    EXPECT_EQ(Rows("Li", "team_request_rec"), 1) << way;
    Does("Bo", command, {value});
    server.Say("clock 31");
    EXPECT_NE(Team("Bo"), "") << way;
    EXPECT_EQ(Rows("Li", "team_request_rec"), 0) << way;
    Does("Bo", CLIENT_CUSTOMMSG_TEAM_LEAVE);
  }
}

TEST_F(TeamsTest, MatesAndFriendsReadHisNewCallingAtOnce) {
  Gather({"Mei"});
  With("Li", [](Player& p) { Friends::Of(p).Add({.name = "Mei", .role = p.world.accounts.Role("Mei")->guid}); });
  With("Mei", [](Player& p) {
    Friends::Of(p).Add({.name = "Li", .role = p.world.accounts.Role("Li")->guid});
    p.Set(prop::TransferProfessionLevel, 2);
  });
  With("Li", [](Player& p) {
    EXPECT_EQ(TeamMembers::Of(p)[1].transferStage, 2);
    EXPECT_EQ(Friends::Of(p)[0].transferStage, 2);
  });
}

TEST_F(TeamsTest, TheLatestSearchCounts) {
  for (int event : {Mossback, 2101}) Does("Bo", CLIENT_CUSTOMMSG_TEAM_MATCH_START, {event});
  Does("Mei", CLIENT_CUSTOMMSG_TEAM_MATCH_START, {2101});
  EXPECT_EQ(Team("Mei"), "Bo Mei");
}

// The server was killed during the search, and started again much later. The player can search anew.
TEST_F(TeamsTest, ASearchEndsWithAKilledServer) {
  Does("Li", CLIENT_CUSTOMMSG_TEAM_MATCH_START, {Mossback});
  ASSERT_EQ(Value("Li", "TeamAutoMatch"), 1);
  With("Li", [](Player& p) {
    WasCutOff(p, p.world.Now() - LengthOfDay);
    SceneEntered(p);
  });
  EXPECT_EQ(Value("Li", "TeamAutoMatch"), 0);
}

TEST_F(TeamsTest, ASearchKeepsApartWhomOneOfThemHasBlocked) {
  constexpr int block = 2;
  Does("Mei", CLIENT_CUSTOMMSG_FRIEND, {block, std::string("Bo")});
  for (auto& order : {std::array{"Bo", "Mei"}, std::array{"Mei", "Bo"}}) {
    for (const char* who : order) Does(who, CLIENT_CUSTOMMSG_TEAM_MATCH_START, {Mossback});
    EXPECT_EQ(Team("Bo") + Team("Mei"), "") << order[0] << " has searched first";
    for (const char* who : order) Does(who, CLIENT_CUSTOMMSG_TEAM_MATCH_FINISH, {Mossback});
  }
  for (const char* who : {"Bo", "Li", "Mei"}) Does(who, CLIENT_CUSTOMMSG_TEAM_MATCH_START, {Mossback});
  EXPECT_EQ(Team("Li"), "Bo Li") << "there is room for Mei, but not beside him";
}

TEST_F(TeamsTest, WhoWasBlockedSinceHeAskedOrWasInvitedStaysOut) {
  constexpr int block = 2;
  Does("Li", CLIENT_CUSTOMMSG_TEAM_CREATE, {0});
  Does("Li", CLIENT_CUSTOMMSG_TEAM_INVITE, {std::string("Mei")});
  Does("Bo", CLIENT_CUSTOMMSG_TEAM_REQUEST, {Value("Li", "TeamID")});
  for (const char* who : {"Mei", "Bo"}) Does("Li", CLIENT_CUSTOMMSG_FRIEND, {block, std::string(who)});
  Does("Mei", CLIENT_CUSTOMMSG_TEAM_INVITE_ACCEPT, {Value("Li", "TeamID")});
  Does("Li", CLIENT_CUSTOMMSG_TEAM_SET_IMMEDIATELY, {1});
  EXPECT_EQ(Team("Li"), "Li");
  EXPECT_EQ(Rows("Mei", "team_invite_rec"), 0);
}

TEST_F(TeamsTest, WhoeverSearchesIsFound) {
  Does("Bo", CLIENT_CUSTOMMSG_TEAM_MATCH_START, {Mossback});
  Does("Wen", CLIENT_CUSTOMMSG_TEAM_MATCH_START, {2101});
  EXPECT_EQ(Value("Bo", "TeamAutoMatch"), 1);
  Does("Mei", CLIENT_CUSTOMMSG_TEAM_MATCH_START, {Mossback});
  EXPECT_EQ(Team("Mei"), "Bo Mei");
  EXPECT_EQ(Value("Mei", "TeamAutoMatch"), 1) << "there is room for a third";
  Does("Wen", CLIENT_CUSTOMMSG_TEAM_MATCH_FINISH, {2101});
  server.Say("clock 31");
  EXPECT_EQ(Rows("Bo", "team_rec"), 3) << "a wanderer joins";
  EXPECT_EQ(Value("Mei", "TeamAutoMatch"), 0);
  EXPECT_EQ(Team("Wen"), "") << "he has stopped";

  // The wanderer comes along, and disappears when the players have left.
  Does("Bo", CLIENT_CUSTOMMSG_EVENT_ACCEPT, {Mossback, 1});
  Does("Mei", CLIENT_CUSTOMMSG_CLONE_TEAM_CONFIRM, {Mossback, 1});
  Does("Bo", CLIENT_CUSTOMMSG_CLONE_PLAYER_TEAM_CONFIRM, {Mossback, 1});
  auto inside = [&] {
    int players = 0;
    server.With([&](World& world) {
      for (auto& scene : world.Scenes())
        if (scene->row.id == Mossback) players += int(scene->Players().size());
    });
    return players;
  };
  EXPECT_EQ(inside(), 3);
  Does("Bo", CLIENT_CUSTOMMSG_TEAM_LEAVE);
  Does("Mei", CLIENT_CUSTOMMSG_TEAM_LEAVE);
  for (int i = 0; i < 400; ++i) server.Say("clock 1");
  EXPECT_EQ(inside(), 0);
}
}  // namespace
