// Requests between players: only the player who was asked decides, and the one who has asked is told the result.
#include "core/config/system_cfg.h"
#include "tests/sandbox/players.h"

namespace sandbox {
namespace {

struct AskedTest : PlayersTest {
  static constexpr int Mossback = 2102, Temple = 19031, TempleScene = 19023;
  AskedTest() {
    for (const char* name : {"Li", "Mei"}) {
      Connect(name);
      Say(name, "set Level 40");
    }
    server.Say("clock 3");  // until both have their screens
  }
  Variant Guid(const std::string& name) {
    return Ask(name, [](Player& p) { return p.guid; });
  }
  bool Reads(const std::string& name, const std::string& key) {  // a text that floats by
    for (std::string line = "?"; !line.empty();) {
      line = clients[name]->Await(SERVER_CUSTOMMSG_SYSINFO);
      if (line.find(key) != line.npos) return true;
    }
    return false;
  }
  void FormTeam() {
    Does("Li", CLIENT_CUSTOMMSG_TEAM_CREATE, {Mossback});
    Does("Li", CLIENT_CUSTOMMSG_TEAM_INVITE, {std::string("Mei")});
    Does("Mei", CLIENT_CUSTOMMSG_TEAM_INVITE_ACCEPT, {Value("Li", "TeamID")});
  }
};

TEST_F(AskedTest, ANoIsReadByWhoHasAsked) {
  Say("Mei", "guild Ducks");
  const Variant guild = Ask("Mei", [](Player& p) { return p.Get(prop::GuildGuid); });
  struct {
    CLIENT_CUSTOM_MESSAGE_ENUM asks;
    std::vector<Variant> what;
    CLIENT_CUSTOM_MESSAGE_ENUM refuses;
    std::vector<Variant> whom;
    const char* reads;
  } const questions[] = {
      {CLIENT_CUSTOMMSG_TEAM_INVITE, {"Mei"}, CLIENT_CUSTOMMSG_TEAM_INVITE_CLEAR, {}, "team_joins_not"},
      {CLIENT_CUSTOMMSG_FRIEND, {0, "Mei"}, CLIENT_CUSTOMMSG_FRIEND, {6, "Li", 0}, "friends_refused"},
      {CLIENT_CUSTOMMSG_GUILD, {SUB_CUSTOMMSG_REQUEST_JOIN_GUILD, guild}, CLIENT_CUSTOMMSG_GUILD,
          {SUB_CUSTOMMSG_REQUEST_REJECT_GUILD_MEMBER, Guid("Li")}, "guild_refused"},
  };
  for (auto& question : questions) {
    Does("Li", question.asks, question.what);
    Does("Mei", question.refuses, question.whom);
    EXPECT_TRUE(Reads("Li", question.reads)) << question.reads;
  }
}

TEST_F(AskedTest, TheEndOfAGuildIsReadByWhoHasAskedIt) {
  Say("Mei", "guild Ducks");
  Does("Li", CLIENT_CUSTOMMSG_GUILD,
      {SUB_CUSTOMMSG_REQUEST_JOIN_GUILD, Ask("Mei", [](Player& p) { return p.Get(prop::GuildGuid); })});
  Does("Mei", CLIENT_CUSTOMMSG_GUILD, {SUB_CUSTOMMSG_REQUEST_QUIT_GUILD});
  EXPECT_TRUE(Reads("Li", "guild_ended"));
}

TEST_F(AskedTest, WhoHasLongGoneFindsTheAnswerInALetter) {
  Say("Mei", "guild Ducks");
  const Variant guild = Ask("Mei", [](Player& p) { return p.Get(prop::GuildGuid); });
  Does("Li", CLIENT_CUSTOMMSG_GUILD, {SUB_CUSTOMMSG_REQUEST_JOIN_GUILD, guild});
  Does("Li", CLIENT_CUSTOMMSG_FRIEND, {0, "Mei"});
  for (const char* name : {"Li", "Mei"}) Say(name, "set GoldCoin 1000");
  Say("Li", "vip 9");  // pays 6% tax
  Say("Li", "item 20300012 1");
  const int stone = Ask("Li", [](Player& p) { return p.Bag().Find(20300012)->slot; });
  Does("Li", CLIENT_CUSTOMMSG_TRADE_SELL, {6, stone, 1, 50, "", "Stone"});
  Say("Mei", "lot 20300014 1 100");  // the first lot
  Does("Li", CLIENT_CUSTOMMSG_AUCTION_BIDDING, {1, 100});
  Lose("Li");
  server.Say("clock 200");
  Does("Mei", CLIENT_CUSTOMMSG_FRIEND, {5, "Li", 0});
  Does("Mei", CLIENT_CUSTOMMSG_GUILD, {SUB_CUSTOMMSG_REQUEST_ACCEPT_GUILD_MEMBER, Guid("Li")});
  Does("Mei", CLIENT_CUSTOMMSG_AUCTION_BIDDING, {1, 110});
  Does("Mei", CLIENT_CUSTOMMSG_TRADE_BUY, {int64_t(1), 50, ""});
  EXPECT_EQ(Value("Li", "GoldCoin"), 1000 + 47);
  const std::string letters = Ask("Li", [](Player& p) {
    constexpr int text = 6;
    Records all = p.Record("RecvLetterRec");
    std::string joined;
    for (int row = 0; row < all.Count(); ++row) joined += all.Get(row, text).GetString() + "\n";
    return joined;
  });
  for (const char* answer : {"friends_agreed#Mei", "guild_joined#Ducks", "auction_outbid#100", "market_sold#47"})
    EXPECT_NE(letters.find(answer), letters.npos) << answer << " in " << letters;
}

TEST_F(AskedTest, WhoHasAskedATeamWaitsForItsNextLeader) {
  FormTeam();
  Connect("Wen");
  Say("Wen", "set Level 40");
  Does("Wen", CLIENT_CUSTOMMSG_TEAM_REQUEST, {Value("Li", "TeamID")});
  Does("Li", CLIENT_CUSTOMMSG_TEAM_LEAVE);
  EXPECT_EQ(Rows("Mei", "team_request_rec"), 1);
}

TEST_F(AskedTest, NobodySitsDownForStrengthInATrial) {
  constexpr int offered = 1;
  for (const char* name : {"Li", "Mei"}) Say(name, "guild Ducks");
  Say("Mei", "set Level 50");
  Does("Mei", CLIENT_CUSTOMMSG_REQUEST_TRANSMIT, {offered, Guid("Li")});
  Does("Li", CLIENT_CUSTOMMSG_EVENT_ACCEPT, {Temple});
  Arrives("Li", TempleScene);
  Does("Li", CLIENT_CUSTOMMSG_ACCEPT_TRANSMITTAL, {offered, Guid("Mei")});
  EXPECT_TRUE(Reads("Li", "strength_not_here"));
  EXPECT_EQ(Value("Li", "TransmitState"), 0);
  EXPECT_EQ(Rows("Li", "transmittal_list_rec"), 1);  // the offer stays
  Does("Li", CLIENT_CUSTOMMSG_CANCEL_TRANSMITTAL, {Guid("Mei")});
  Does("Mei", CLIENT_CUSTOMMSG_REQUEST_TRANSMIT, {offered, Guid("Li")});
  EXPECT_TRUE(Reads("Mei", "team_busy"));
  EXPECT_EQ(Rows("Li", "transmittal_list_rec"), 0);
}

TEST_F(AskedTest, TheEndOfATeamIsReadByWhoHasAskedIt) {
  Does("Li", CLIENT_CUSTOMMSG_TEAM_CREATE, {Mossback});
  Does("Mei", CLIENT_CUSTOMMSG_TEAM_REQUEST, {Value("Li", "TeamID")});
  Does("Li", CLIENT_CUSTOMMSG_TEAM_LEAVE);
  EXPECT_TRUE(Reads("Mei", "team_gone"));
}

TEST_F(AskedTest, WhoJoinsATeamThatHasEndedReadsIt) {
  Does("Li", CLIENT_CUSTOMMSG_TEAM_CREATE, {Mossback});
  Does("Li", CLIENT_CUSTOMMSG_TEAM_INVITE, {std::string("Mei")});
  const int team = Value("Li", "TeamID");
  Does("Li", CLIENT_CUSTOMMSG_TEAM_LEAVE);
  Does("Mei", CLIENT_CUSTOMMSG_TEAM_INVITE_ACCEPT, {team});
  EXPECT_TRUE(Reads("Mei", "team_gone"));
}

TEST_F(AskedTest, StrengthIsPassedOnSoOftenADay) {
  constexpr int offered = 1;
  for (const char* name : {"Li", "Mei"}) Say(name, "guild Ducks");
  Say("Mei", "set Level 90");
  const int most = Ask("Li", [](Player&) { return ParseInt(SystemValue("Contribution", "LimitTimes")); });
  for (int times = 0; times <= most; ++times) {
    Does("Mei", CLIENT_CUSTOMMSG_REQUEST_TRANSMIT, {offered, Guid("Li")});
    EXPECT_EQ(Rows("Li", "transmittal_list_rec"), times < most);
    Does("Li", CLIENT_CUSTOMMSG_ACCEPT_TRANSMITTAL, {offered, Guid("Mei")});
  }
}

TEST_F(AskedTest, NobodyIsTakenOutOfWhatHePlaysAlone) {
  FormTeam();
  Does("Li", CLIENT_CUSTOMMSG_EVENT_ACCEPT, {Mossback, 1});
  Does("Mei", CLIENT_CUSTOMMSG_EVENT_ACCEPT, {Temple});
  Arrives("Mei", TempleScene);
  EXPECT_TRUE(Reads("Li", "team_busy"));
  Does("Mei", CLIENT_CUSTOMMSG_CLONE_TEAM_CONFIRM, {Mossback, 1});
  server.Say("clock 2");
  Does("Li", CLIENT_CUSTOMMSG_TEAM_KICKOUT, {Guid("Mei")});
  EXPECT_EQ(SceneOf("Mei"), TempleScene);
  EXPECT_EQ(SceneOf("Li"), 1001);
}

TEST_F(AskedTest, WhoHasAskedHisTeamMaySayNoHimself) {
  FormTeam();
  Does("Li", CLIENT_CUSTOMMSG_EVENT_ACCEPT, {Mossback, 1});
  Does("Li", CLIENT_CUSTOMMSG_CLONE_TEAM_CONFIRM, {Mossback, 0});
  Does("Mei", CLIENT_CUSTOMMSG_CLONE_TEAM_CONFIRM, {Mossback, 1});
  server.Say("clock 2");
  EXPECT_EQ(SceneOf("Li"), 1001);
}
}  // namespace
}  // namespace sandbox
