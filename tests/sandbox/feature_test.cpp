// What the server offers to features, tested with one that uses all of it.
#include <atomic>

#include "base/log.h"
#include "net/server_time_manager.h"
#include "sandbox/answers/answers.h"
#include "sandbox/world/today.h"
#include "tables/items.h"
#include "tables/skills.h"
#include "tests/sandbox/played.h"

namespace sandbox {
namespace {
struct Noted {
  FIELD(std::vector<std::string>, moments);
};
void Note(Player& p, const std::string& moment) { p.State<Noted>().moments.push_back(moment); }
// True only while a test checks faults, because all tests of the server have this feature.
std::atomic<bool> isFaulty = false;
}  // namespace

constexpr auto NobodysCommand = CLIENT_CUSTOM_MESSAGE_ENUM(30'000);  // no feature uses this number

ANSWERS {
  On(NobodysCommand, [](Player& p, Args a) { Note(p, "any " + std::to_string(a.Int(0))); });
  On(NobodysCommand, 3, [](Player& p, Args a) { Note(p, "three " + std::to_string(a.Int(1))); });
  On(NobodysCommand, 20210001, [](Player& p, Args) { Note(p, "potion"); });

  Word("halve NUMBER: its answer counts from 1", [](World&, Args a) { return std::to_string(a.Int(1) / 2); });
  When(NewRole, [](Player& p) { Note(p, "new role " + p.name); });
  When(LevelReached, [](Player&, int level) {
    if (isFaulty && level == 3) throw std::runtime_error("a faulty feature");
  });
  When(LevelReached, [](Player& p, int level) { Note(p, "level " + std::to_string(level)); });
  When(SceneEntered, [](Player& p) { Note(p, "scene " + std::to_string(p.scene->row.id)); });
  When(ThingUsed,
      [](Player& p, int thing, int count) { Note(p, "used " + std::to_string(thing) + " " + std::to_string(count)); });
  When(Killed, [](SceneObject& who, SceneObject* by) {
    if (auto* killer = dynamic_cast<Player*>(by)) Note(*killer, "killed " + std::to_string(who.configId));
  });
  When(NewDay, [](Player& p) { Note(p, "midnight"); });
}
}  // namespace sandbox

namespace {
using sandbox::Player;

struct FeatureTest : PlayedTest {
  std::vector<std::string> Moments() {
    std::vector<std::string> moments;
    With([&](Player& p) { moments.swap(p.State<sandbox::Noted>().moments); });
    return moments;
  }
};
using Strings = std::vector<std::string>;

TEST_F(FeatureTest, AWordHasNoMoreValuesThanItsUsageNames) {
  EXPECT_TRUE(Say("halve 4").starts_with("failed: ")) << "and not 0";
}

TEST_F(FeatureTest, EverybodyHearsOfSharedMoments) {
  EXPECT_EQ(Moments(), (Strings{"new role Li", "scene 1001"}));
  ResetLogCounts();
  sandbox::isFaulty = true;
  Say("set Level 4");
  sandbox::isFaulty = false;
  EXPECT_EQ(Moments(), (Strings{"level 2", "level 3", "level 4"}));
  EXPECT_EQ(CountedLogs().lastError, "a faulty feature");
  Say("set Level 2");
  Until([] { return MainPlayer()->Get(prop::Level) == 2; });

  Say("item 20220041 3");
  Until([] { return Bag()->GetViewObject(1) != nullptr; });
  Command(CLIENT_CUSTOMMSG_USEITEM, {6, 1, 4});  // more than the player has
  Command(CLIENT_CUSTOMMSG_USEITEM, {6, 1, 3});
  Until([] { return !Bag()->GetViewObject(1); });
  int64_t wolf = 0;
  With([&](Player& p) { wolf = p.scene->Add(6001, p.at)->id; });
  Say("kill object:" + std::to_string(wolf));
  Say("kill object:" + std::to_string(wolf));
  Until([&] {
    return NetObjectManager::GetSceneObject(wolf) && NetObjectManager::GetSceneObject(wolf)->GetPropByte("Dead") == 1;
  });
  EXPECT_EQ(Moments(), (Strings{"used 20220041 3", "killed 6001"}));

  With([](Player& p) {
    ++sandbox::Today(p, "wishes");
    ++sandbox::Today(p, "wishes");
    ++sandbox::Today(p, "songs");
  });
  With([](Player& p) { EXPECT_EQ(sandbox::Today(p, "wishes"), 2); });
  Say("clock 90000");
  Say("id");
  EXPECT_EQ(Moments(), Strings{"midnight"});
  With([](Player& p) { EXPECT_EQ(sandbox::Today(p, "wishes"), 0); });
  Say("clock -90000");
  Say("id");
  Say("clock 200000");
  Say("id");
  EXPECT_EQ(Moments(), Strings{"midnight"});
}

TEST_F(FeatureTest, AnswersMayStandByTheFirstArgument) {
  Moments();
  for (int first : {3, 4, 20210001}) Command(sandbox::NobodysCommand, {first, 7});
  Strings moments;
  Until([&] {
    for (std::string& moment : Moments()) moments.push_back(moment);
    return moments.size() >= 3;
  });
  EXPECT_EQ(moments, (Strings{"three 7", "any 4", "potion"}));
}

TEST(AnswersTest, TwoToTheSameAreToldAtTheStart) {
  sandbox::On(sandbox::NobodysCommand, 3, [](Player&, sandbox::Args) {});
  std::string told;
  try {
    sandbox::SandboxServer();
  } catch (const std::exception& error) { told = error.what(); }
  sandbox::AnswerTable::Instance().doubles.clear();
  EXPECT_EQ(std::ranges::count(told, '\n'), 0) << told;
  EXPECT_NE(told.find("feature_test.cpp:"), told.rfind("feature_test.cpp:")) << told;
}

// Even if the game in the same process has closed its tables.
TEST_F(FeatureTest, TheGamesTablesCanBeRead) {
  TableGate::Set(false);
  With([](Player&) {
    Row<ItemMainCfg> potion = ConfigManager::Get<ItemMainCfgLoader>()->GetConfig(20210001);
    ASSERT_TRUE(potion);
    EXPECT_EQ(potion->MaxAmount, 99);
    EXPECT_FALSE(ConfigManager::Get<SkillMainCfgLoader>()->GetKeys().empty());  // the skills from the list of rules
  });
  TableGate::Set(true);
}
}  // namespace

TEST_F(PlayedTest, ClientsKnowThatItIsMidnightBeforeTheyHearWhatIsNew) {
  constexpr int64_t day = 86'400'000, travelling = 1000;  // clients are behind by the time that a message takes
  const int64_t before = ServerTimeManager::GetServerTime();
  Hears(SERVER_CUSTOMMSG_OPEN_SERVER_TIME, [&] { Say("clock 86400"); });
  EXPECT_GE(ServerTimeManager::GetServerTime(), before + day - travelling);
}

TEST_F(PlayedTest, PricesAreTakenWholeOrNotAtAll) {
  With([](sandbox::Player& p) {
    constexpr int potion = 20210001;
    using enum CapitalType;
    p.Set(prop::SilverCoin, 500);
    p.Bag().PutAt(20, potion, 3);
    p.Bag().PutAt(22, potion, 4);
    const int potions = p.Bag().Count(potion);
    EXPECT_FALSE(Pay(p, {{potion, 2}, {Silver, 501}}));
    EXPECT_FALSE(Pay(p, {{potion, potions}, {potion, 1}}));
    EXPECT_EQ(p.Bag().Count(potion), potions);
    EXPECT_TRUE(Pay(p, {{potion, potions - 1}, {Silver, 200}}));
    EXPECT_EQ(p.Bag().Count(potion), 1);
    EXPECT_EQ(p.Int(prop::SilverCoin), 300);
    Give(p, {{potion, 5}, {Silver, 50}});
    EXPECT_EQ(p.Bag().Count(potion), 6);
    EXPECT_EQ(p.Int(prop::SilverCoin), 350);
    EXPECT_THROW(Give(p, {{20219999, 1}}), std::runtime_error);  // no table has this item
  });
}
