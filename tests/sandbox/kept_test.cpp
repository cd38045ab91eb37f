// What players have earned, paid for or begun stays after midnight and new weeks, and when they change their mind.
#include "records/cards.h"
#include "records/friends.h"
#include "records/ladder.h"
#include "records/letters.h"
#include "records/tasks.h"
#include "sandbox/answers/activities/activities.h"
#include "sandbox/answers/guild/guilds.h"
#include "sandbox/answers/tasks/quests.h"
#include "tables/vip.h"
#include "tests/sandbox/played.h"

namespace {
using namespace sandbox;

struct KeptTest : PlayedTest {
  // Returns the items of the letters with this subject, and deletes them.
  std::string Letters(const std::string& from) {
    std::string things;
    With([&](Player& p) {
      Records letters = p.Record("RecvLetterRec");
      for (int row = letters.Count() - 1; row >= 0; --row)
        if (letters.Get(row, 6).GetString().ends_with("#" + from)) {
          things += letters.Get(row, 8).GetString();
          letters.Remove(row);
        }
    });
    return things;
  }
  int Number(const std::string& property) { return ParseInt(Say("get " + property)); }
  void PassDays(int days) {
    Say("clock " + std::to_string(days * 86400));
    Say("id");
  }
  TaskLoops Loop(int line) {
    TaskLoops loop;
    With([&](Player& p) { loop = *TaskLoops::Find(p, &TaskLoops::line, line); });
    return loop;
  }
};

TEST_F(KeptTest, RunsOfTasksBeginAnewAndTheirPurseComesByLetter) {
  const int bounty = int(TaskLineType::TASK_LINE_BOUNTYLINE);
  Say("set GoldCoin 1000");
  Say("set GuideID 0");
  Say("set Level 60");
  Say("story over");
  Command(CLIENT_CUSTOMMSG_TASK_BOUNTY_BEGIN);
  const int task = Loop(bounty).task;
  Command(CLIENT_CUSTOMMSG_TASK_GIVE_UP, {task});
  EXPECT_EQ(Loop(bounty).status, QuestStatus::Acceptable) << "whoever gave it offers it again";
  Command(CLIENT_CUSTOMMSG_TASK_BOUNTY_BEGIN);
  EXPECT_EQ(Loop(bounty).task, task);
  for (int i = 0; i < 2; ++i) Command(CLIENT_CUSTOMMSG_TASK_BOUNTY_SUBMIT);
  EXPECT_EQ(Loop(bounty).loop, 3);
  PassDays(1);
  EXPECT_EQ(Loop(bounty).loop, 1) << "five each day";
  EXPECT_EQ(Loop(bounty).status, QuestStatus::Running);
  for (int i = 0; i < 5; ++i) Command(CLIENT_CUSTOMMSG_TASK_BOUNTY_SUBMIT);
  EXPECT_EQ(Loop(bounty).status, QuestStatus::Done);
  PassDays(1);
  EXPECT_EQ(Letters("event_name_bounty"), "<mail><obj cfg=\"20210091\" amount=\"20\"/></mail>");
  PassDays(1);
  EXPECT_EQ(Letters("event_name_bounty"), "");
}

TEST_F(KeptTest, BountiesLeadNowhereBeforeTheStoryDoes) {
  constexpr int gorge = 3004, bounty = int(TaskLineType::TASK_LINE_BOUNTYLINE);
  Say("set GoldCoin 1000");
  Say("set GuideID 0");
  Say("set Level 13");
  for (auto& [story, leads] : {std::pair("story over 100", false), std::pair("story over", true)}) {
    Say(story);
    std::set<int> tasks;
    for (int day = 0; day < 2; ++day) {
      Command(CLIENT_CUSTOMMSG_TASK_BOUNTY_BEGIN);
      for (int i = 0; i < 5; ++i) {
        tasks.insert(Loop(bounty).task);
        Command(CLIENT_CUSTOMMSG_TASK_BOUNTY_SUBMIT);
      }
      PassDays(1);
    }
    EXPECT_EQ(tasks.contains(gorge), leads) << story;
  }
}

TEST_F(KeptTest, AnotherDayBringsOtherBountiesAndErrands) {
  constexpr int days = 2, each = 5;
  struct {
    TaskLineType line;
    CLIENT_CUSTOM_MESSAGE_ENUM finish;
    size_t different;  // in two days
  } lines[] = {
      {TaskLineType::TASK_LINE_BOUNTYLINE, CLIENT_CUSTOMMSG_TASK_BOUNTY_SUBMIT, 8},
      {TaskLineType::TASK_LINE_SPY, CLIENT_CUSTOMMSG_TASK_SPY_SUBMIT, 10},
  };
  for (const char* words : {"set GoldCoin 1000", "set GuideID 0", "set Level 40", "story over"}) Say(words);
  std::map<TaskLineType, std::set<int>> quests;
  for (int day = 0; day < days; ++day) {
    Command(CLIENT_CUSTOMMSG_TASK_BOUNTY_BEGIN);
    Command(CLIENT_CUSTOMMSG_TASK_SPY_BEGIN, {int64_t(0)});
    for (auto& [line, finish, different] : lines) {
      for (int i = 0; i < each; ++i) {
        quests[line].insert(Loop(int(line)).task);
        Command(finish);
      }
    }
    PassDays(1);
  }
  for (auto& [line, finish, different] : lines) EXPECT_EQ(quests[line].size(), different) << int(line);
  With([&](Player&) {  // the server has the tables
    for (int bounty : quests[TaskLineType::TASK_LINE_BOUNTYLINE])
      EXPECT_GE(FindTask(bounty)->MinJoinLevel, 10) << bounty;
  });
}

TEST_F(KeptTest, AProfessionGoesOnAfterItsTaskWasGivenUp) {
  Say("set Level 130");
  const int line = int(TaskLineType::TASK_LINE_TRANSFERLINE);
  auto task = [&] {
    int id = 0;
    With([&](Player& p) { id = AcceptedTasks::Find(p, &AcceptedTasks::line, line)->task; });
    return id;
  };
  const int first = task();
  ASSERT_GT(first, 0);
  Command(CLIENT_CUSTOMMSG_TASK_GIVE_UP, {first});
  EXPECT_EQ(task(), first);
}

TEST_F(KeptTest, InvestmentsPayAllThatTheyOwe) {
  constexpr int atOnce = 100, lastDay = 20;  // these two were not taken yet; missed days between them are lost
  Say("set GoldCoin 1000");
  Command(CLIENT_CUSTOMMSG_MONTH_CARD_BUY);
  PassDays(3);
  PassDays(27);
  EXPECT_EQ(Number("GoldCoin"), 700);
  Command(CLIENT_CUSTOMMSG_MONTH_CARD_BUY);
  EXPECT_EQ(Number("GoldCoin"), 700 - 300 + atOnce + lastDay) << "before it begins anew";
  Command(CLIENT_CUSTOMMSG_MONTH_CARD_GET, {0});
  EXPECT_EQ(Number("GoldCoin"), 400 + atOnce + lastDay + atOnce);

  Say("set VIPLevel 4");
  Command(CLIENT_CUSTOMMSG_VIP_GOLD_BUY);
  PassDays(1);
  EXPECT_EQ(Letters("savings_over"), "<mail><obj cfg=\"20210003\" amount=\"5\"/></mail>") << "bought before midnight";
  PassDays(26);
  PassDays(4);
  EXPECT_EQ(Letters("savings_over"), "<mail><obj cfg=\"20340001\" amount=\"8\"/></mail>");
  EXPECT_EQ(Letters("month_over"), "<mail><obj cfg=\"20210091\" amount=\"20\"/></mail>");
}

TEST_F(KeptTest, GiftsOfCardsAndBoxesMakeRoomForTheNext) {
  Say("cards");
  With([](Player& p) {
    BoardValues::Of(p).Set(CARD_ASSIST_BOSS_CLEAR, {.value = 1});
    p.Set({{"lovebox_day", p.world.Today()}, {"lbox_get", 1}});
  });
  PassDays(1);
  EXPECT_NE(Letters("cards_of_day"), "");
  EXPECT_NE(Letters("lovebox_gifts"), "");
  EXPECT_EQ(Number("lbox_get"), 1);
}

TEST_F(KeptTest, WhatWasPaidForYesterdayComesByLetter) {
  constexpr int deals = 23006, bonus = 23007;
  Say("guild Ducks");
  With([](Player& p) { LadderTasks::Of(p).Set(0, &LadderTasks::progress, LadderTasks::Of(p)[0].target); });
  for (int activity : {deals, bonus}) {
    Say("activity open " + std::to_string(activity));
    With([&](Player& p) {
      ActivityPart part = PartsOfActivity(p, activity).front();
      part.Step(part.Target());
      EXPECT_EQ(part.GetStatus(), ActivityPart::Reached);
    });
  }
  PassDays(1);
  for (const char* from : {"Deals", "Bonus", "guild_share", "ladder_duel"}) EXPECT_NE(Letters(from), "") << from;
  for (int activity : {deals, bonus})
    With([&](Player& p) {
      EXPECT_EQ(PartsOfActivity(p, activity).front().GetStatus(), ActivityPart::NotReached) << "for the next payment";
    });
}

TEST_F(KeptTest, WhatIsOwedByTheDayIsOwedForEachDayWithoutAServer) {
  constexpr int box = 20283001, days = 30;
  With([](Player& p) { p.Set({{"lovebox_day", p.world.Today()}, {"lbox_get", 1}}); });
  auto gifts = [&] {
    const std::string letter = Letters("lovebox_gifts"), amount = Format("cfg=\"{0}\" amount=\"", {box});
    const size_t at = letter.find(amount);
    return at == letter.npos ? 0 : ParseInt(Split(std::string_view(letter).substr(at + amount.size()), '"')[0]);
  };
  struct Case {
    int pass, come, wait;
  } cases[] = {{7, 7, 1}, {1, 1, 1}, {40, days - 8, 0}, {1, 0, 0}};
  for (auto& [pass, come, wait] : cases) {
    PassDays(pass);
    EXPECT_EQ(gifts(), come) << pass;
    EXPECT_EQ(Number("lbox_get"), wait) << pass;
  }
}

TEST_F(KeptTest, TheArenaPaysForEachDayWithoutAServer) {
  Say("arena 1");
  const auto paid = [&](int days) {  // the first item of the letter
    PassDays(days);
    const std::string things = Letters(std::to_string(days)), amount = "amount=\"";
    const size_t at = things.find(amount);
    return at == things.npos ? 0 : ParseInt(Split(std::string_view(things).substr(at + amount.size()), '"')[0]);
  };
  const int each = paid(1);
  EXPECT_GT(each, 0);
  EXPECT_EQ(paid(7), 7 * each);
}

TEST_F(KeptTest, AVisitWithTheClockAYearAheadSpoilsNoDay) {
  constexpr int year = 365, signIn = 53, prayers = 56;
  Say("set Level 60");
  Say("set GoldCoin 1000");
  Command(CLIENT_CUSTOMMSG_SEASON_CARD_BUY_CARD, {1});
  auto isWaiting = [&](int type) {
    bool waits = false;
    With([&](Player& p) {
      for (const ActivityPart& part : PartsOf(p, type)) waits |= part.GetStatus() == ActivityPart::Reached;
    });
    return waits;
  };
  auto pray = [&] {  // for silver
    int activity = 0, key = 0;
    With([&](Player& p) {
      for (const ActivityPart& part : PartsOf(p, prayers))
        if (part.Number("t") == 1) std::tie(activity, key) = std::pair(part.Activity(), part.Key());
    });
    Command(CLIENT_CUSTOMMSG_NEW_ACTIVITY_GET_REWARD, {activity, key});
    for (int frame = 0; frame < 10; ++frame) client.Frame();  // before the clock moves on
  };
  PassDays(year);
  pray();
  PassDays(-year);
  PassDays(1);
  EXPECT_TRUE(isWaiting(signIn));
  EXPECT_EQ(Number("Season"), 1);
  EXPECT_EQ(Number("SeasonCardBuyState"), 1);
  PassDays(1);
  const int gold = Number("GoldCoin");
  pray();
  EXPECT_EQ(Number("GoldCoin"), gold) << "the next one is free by now";
}

TEST_F(KeptTest, WhatHasNoRoomStaysWithItsLetter) {
  constexpr int helmet = 20000501, everyLetter = 1, taken = 7;
  auto waiting = [&] {
    int letters = 0;
    With([&](Player& p) {
      Records all = p.Record("RecvLetterRec");
      for (int row = 0; row < all.Count(); ++row) letters += all.Get(row, taken).GetInt() == 0;
    });
    return letters;
  };
  Command(CLIENT_CUSTOMMSG_GET_LETTER_APPENDIX, {everyLetter});
  EXPECT_EQ(waiting(), 0);
  With([](Player& p) {
    for (int view : {6, 12, 26}) p.Bag(view).PutSome(helmet, p.Bag(view).Room(helmet));
  });
  for (int letters = 0; letters < 2; ++letters) Say("mail Hat Yours " + std::to_string(helmet) + " 1");
  std::vector<int64_t> all;
  With([&](Player& p) {
    for (const ::Letters& letter : ::Letters::Of(p)) all.push_back(letter.letter);
  });
  for (int64_t letter : all) Command(CLIENT_CUSTOMMSG_DEL_LETTER, {1, letter});
  for (int left : {2, 1}) {
    Command(CLIENT_CUSTOMMSG_GET_LETTER_APPENDIX, {everyLetter});
    EXPECT_EQ(waiting(), left);
    Say("take 1 0");
  }
}

TEST_F(KeptTest, WhatIsMoreThanAPurseHoldsWaitsInALetter) {
  constexpr int most = INT32_MAX, everyLetter = 1;
  Say("set GoldCoin " + std::to_string(most - 7));
  Say("give -1 10");
  Command(CLIENT_CUSTOMMSG_GET_LETTER_APPENDIX, {everyLetter});
  EXPECT_EQ(Number("GoldCoin"), most);
  Say("set GoldCoin 5");
  Until([] { return MainPlayer()->Get(prop::GoldCoin) == 5; });
  Command(CLIENT_CUSTOMMSG_GET_LETTER_APPENDIX, {everyLetter});
  EXPECT_EQ(Number("GoldCoin"), 8);
}

TEST_F(KeptTest, APaintedPieceWaitsBesideItsFullBag) {
  constexpr int pages = 2181000, piece = 20291101, pictures = 28, beside = 12;
  Say("fill " + std::to_string(pages));
  Command(CLIENT_CUSTOMMSG_AUTO_COMPOUND_ITEMS, {1011, 1});
  With([](Player& p) {
    EXPECT_EQ(p.Bag(pictures).Room(pages), 3);
    EXPECT_EQ(p.Bag(beside).Count(piece), 1);
  });
}

TEST_F(KeptTest, WhatComesHomeFromTheCrossServerWaitsBesideAFullBag) {
  constexpr int helmet = 20000501, bun = 20210001, ofCrossServer = 27, beside = 12;
  Say("fill " + std::to_string(helmet));
  With([](Player& p) { p.Bag(ofCrossServer).Put(bun, 2); });
  Say("scene 1002");
  Until([] { return Bag(beside)->CountViewObjectConfigID(bun) == 2; });
  EXPECT_EQ(Bag(ofCrossServer)->ChildCount(), 0);
}

TEST_F(KeptTest, WhoeverAsksToBeAFriendWaitsUntilThereIsRoom) {
  With([](Player& p) {
    p.world.accounts.Create("Bo", 0, "Bo", p.Get(prop::RoleKey), 0);
    for (int i = 0; i < 100; ++i) Friends::Of(p).Add({.name = "friend " + std::to_string(i)});
    FriendRequests::Of(p).Add({.name = "Bo"});
  });
  for (const bool hasRoom : {false, true}) {
    if (hasRoom) Command(CLIENT_CUSTOMMSG_FRIEND, {1, "friend 7"});
    Command(CLIENT_CUSTOMMSG_FRIEND, {5, "Bo", 0});
    With([&](Player& p) {
      EXPECT_EQ(Friends::Has(p, "Bo"), hasRoom);
      EXPECT_EQ(FriendRequests::Has(p, "Bo"), !hasRoom);
    });
  }
}

TEST_F(KeptTest, VipPointsCountEachDayByItsDate) {
  int grown = 0;
  With([&](Player&) {
    auto level = ConfigManager::Get<VipCfgLoader>()->GetLevelInfo(4);
    grown = 2 * level->Grow - 3 * level->Deduction;
  });
  Say("vip 4 2");
  Say("set VIPExp 100");
  PassDays(5);
  EXPECT_EQ(Number("VIPExp"), 100 + grown);
}

TEST_F(KeptTest, FriendsWhoHavePartedAreAsCloseAgain) {
  With([](Player& p) {
    p.world.accounts.Create("Bo", 0, "Bo", p.Get(prop::RoleKey), 0);
    Ref<Player> other = p.world.accounts.Role("Bo");
    Friends::Of(p).Add({.name = "Bo", .role = other->guid, .intimacy = 198});
    Friends::Of(other).Add({.name = "Li", .role = p.guid, .intimacy = 198});
  });
  for (const int parts : {1, 2}) {  // ends the friendship, or blocks the player
    Command(CLIENT_CUSTOMMSG_FRIEND, {parts, "Bo"});
    With([](Player& p) {
      EXPECT_FALSE(Friends::Has(p, "Bo"));
      FriendRequests::Of(p).Add({.name = "Bo"});
    });
    Command(CLIENT_CUSTOMMSG_FRIEND, {5, "Bo", 0});
    With([](Player& p) {
      ASSERT_TRUE(Friends::Has(p, "Bo"));
      EXPECT_EQ(Friends::Find(p, "Bo")->intimacy, 198);
      EXPECT_EQ(Friends::Find(*p.world.accounts.Role("Bo"), "Li")->intimacy, 198);
    });
  }
}

TEST_F(KeptTest, WhoeverIsHeardAgainIsNoFriendUnasked) {
  constexpr int block = 2, hear = 3;
  With([](Player& p) {
    p.world.accounts.Create("Bo", 0, "Bo", p.Get(prop::RoleKey), 0);
    Ref<Player> other = p.world.accounts.Role("Bo");
    Friends::Of(p).Add({.name = "Bo", .role = other->guid, .intimacy = 198});
    Friends::Of(other).Add({.name = "Li", .role = p.guid, .intimacy = 198});
    RecentContacts::Of(p).Add({.name = "Bo", .unread = 1});
  });
  Command(CLIENT_CUSTOMMSG_FRIEND, {block, "Bo"});
  With([](Player& p) {
    EXPECT_FALSE(Friends::Has(p, "Bo"));
    EXPECT_EQ(RecentContacts::Of(p)[0].unread, 0) << "nothing leads to her lines any more";
  });
  Command(CLIENT_CUSTOMMSG_FRIEND, {hear, "Bo"});
  With([](Player& p) { EXPECT_FALSE(Friends::Has(p, "Bo")); });
}

TEST_F(KeptTest, AGuildsBeastThatWasWokenForNothingGivesItsFoodBack) {
  Say("guild Herons");
  With([](Player& p) { GuildOf(p)->food = 40; });
  Command(CLIENT_CUSTOMMSG_OPEN_GUILD_BOSS);
  With([](Player& p) { EXPECT_EQ(GuildOf(p)->beastFlag, 1); });
  PassDays(1);
  With([](Player& p) {
    EXPECT_EQ((std::vector{GuildOf(p)->beastFlag, GuildOf(p)->food, GuildOf(p)->beastCount}), (std::vector{0, 40, 0}));
  });
}
}  // namespace
