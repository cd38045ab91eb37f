// Players still own what an update has removed from the tables. That ends nothing, neither for them nor for others.
#include <mutex>
#include <set>

#include "base/log.h"
#include "properties/beasts.h"
#include "properties/role.h"
#include "records/dragons.h"
#include "records/letters.h"
#include "records/mounts.h"
#include "records/red_points.h"
#include "records/skills.h"
#include "sandbox/answers/bag/kept.h"
#include "sandbox/answers/events/events.h"
#include "sandbox/answers/talk/letters.h"
#include "sandbox/answers/tasks/quests.h"
#include "sandbox/world/containers.h"
#include "tables/activities.h"
#include "tests/sandbox/players.h"

namespace sandbox {
namespace {
constexpr int removed = 29'999'991, potion = 20210001;

struct RemovedRowsTest : PlayersTest {
  int Has(const std::string& name, int thing) {
    return Ask(name, [=](Player& p) { return p.Bag().Count(thing); });
  }
  std::multiset<std::string> PrizesOfContests(const std::string& name) {  // the names of the contests
    return Ask(name, [&](Player& p) {
      std::multiset<std::string> contests;
      for (const Letters& letter : Letters::Of(p))
        if (letter.title == "letter_contest") contests.emplace(Split(letter.text, '#').at(1));
      return contests;
    });
  }
};

// Everything that a player can own names something unknown. Signing in, a new level, a new day, rankings and events
// work as before.
TEST_F(RemovedRowsTest, NothingStopsAtWhatNoTableHas) {
  std::mutex lock;
  std::vector<std::string> faults;
  SetLogListener([&](LogLevel level, std::string_view text) {
    std::scoped_lock hold(lock);
    if (level == LogLevel::Exception) faults.emplace_back(text);
  });
  Connect("Li");
  Say("Li", "set Level 200");
  Say("Li", "open all");
  With("Li", [](Player& p) {
    for (auto& [id, capacity] : p.world.tables.views) {
      View& view = p.Bag(id);
      if (Ref<Item> first = view.At(1)) {
        view.Remove(1);
        if (view.FreeSlot() > 1) view.PutBack(first, view.FreeSlot());
      }
      if (capacity > 0) view.PutAt(1, removed, 1, {});
    }
    for (auto& [record, rows] : std::map(p.AllRecords())) {
      const auto& columns = p.world.tables.columns.at(record);
      RecordRow row;
      for (const std::string& column : columns) row.push_back(column.starts_with("string") ? Variant("") : Variant(1));
      row[0] = removed;
      if (columns.front().starts_with("int ")) p.Record(record).Add(row);
    }
  });
  Lose("Li");
  Connect("Li");
  Say("Li", "set Level 201");
  server.Say("clock 86400");
  server.Say("clock 5");
  EXPECT_EQ(Value("Li", "Level"), 201);
  SetLogListener({});
  EXPECT_TRUE(faults.empty());
  for (const std::string& fault : faults) ADD_FAILURE() << fault;
}

TEST_F(RemovedRowsTest, ADragonOfAnUpdateIsOfferedToAll) {
  Connect("Li");
  Say("Li", "set Level 200");
  Say("Li", "open all");
  const auto count = [&] { return Ask("Li", [](Player& p) { return Dragons::Of(p).Count(); }); };
  With("Li", [](Player& p) { SceneEntered(p); });
  const int all = count();
  With("Li", [=](Player& p) {
    Dragons::Of(p).Remove(all - 1);  // the player comes from a time without it
    SceneEntered(p);
  });
  EXPECT_EQ(count(), all);
}

// The next update may have it again.
TEST_F(RemovedRowsTest, AMountKeepsALookThatNoTableHas) {
  Connect("Li");
  With("Li", [](Player& p) {
    MountSkins::Of(p).Put({.skin = removed});
    p.Set(prop::MountFacadeCfgId, removed);
  });
  Lose("Li");
  Connect("Li");
  EXPECT_TRUE(Ask("Li", [](Player& p) { return MountSkins::Has(p, removed); }));
  EXPECT_NE(Value("Li", "MountFacadeCfgId"), removed) << "the player couldn't see the mount";
}

// Nobody knows any more whether it was gear, so two of it are no stack.
TEST_F(RemovedRowsTest, EachPieceKeepsItsGemWhenABagIsSorted) {
  static constexpr int gem = 20300023;
  Connect("Li");
  With("Li", [](Player& p) {
    View& bag = p.Bag();
    const auto gems = [&] {
      int count = 0;
      for (auto& [slot, item] : bag.Items()) count += item->configId == removed && item->Int("Jewel0") == gem;
      return count;
    };
    for (int piece = 0; piece < 2; ++piece) bag.PutAt(bag.FreeSlot(), removed, 1, {{"Jewel0", gem}});
    bag.Sort();
    EXPECT_EQ(gems(), 2);
  });
}

TEST_F(RemovedRowsTest, ALetterStillBringsTheRest) {
  Connect("Li");
  With("Li", [](Player& p) {
    SendLetter(p, "first", "", {{removed, 1}});
    SendLetter(p, "second", "", {{potion, 5}, {removed, 1}, {ThingOf(Gold), 500}});
  });
  const int potions = Has("Li", potion), gold = Value("Li", "GoldCoin");
  Does("Li", CLIENT_CUSTOMMSG_GET_LETTER_APPENDIX, {1});
  EXPECT_GE(Has("Li", potion), potions + 5);
  EXPECT_EQ(Value("Li", "GoldCoin"), gold + 500);
}

// Li has bid for it, and Mei finds it on the market.
TEST_F(RemovedRowsTest, NobodyPaysForWhatNoTableHas) {
  for (const char* name : {"Li", "Mei"}) {
    Connect(name);
    Say(name, "set GoldCoin 100");
  }
  Say("Li", Format("lot {0} 1 40", {potion}));
  Does("Li", CLIENT_CUSTOMMSG_AUCTION_BIDDING, {1, 40});
  ASSERT_EQ(Value("Li", "GoldCoin"), 60);
  Say("Li", Format("lot {0} 1 40", {removed}));
  Does("Li", CLIENT_CUSTOMMSG_AUCTION_BIDDING, {2, 40});
  Say("Li", Format("listings {0} 1 10", {removed}));
  Does("Mei", CLIENT_CUSTOMMSG_TRADE_BUY, {int64_t(1), 10, ""});
  server.Say("clock 86400");
  EXPECT_EQ(Value("Li", "GoldCoin"), 60);
  EXPECT_EQ(Value("Mei", "GoldCoin"), 100);
}

// The bounty that Li has accepted is gone. Another one takes its place.
TEST_F(RemovedRowsTest, BountiesGoOnWithoutARemovedOne) {
  static constexpr int line = int(TaskLineType::TASK_LINE_BOUNTYLINE);
  const auto bounty = [&] {
    return Ask("Li", [](Player& p) -> TaskLoops { return *TaskLoops::Find(p, &TaskLoops::line, line); });
  };
  Connect("Li");
  for (const char* words : {"set GoldCoin 100", "set GuideID 0", "set Level 60", "story over"}) Say("Li", words);
  Does("Li", CLIENT_CUSTOMMSG_TASK_BOUNTY_BEGIN);
  ASSERT_EQ(bounty().status, QuestStatus::Running);
  With("Li", [task = bounty().task](Player& p) {
    auto accepted = AcceptedTasks::Of(p);
    accepted.Set(accepted.IndexOf(task), &AcceptedTasks::task, removed);
    auto loops = TaskLoops::Of(p);
    loops.Set(loops.IndexOf(task), &TaskLoops::task, removed);
  });
  Lose("Li");
  Connect("Li");
  Does("Li", CLIENT_CUSTOMMSG_TASK_BOUNTY_SUBMIT);
  EXPECT_EQ(Value("Li", "GoldCoin"), 100);
  Does("Li", CLIENT_CUSTOMMSG_TASK_BOUNTY_BEGIN);
  EXPECT_EQ(bounty().status, QuestStatus::Running);
  With("Li", [task = bounty().task](Player& p) { EXPECT_TRUE(FindTask(task) && Quests(p).IsAccepted(task)); });
}

// The quest once asked for power. Now it asks for a piece of gear.
TEST_F(RemovedRowsTest, AQuestWithAnotherGoalCanBeFinished) {
  static constexpr int quest = 92, piece = 20000105, power = 19, muchPower = 320;
  Connect("Li");
  for (const char* words : {"set GuideID 0", "set Level 10", "task 92 accept"}) Say("Li", words);
  With("Li", [](Player& p) {
    auto steps = TaskSteps::Of(p);
    steps.Set(steps.IndexOf(quest), {.task = quest, .step = 4, .type = power, .required = muchPower});
  });
  Lose("Li");
  Connect("Li");
  Say("Li", Format("wear {0}", {piece}));
  EXPECT_TRUE(Ask("Li", [](Player& p) { return Quests(p).IsDone(quest); }));
}

TEST_F(RemovedRowsTest, AHeartMethodMakesRoomForAnother) {
  static constexpr int known = 120001;
  Connect("Li");
  With("Li", [](Player& p) {
    auto inUse = HeartMethodsInUse::Of(p);
    inUse.Clear();
    while (inUse.Count() < p.Get(prop::FactionCombinationNum)) inUse.Put({.method = removed + inUse.Count()});
    KnownHeartMethods::Of(p).Put({.method = known});
  });
  Lose("Li");
  Connect("Li");
  Does("Li", CLIENT_CUSTOMMSG_FACTION_COMBINATION_SET, {1, known});
  EXPECT_TRUE(Ask("Li", [](Player& p) { return HeartMethodsInUse::Has(p, known); }));
}

// The player had reached more than the tables still have.
TEST_F(RemovedRowsTest, TheHighestLevelsLeftGiveTheirStrength) {
  constexpr std::pair<const char*, int> highest[] = {
      {"GradeID", 10004}, {"ShieldLevel", 40}, {"ShieldRank", 15}, {"FashionLevel", 5}, {"love_lock", 30}};
  Connect("Li");
  Say("Li", "set Level 200");
  for (auto [level, last] : highest) {
    const auto power = [&, level](int value) {
      Say("Li", Format("set {0} {1}", {level, value}));
      Lose("Li");
      Connect("Li");
      return Ask("Li", [](Player& p) { return p.Get(prop::FightPower); });
    };
    const int64_t before = power(last);
    EXPECT_EQ(power(last + 2), before) << level;
    EXPECT_EQ(Value("Li", level), last);
  }
}

TEST_F(RemovedRowsTest, AStackComesBackFromTheMarketAsOne) {
  Connect("Li");
  With("Li", [](Player& p) {
    p.Bag().PutAt(p.Bag().FreeSlot(), removed, 999);
    EXPECT_TRUE(GiveKept(p, Keep(p.Bag(), p.Bag().Find(removed)->slot, 999)));
    EXPECT_EQ(p.Bag().Count(removed), 999);
  });
}

TEST_F(RemovedRowsTest, ATransferGoesOnWithoutARemovedPart) {
  Connect("Li");
  for (const char* words : {"story over", "set Level 30", "task 6101 finish"}) Say("Li", words);
  Does("Li", CLIENT_CUSTOMMSG_TRANSFER_PROFESSION_NEXT_TASK);
  With("Li", [](Player& p) { p.Set(prop::TransferTaskIndex, 2); });  // there were three
  Lose("Li");
  Connect("Li");
  Say("Li", "task 6103 finish");
  Does("Li", CLIENT_CUSTOMMSG_TRANSFER_PROFESSION_COMPLETE);
  EXPECT_EQ(Value("Li", "TransferProfessionLevel"), 1);
}

TEST_F(RemovedRowsTest, TalentsAreChosenAnewIfOneIsGone) {
  constexpr int first = 1001, points = 3;
  Connect("Li");
  With("Li", [](Player& p) {
    for (int talent : {removed, first, 1021}) Talents::Of(p).Put({.talent = talent});
    p.Set(prop::SilverCoin, 0);
  });
  const int before = Value("Li", "GeniusPoint");
  Lose("Li");
  Connect("Li");
  EXPECT_EQ(Value("Li", "GeniusPoint"), before + points);
  EXPECT_EQ(Value("Li", "SilverCoin"), 100);
  Does("Li", CLIENT_CUSTOMMSG_GIFT, {first});
  EXPECT_EQ(Ask("Li", [](Player& p) { return int(Talents::Of(p)[0].talent); }), first);
}

TEST_F(RemovedRowsTest, ABeastThatIsGoneLeavesItsGearAndItsPlace) {
  Connect("Li");
  for (const char* words : {"set Level 34", "open all", "beastgear 1"}) Say("Li", words);
  With("Li", [](Player& p) { p.Bag(GreatBeasts).PutAt(1, removed, 1, {{"IsHelpFight", 1}}); });
  Lose("Li");
  Connect("Li");
  EXPECT_EQ(Ask("Li", [](Player& p) { return p.Bag(WornByBeasts).Items().size(); }), 0u);
  Say("Li", "beastgear 2");
  With("Li", [](Player& p) { p.Bag(GreatBeasts).At(2)->Set(prop::IsHelpFight, 0); });
  Does("Li", CLIENT_CUSTOMMSG_REQ_HELP_FIGHT, {2});
  EXPECT_EQ(Ask("Li", [](Player& p) { return p.Bag(GreatBeasts).At(2)->Get(prop::IsHelpFight); }), 1);
}

TEST_F(RemovedRowsTest, ContestsOfTheFirstDaysStillPayEverybody) {
  for (const char* name : {"Li", "Mei"}) {
    Connect(name);
    Say(name, "set Level 60");
    Say(name, "open all");
  }
  With("Li", [](Player& p) { p.Bag(Pets).PutAt(p.Bag(Pets).FreeSlot(), removed, 1, {}); });
  With("Mei", [](Player& p) {
    for (auto& [slot, pet] : p.Bag(Pets).Items()) pet->Set(prop::FightPower, int64_t(100'000));
  });
  for (int day = 0; day < 8; ++day) server.Say("clock 86400");
  constexpr int ofPets = 21020;
  const std::string pets =
      Ask("Mei", [](Player&) { return ConfigManager::Get<PloyMenuLoader>()->GetActivityXMLLoader(ofPets)->MenuName; });
  const auto prizes = PrizesOfContests("Mei");
  EXPECT_EQ(prizes.count(pets), 1u);
  for (const std::string& contest : prizes) EXPECT_EQ(prizes.count(contest), 1u) << contest;
}
}  // namespace
}  // namespace sandbox
