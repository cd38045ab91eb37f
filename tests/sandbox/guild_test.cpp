// Rights of a guild's members, and the items in its store. No clients are needed.
#include <gtest/gtest.h>

#include "properties/guild.h"
#include "records/daily.h"
#include "records/guild.h"
#include "records/letters.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/daily/daily.h"
#include "sandbox/answers/guild/guilds.h"
#include "sandbox/answers/guild/league.h"
#include "sandbox/answers/tasks/quests.h"
#include "sandbox/server/sandbox_server.h"
#include "tables/daily_activities.h"
#include "tables/guild.h"
#include "tests/sandbox/played.h"

namespace sandbox {
namespace {

struct GuildTest : testing::Test {
  SandboxServer server{{.games = 1}};  // the clock stands still
  GuildTest() {
    server.With([](World& world) {
      for (const char* name : {"Li", "Mei", "Wen"}) {
        world.accounts.Create("all", int(world.accounts.AllRoles().size()), name, 1, 0);
        world.accounts.Role(name)->Set({{"Level", 30}, {"SilverCoin", 6000}});
      }
    });
    Does("Li", {SUB_CUSTOMMSG_CREATE_GUILD, "Old Herons"});
    for (const char* name : {"Mei", "Wen"}) {
      Does(name, {SUB_CUSTOMMSG_REQUEST_JOIN_GUILD, Long("Li", "GuildGuid")});
      Does("Li", {SUB_CUSTOMMSG_REQUEST_ACCEPT_GUILD_MEMBER, Guid(name)});
    }
  }
  void With(const char* name, const std::function<void(Player&)>& step) {
    server.With([&](World& world) { step(*world.accounts.Role(name)); });
  }
  void Does(const char* name, std::vector<Variant> args) {
    With(name, [&](Player& p) { Answer(p, CLIENT_CUSTOMMSG_GUILD, Args(args)); });
  }
  int64_t Long(const char* name, const char* property) {
    int64_t value = 0;
    With(name, [&](Player& p) { value = p.Long(property); });
    return value;
  }
  int64_t Guid(const char* name) {
    int64_t guid = 0;
    With(name, [&](Player& p) { guid = p.guid; });
    return guid;
  }
  std::string Positions() {
    return Format(
        "{0} {1} {2}", {Long("Li", "GuildPosition"), Long("Mei", "GuildPosition"), Long("Wen", "GuildPosition")});
  }
};

TEST_F(GuildTest, NobodyRulesThoseAboveHim) {
  EXPECT_EQ(Positions(), "1 4 4");
  EXPECT_EQ(Long("Li", "SilverCoin"), 1000);
  struct {
    const char* who;
    std::vector<Variant> does;
    const char* then;
  } steps[] = {
      {"Li", {SUB_CUSTOMMSG_REQUEST_DEL_MEMBER, Guid("Wen")}, "1 4 0"},
      {"Wen", {SUB_CUSTOMMSG_REQUEST_JOIN_GUILD, Long("Li", "GuildGuid")}, "1 4 0"},
      {"Mei", {SUB_CUSTOMMSG_REQUEST_ACCEPT_GUILD_MEMBER, Guid("Wen")}, "1 4 0"},  // members can't accept others
      {"Li", {SUB_CUSTOMMSG_REQUEST_ACCEPT_GUILD_MEMBER, Guid("Wen")}, "1 4 4"},
      {"Wen", {SUB_CUSTOMMSG_REQUEST_DEL_MEMBER, Guid("Mei")}, "1 4 4"},
      {"Wen", {SUB_CUSTOMMSG_REQUEST_CHANGE_POSITION, Guid("Wen"), 1}, "1 4 4"},
      {"Li", {SUB_CUSTOMMSG_REQUEST_CHANGE_POSITION, Guid("Mei"), 2}, "1 2 4"},
      {"Mei", {SUB_CUSTOMMSG_REQUEST_DEL_MEMBER, Guid("Li")}, "1 2 4"},           // the aide can't remove the leader
      {"Mei", {SUB_CUSTOMMSG_REQUEST_CHANGE_POSITION, Guid("Wen"), 2}, "1 2 4"},
      {"Mei", {SUB_CUSTOMMSG_REQUEST_CHANGE_POSITION, Guid("Wen"), 3}, "1 2 3"},
      {"Li", {SUB_CUSTOMMSG_REQUEST_CHANGE_POSITION, Guid("Wen"), 1}, "2 2 1"},   // there is only one leader
      {"Wen", {SUB_CUSTOMMSG_REQUEST_DEL_MEMBER, Guid("Li")}, "0 2 1"},
      {"Wen", {SUB_CUSTOMMSG_REQUEST_QUIT_GUILD}, "0 1 0"},                       // the next member leads
  };
  for (auto& [who, does, then] : steps) {
    Does(who, does);
    EXPECT_EQ(Positions(), then) << who << " " << does[0].GetInt();
  }

  Does("Mei", {SUB_CUSTOMMSG_REQUEST_QUIT_GUILD});
  Does("Wen", {SUB_CUSTOMMSG_CREATE_GUILD, "Old Herons"});  // the name is free again
  EXPECT_EQ(Positions(), "0 0 1");
}

TEST_F(GuildTest, OnlyTheLeaderCallsTheBossWithTheFoodOfAll) {
  int needed = 0;
  With("Li", [&](Player& p) {
    GuildOf(p)->food = needed = ConfigManager::Get<GuildBossCfgLoader>()->GetValue(1)->NeedBOSSFood;
  });
  for (auto [who, left] : {std::pair("Mei", needed), {"Li", 0}}) {
    With(who, [](Player& p) { Answer(p, CLIENT_CUSTOMMSG_OPEN_GUILD_BOSS, Args({})); });
    With("Li", [&](Player& p) { EXPECT_EQ(GuildOf(p)->food, left) << who; });
  }
}

TEST_F(GuildTest, TheNextOneLeadsAtOnceWhenTheLeaderGivesUpHisRole) {
  Does("Li", {SUB_CUSTOMMSG_REQUEST_CHANGE_POSITION, Guid("Mei"), 2});
  server.With([](World& world) { EXPECT_EQ(world.accounts.Delete("all", "Li"), NoError); });
  EXPECT_EQ(Long("Mei", "GuildPosition"), int(guild_pos_leader));
}

TEST_F(GuildTest, EverybodyGetsAShareWhenTheGuildGrows) {
  With("Li", [](Player& p) { GuildOf(p)->funds = 200; });
  for (int taps = 0; taps < 2; ++taps) Does("Li", {SUB_CUSTOMMSG_REQUEST_UPGRADE_LEGION});
  With("Li", [](Player& p) { EXPECT_EQ(GuildOf(p)->funds, 0); });
  int64_t given = 0;
  for (const char* name : {"Li", "Mei", "Wen"}) {
    With(name, [](Player& p) {
      const Variant packet[] = {1};
      Answer(p, CLIENT_CUSTOMMSG_REQ_GET_REDBAG, Args(packet));
    });
    EXPECT_GT(Long(name, "BindGoldCoin"), 0) << name;
    given += Long(name, "BindGoldCoin");
  }
  EXPECT_EQ(given, 30);
}

// The next level costs more, and the other leader hasn't seen the new price yet.
TEST_F(GuildTest, NobodyPaysForALevelThatAnotherLeaderHasJustBegun) {
  constexpr int aide = 2, funds = 100'000;
  With("Li", [](Player& p) { GuildOf(p)->funds = funds; });
  With("Mei", [](Player& p) { p.Set(prop::GuildPosition, aide); });
  server.Say("delay 60000");
  for (const char* name : {"Li", "Mei"}) Does(name, {SUB_CUSTOMMSG_REQUEST_UPGRADE_LEGION});
  With("Li", [](Player& p) { EXPECT_EQ(GuildOf(p)->level, 2); });
  server.Say("delay 0");
  Does("Mei", {SUB_CUSTOMMSG_REQUEST_UPGRADE_LEGION});
  With("Li", [](Player& p) { EXPECT_EQ(GuildOf(p)->level, 3); });
}

TEST_F(GuildTest, ARedPointLeadsToWhoAsks) {
  constexpr int onRequests = 18003;
  auto isLit = [&](const char* name) {
    bool lit = false;
    With(name, [&](Player& p) {
      lit = p.Record("red_point_rec").Get(p.Record("red_point_rec").Find(0, onRequests), 1).GetInt() == 1;
    });
    return lit;
  };
  Does("Wen", {SUB_CUSTOMMSG_REQUEST_QUIT_GUILD});
  Does("Li", {SUB_CUSTOMMSG_REQUEST_CHANGE_POSITION, Guid("Mei"), 2});
  Does("Wen", {SUB_CUSTOMMSG_REQUEST_JOIN_GUILD, Long("Li", "GuildGuid")});
  EXPECT_TRUE(isLit("Li") && isLit("Mei"));
  Does("Mei", {SUB_CUSTOMMSG_REQUEST_REJECT_GUILD_MEMBER, Guid("Wen")});
  EXPECT_FALSE(isLit("Li") || isLit("Mei"));
}

TEST_F(GuildTest, PiecesStayAsTheyAreInTheStore) {
  constexpr int bracers = 20000141, leggings = 20000145;
  With("Mei", [](Player& p) {
    Ref<Item> piece = p.Bag().PutAt(4, bracers);
    piece->Set(prop::Grade, 777);
    piece->Record("legend_rec").Clear();
    piece->Record("legend_rec").Add({3, 10199});
    p.Bag().PutAt(5, 20210001, 3);
    p.Bag().PutAt(6, leggings, 1, {{"Jewel0", 20300013}});
  });
  With("Wen", [](Player& p) { p.Bag().PutAt(1, leggings); });
  // Each piece counts once. The store takes no potions, empty places or pieces with a gem.
  Does("Mei", {SUB_CUSTOMMSG_REQUEST_DONATE_EQUIP, 4, 4, 5, 6, 99});
  Does("Wen", {SUB_CUSTOMMSG_REQUEST_EXCHANGE_EQUIP, 1, bracers});  // Wen has no points
  With("Wen", [](Player& p) { EXPECT_EQ(p.Bag().Count(bracers), 0); });
  With("Mei", [](Player& p) {
    EXPECT_EQ(p.Bag().Count(20210001), 3);
    EXPECT_EQ(p.Bag().Count(leggings), 1);
  });

  Does("Wen", {SUB_CUSTOMMSG_REQUEST_DONATE_EQUIP, 1});
  for (auto [place, piece] : {std::pair(1, bracers), {1, bracers}, {2, leggings}})  // the points pay for one of them
    Does("Wen", {SUB_CUSTOMMSG_REQUEST_EXCHANGE_EQUIP, place, piece});
  With("Wen", [](Player& p) {
    EXPECT_EQ(p.Bag().Count(leggings), 0);
    ASSERT_EQ(p.Bag().Count(bracers), 1);
    Ref<Item> piece = p.Bag().Find(bracers);
    EXPECT_EQ(piece->Get(prop::Grade), 777);
    ASSERT_EQ(piece->Record("legend_rec").Count(), 1);
    EXPECT_EQ(piece->Record("legend_rec").Get(0, 1).GetInt(), 10199);
  });
}

TEST_F(GuildTest, WhatIsTakenBackAndGivenAgainBuildsNothingUp) {
  constexpr int bracers = 20000141;
  With("Mei", [](Player& p) { p.Bag().PutAt(1, bracers); });
  int funds = 0;
  for (int place : {1, 2}) {
    Does("Mei", {SUB_CUSTOMMSG_REQUEST_DONATE_EQUIP, 1});
    With("Mei", [&](Player& p) {
      const int before = std::exchange(funds, GuildOf(p)->funds);
      EXPECT_TRUE(place == 1 ? funds > 0 : funds == before) << place;
    });
    Does("Mei", {SUB_CUSTOMMSG_REQUEST_EXCHANGE_EQUIP, place, bracers});
  }
}

TEST_F(GuildTest, AFullGuildTakesNobodyIn) {
  Does("Wen", {SUB_CUSTOMMSG_REQUEST_QUIT_GUILD});
  Does("Wen", {SUB_CUSTOMMSG_REQUEST_JOIN_GUILD, Long("Li", "GuildGuid")});
  With("Li", [](Player& p) {
    const size_t most = size_t(ConfigManager::Get<GuildLevelCfgLoader>()->GetValue(1)->MaxMember);
    for (char letter = 'a'; MembersOf(p.world, p.Get(prop::GuildGuid)).size() < most; ++letter) {
      const std::string name = std::string("Ox") + letter;
      ASSERT_EQ(p.world.accounts.Create(name, 0, name, 1, 0), NoError);
      p.world.accounts.Role(name)->Set(prop::GuildGuid, p.Get(prop::GuildGuid));
    }
  });
  Does("Li", {SUB_CUSTOMMSG_REQUEST_ACCEPT_GUILD_MEMBER, Guid("Wen")});
  EXPECT_EQ(Long("Wen", "GuildGuid"), 0);
}

TEST_F(GuildTest, OnlyTheFirstNoticesOfADayAreFree) {
  const auto purse = [&] { return Long("Li", "SilverCoin") + Long("Li", "GoldCoin") + Long("Li", "BindGoldCoin"); };
  With("Li", [](Player& p) { p.Set({{"SilverCoin", 9000}, {"GoldCoin", 9000}, {"BindGoldCoin", 9000}}); });
  const int64_t before = purse();
  int free = 0;
  With("Li", [&](Player&) { free = ConfigManager::Get<GuildCfgLoader>()->GetValue(1)->ChangeFreeCount; });
  for (int notice = 0; notice < free; ++notice)
    Does("Li", {SUB_CUSTOMMSG_REQUEST_GUILD_SET_NOTICE, "We meet on day " + std::to_string(notice)});
  EXPECT_EQ(purse(), before);
  Does("Li", {SUB_CUSTOMMSG_REQUEST_GUILD_SET_NOTICE, "We meet no more"});
  EXPECT_LT(purse(), before);
}

TEST_F(GuildTest, WhoeverEndsAGuildHasWhatHisPointsPay) {
  constexpr int bracers = 20000141, blade = 20000500;  // the blade is worth more
  With("Mei", [](Player& p) { p.Bag().PutAt(1, blade); });
  Does("Mei", {SUB_CUSTOMMSG_REQUEST_DONATE_EQUIP, 1});
  With("Li", [](Player& p) { p.Bag().PutAt(1, bracers); });
  Does("Li", {SUB_CUSTOMMSG_REQUEST_DONATE_EQUIP, 1});
  for (const char* name : {"Mei", "Wen", "Li"}) Does(name, {SUB_CUSTOMMSG_REQUEST_QUIT_GUILD});
  With("Mei", [](Player& p) { EXPECT_EQ(p.Bag().Count(blade), 0); });
  With("Li", [](Player& p) {
    EXPECT_EQ(p.Bag().Count(bracers), 1);
    EXPECT_EQ(p.Bag().Count(blade), 0) << "he has never had so many points";
  });
}

TEST_F(GuildTest, NobodyThrowsAwayAPieceThatCameMeanwhile) {
  constexpr int bracers = 20000141;
  for (const char* name : {"Mei", "Wen"}) With(name, [](Player& p) { p.Bag().PutAt(1, bracers); });
  Does("Mei", {SUB_CUSTOMMSG_REQUEST_DONATE_EQUIP, 1});
  Does("Mei", {SUB_CUSTOMMSG_REQUEST_EXCHANGE_EQUIP, 1, bracers});
  Does("Wen", {SUB_CUSTOMMSG_REQUEST_DONATE_EQUIP, 1});
  Does("Li", {SUB_CUSTOMMSG_REQUEST_DELETE_EQUIP, 1, 1});  // Li has seen the first piece
  With("Li", [](Player& p) { EXPECT_EQ(GuildOf(p)->store.size(), 1u); });
}

TEST_F(GuildTest, PointsOfTheStoreCountWhereTheyWereEarned) {
  constexpr int bracers = 20000141, blade = 20000500;
  With("Wen", [](Player& p) { p.Bag().PutAt(1, blade); });
  Does("Wen", {SUB_CUSTOMMSG_REQUEST_DONATE_EQUIP, 1});
  With("Mei", [](Player& p) { p.Bag().PutAt(1, bracers); });
  const int64_t herons = Long("Wen", "GuildGuid");
  Does("Mei", {SUB_CUSTOMMSG_REQUEST_QUIT_GUILD});
  Does("Mei", {SUB_CUSTOMMSG_CREATE_GUILD, "Mill Ducks"});
  Does("Mei", {SUB_CUSTOMMSG_REQUEST_DONATE_EQUIP, 1});
  const int64_t ducks = Long("Mei", "GuildGuid");
  ASSERT_NE(ducks, herons);
  for (int64_t guild : {ducks, herons}) {
    With("Wen", [=](Player& p) { p.Set(prop::GuildGuid, guild); });
    Does("Wen", {SUB_CUSTOMMSG_REQUEST_EXCHANGE_EQUIP, 1, guild == ducks ? bracers : blade});
  }
  With("Wen", [](Player& p) {
    EXPECT_EQ(p.Bag().Count(bracers), 0);
    EXPECT_EQ(p.Bag().Count(blade), 1);
  });
}

TEST_F(GuildTest, WhatTheLeaderThrowsOutStandsInTheNews) {
  constexpr int bracers = 20000141, taken = 2;
  With("Mei", [](Player& p) { p.Bag().PutAt(1, bracers); });
  Does("Mei", {SUB_CUSTOMMSG_REQUEST_DONATE_EQUIP, 1});
  for (const char* name : {"Mei", "Li"}) Does(name, {SUB_CUSTOMMSG_REQUEST_DELETE_EQUIP, 1, 1});
  With("Mei", [=](Player& p) {
    const StoreLine& last = GuildOf(p)->log.back();
    EXPECT_EQ(last.name, "Li");
    EXPECT_EQ(last.config, bracers);
    EXPECT_EQ(last.kind, taken);
  });
}

TEST_F(GuildTest, NamesLookLikeNoOthers) {
  for (auto& [name, expected] : {std::pair("Grey Geese", NoError), {"old herons", NameTaken},
           {"Old\u200B Herons", NameRefused}, {"Old  Herons", NameRefused}, {" ", NameRefused},
           {"\u0928\u092E\u0938", NameRefused}, {"\U0001F642", NameRefused}, {"\u00DCnal \u6797", NoError}})
    With("Li", [&](Player& p) { EXPECT_EQ(MayRenameGuild(p, name), expected) << name; });
}

TEST_F(GuildTest, TasksOfAGuildWaitUntilHeIsInOneAgain) {
  auto loop = [](Player& p) { return *TaskLoops::Find(p, &TaskLoops::line, int(TaskLineType::TASK_LINE_GUILDLINE)); };
  const std::vector<Variant> nothing;
  auto begins = [&](Player& p) {
    Answer(p, CLIENT_CUSTOMMSG_TASK_GUILD_BEGIN, Args(nothing));
    return Quests(p).IsAccepted(loop(p).task);
  };
  With("Wen", [&](Player& p) {
    p.Set(prop::Level, 160);
    OfferLoops(p);
    EXPECT_TRUE(begins(p));
  });
  Does("Wen", {SUB_CUSTOMMSG_REQUEST_QUIT_GUILD});
  With("Wen", [&](Player& p) {
    Quests(p).SetProgress(loop(p).task, 1 << 30);
    EXPECT_TRUE(Quests(p).Finish(loop(p).task)) << "what he has begun is his";
    EXPECT_EQ(loop(p).loop, 2);
    EXPECT_FALSE(Quests(p).IsAccepted(loop(p).task) || begins(p));
  });
  Does("Wen", {SUB_CUSTOMMSG_CREATE_GUILD, "Young Herons"});
  With("Wen", [&](Player& p) { EXPECT_TRUE(begins(p)); });
}

TEST_F(PlayedTest, ABeastThatFallsAfterMidnightWasWoken) {
  constexpr int yard = 18001;
  Say("set Level 30");
  Say("guild Herons");
  Say("clock 23:58");
  Say("item 20281005 30");
  Command(CLIENT_CUSTOMMSG_GUILD_BOSS_FOOD);
  Command(CLIENT_CUSTOMMSG_OPEN_GUILD_BOSS);
  Command(CLIENT_CUSTOMMSG_FIGHT_GUILD_BOSS);
  Until([&] { return NetObjectManager::Scene()->Get(prop::EventID) == yard; });
  Say("clock 150");
  for (int frame = 0; frame < 30; ++frame) client.Frame();
  Say("event won");
  With([](Player& p) {
    EXPECT_EQ(GuildOf(p)->food, 0);
    EXPECT_EQ(GuildOf(p)->beastCount, 1);
    EXPECT_EQ(GuildOf(p)->beastFlag, 0);
  });
}

TEST_F(PlayedTest, ALeaderReadsThatAnotherGuildWasFaster) {
  Say("guild Herons");
  int64_t herons = 0, wen = 0;
  With([&](sandbox::Player& p) { herons = p.Get(prop::GuildGuid); });
  server.With([&](World& world) {
    auto does = [&](const char* name, std::vector<Variant> args) {
      Answer(*world.accounts.Role(name), CLIENT_CUSTOMMSG_GUILD, Args(args));
    };
    for (const char* name : {"Mei", "Wen"}) {
      world.accounts.Create(name, 0, name, 1, 0);
      world.accounts.Role(name)->Set({{"Level", 30}, {"SilverCoin", 6000}});
    }
    wen = world.accounts.Role("Wen")->guid;
    does("Mei", {SUB_CUSTOMMSG_CREATE_GUILD, "Ducks"});
    for (int64_t guild : {herons, world.accounts.Role("Mei")->Get(prop::GuildGuid)})
      does("Wen", {SUB_CUSTOMMSG_REQUEST_JOIN_GUILD, guild});
    does("Mei", {SUB_CUSTOMMSG_REQUEST_ACCEPT_GUILD_MEMBER, wen});
  });
  EXPECT_EQ(Hears(SERVER_CUSTOMMSG_SYSINFO,
                [&] { Command(CLIENT_CUSTOMMSG_GUILD, {SUB_CUSTOMMSG_REQUEST_ACCEPT_GUILD_MEMBER, wen}); }),
      "2 guild_has_one Wen");
}

// Wen leaves while Li chooses a position for Wen.
TEST_F(PlayedTest, ALeaderReadsThatAMemberHasLeft) {
  Say("guild Herons");
  int64_t wen = 0;
  With([&](sandbox::Player& p) {
    p.world.accounts.Create("Wen", 0, "Wen", 1, 0);
    wen = p.world.accounts.Role("Wen")->guid;
  });
  constexpr int aide = 2;
  for (auto& wish :
      {std::vector<Variant>{SUB_CUSTOMMSG_REQUEST_CHANGE_POSITION, wen, aide}, {SUB_CUSTOMMSG_REQUEST_DEL_MEMBER, wen}})
    EXPECT_EQ(Hears(SERVER_CUSTOMMSG_SYSINFO,
                  [&] {
      NetworkManager::SendCustom(CLIENT_CUSTOMMSG_GUILD, wish);
      client.Frame();
    }),
        "2 guild_member_gone");
}

TEST_F(PlayedTest, OnlyWhoHasAGuildIsCalledToWhatGuildsDo) {
  constexpr int banquet = 8001068;
  Say("set Level 30");
  auto isCalled = [&] {
    bool called = false;
    With([&](Player& p) {
      called = DailyEvents::Find(p, banquet)->flag == ToDo && p.Record("EventValidOpen").Find(0, banquet) >= 0;
    });
    return called;
  };
  Say("clock 20:01");
  auto isHeld = [&] {
    bool held = false;
    With([&](Player& p) { held = IsHeldNow(p.world, *FindDailyEvent(banquet)); });
    return held;
  };
  for (int day = 0; day < 7 && !isHeld(); ++day) Say("clock 86400");
  Say("clock 25");
  EXPECT_FALSE(isCalled());
  Say("guild Herons");
  EXPECT_TRUE(isCalled());
  Command(CLIENT_CUSTOMMSG_GUILD, {SUB_CUSTOMMSG_REQUEST_QUIT_GUILD});
  EXPECT_FALSE(isCalled());
}

TEST_F(PlayedTest, WhoMeetsInTheLeagueIsSettledForTheEvening) {
  Say("guild Herons");
  With([](Player& p) {
    p.world.accounts.Create("other", 0, "Mei", 1, 0);
    Ref<Player> mei = p.world.accounts.Role("Mei");
    mei->Set({{"Level", 30}, {"SilverCoin", 6000}});
    Answer(*mei, CLIENT_CUSTOMMSG_GUILD, Args(std::vector<Variant>{SUB_CUSTOMMSG_CREATE_GUILD, "Ducks"}));
  });
  auto first = [&] {
    Command(CLIENT_CUSTOMMSG_REQUEST_LEAGUE_MATCH_REC);
    const LeagueMatches match = LeagueMatches::Of(MainPlayer())[0];
    return match.nameA + " " + match.nameB;
  };
  Say("league 1");
  Until([&] { return first() == "Herons Ducks"; });
  With([](Player& p) {
    Contribute(*p.world.accounts.Role("Mei"), 1000);  // this guild has the higher rank now
    RenameGuild(p, "Old Herons");
  });
  Until([&] { return first().starts_with("Old "); });
  EXPECT_EQ(first(), "Old Herons Ducks");
}

// Wen has left the champions at first, and is offline later.
TEST_F(PlayedTest, TheRewardOfTheChampionsIsForOneOfThem) {
  Say("guild Herons");
  int64_t wen = 0;
  With([&](Player& p) {
    p.world.accounts.Create("Wen", 0, "Wen", 1, 0);
    wen = p.world.accounts.Role("Wen")->guid;
  });
  const auto give = [&] { Command(GiveLeaguePrize::Number, {wen}); };
  const auto hears = [&] { return Hears(SERVER_CUSTOMMSG_SYSINFO, give); };
  for (int victories : {1, 2}) {
    for (const char* round : {"league 1", "league 2"}) {
      Say(round);
      With([](Player& p) {
        const auto match = LeagueMatchOf(p);
        Decide(p.world, *match, match->b.guild == p.Get(prop::GuildGuid));
      });
    }
    Say("clock 7200");
    Until([&] {
      Command(SeeLeague::Number);
      return LeagueGuilds::Of(MainPlayer())[0].streak == victories;
    });
    EXPECT_EQ(hears(), "2 guild_member_gone");
    With([](Player& p) { p.world.accounts.Role("Wen")->Set(prop::GuildGuid, p.Get(prop::GuildGuid)); });
    if (victories == 1) EXPECT_EQ(hears(), "2 guild_crown_wins 2");
    else give();
    With([](Player& p) { p.world.accounts.Role("Wen")->Set(prop::GuildGuid, int64_t(0)); });
  }
  With([](Player& p) {
    const auto letter = Letters::Find(p.world.accounts.Role("Wen"), &Letters::title, "letter_meanwhile");
    EXPECT_TRUE(letter && letter->text == "guild_crown_prize#Li");
  });
}

// Li's guild has won both matches, and ends before the crown is given.
TEST_F(PlayedTest, TheCrownGoesToAGuildThatStillExists) {
  Say("guild Herons");
  for (const char* round : {"league 1", "league 2"}) {
    Say(round);
    With([](Player& p) {
      const auto match = LeagueMatchOf(p);
      Decide(p.world, *match, match->b.guild == p.Get(prop::GuildGuid));
    });
  }
  Command(CLIENT_CUSTOMMSG_GUILD, {SUB_CUSTOMMSG_REQUEST_QUIT_GUILD});
  Say("clock 7200");
  Until([&] {
    Command(SeeLeague::Number);
    for (const LeagueGuilds& guild : LeagueGuilds::Of(MainPlayer()))
      if (guild.winner) return true;
    return false;
  });
}

// The server is often off between two visits.
TEST_F(PlayedTest, ChampionsOfTheLeagueGetTheirRewardForEachDay) {
  constexpr int chest = 20281004, each = 60;
  Say("guild Herons");
  const auto isChampion = [&] {
    Command(SeeLeague::Number);
    return LeagueGuilds::Of(MainPlayer())[0].winner && LeagueGuilds::Of(MainPlayer())[0].name == "Herons";
  };
  for (int week = 0; week < 4 && !isChampion(); ++week) {
    Say("league 1");
    for (int hours = 0; hours < 3; ++hours) Say("clock 3600");
  }
  ASSERT_TRUE(isChampion());
  With([](Player& p) { Letters::Of(p).Clear(); });
  Say("clock 259200");  // three days
  std::string things;
  With([&](Player& p) {
    for (const Letters& letter : Letters::Of(p))
      if (letter.text.find("league_champions") != std::string::npos) things += letter.appendix;
  });
  EXPECT_NE(things.find(Format("\"{0}\" amount=\"{1}\"", {chest, 3 * each})), std::string::npos) << things;
}

}  // namespace
}  // namespace sandbox
