#include <fnmatch.h>

#include <filesystem>
#include <fstream>
#include <map>

#include "base/text.h"
#include "core/config/table_text.h"
#include "properties/marriage.h"
#include "properties/role.h"
#include "records/dragons.h"
#include "records/honours.h"
#include "records/player_records.h"
#include "records/skills.h"
#include "sandbox/answers/companions/companions.h"
#include "sandbox/answers/fight/strength.h"
#include "sandbox/answers/tasks/quests.h"
#include "sandbox/answers/talk/letters.h"
#include "sandbox/world/needs.h"
#include "tables/needs.h"
#include "tables/properties.h"
#include "tests/sandbox/played.h"

// Players can't buy or win what they don't need a second time, and they can get everything that levels and stages
// promise.
struct NeedsTest : PlayedTest {
  static constexpr int swordPage = 20285011, bladePage = 20285014, plaque = 20290001, snowPaper = 20287031,
                       basket = 20310010, milk = 20310006, scroll = 20241001, practicePage = 20285021,
                       brightStone = 20310003, wetEgg = 20298001, carrots = 20287001, seal = 20285001,
                       lastGrade = 10004;
};

namespace {
std::string TextOf(const std::filesystem::path& file) {
  return (std::ostringstream() << std::ifstream(file).rdbuf()).str();
}
// True if tests/content/columns.txt says what the items in a column are for.
bool IsKnown(const std::string& column) {
  static const std::string words = TextOf("tests/content/columns.txt");
  for (std::string_view line : Split(words, '\n'))
    if (!line.starts_with('#'))
      for (std::string_view known : Split(line, ' '))
        if (fnmatch(std::string(known).c_str(), column.c_str(), 0) == 0) return true;
  return false;
}
// True for items that are always of use: money, gems, food, boxes, or items that can be turned into others.
bool IsAlwaysOfUse(const ItemMainCfg& thing) {
  return thing.CapitalType || thing.GemType || thing.BufferID || thing.DropIndex || !thing.PropName.empty() ||
      !thing.DecomposeItems.empty();
}

std::vector<int> ThingsIn(std::string_view cell) {
  std::vector<int> things;
  auto known = ConfigManager::Get<ItemMainCfgLoader>();
  for (size_t at = 0, end; (at = cell.find_first_of("0123456789", at)) != cell.npos; at = end) {
    end = std::min(cell.find_first_not_of("0123456789", at), cell.size());
    const int id = end - at > 6 ? ParseInt(cell.substr(at, end - at)) : 0;
    if (auto thing = known->GetConfig(id); thing && !IsAlwaysOfUse(*thing)) things.push_back(id);
  }
  return things;
}

// Returns items that awaken, open, teach or raise something, with the column that says so.
std::map<int, std::string> ThingsThatAreForSomething() {
  std::map<int, std::string> found;
  for (auto& [id, thing] : ConfigManager::Get<ItemMainCfgLoader>()->GetData())
    if (thing.SubType == "skill") found[id] = "item_main_cfg.SubType";
    else if (thing.DecomposeCapitalType > 0) found[id] = "item_main_cfg.DecomposeCapitalType";
  const auto look = [&](const std::string& column, std::string_view cell) {
    if (!IsKnown(column))
      for (int thing : ThingsIn(cell)) found.emplace(thing, column);
  };
  for (auto& file : std::filesystem::recursive_directory_iterator("content/tables")) {
    const std::string name = file.path().stem(), text = file.path().extension() == ".tsv" ? TextOf(file) : "";
    const TableText table(text);
    const TableInfo* info = FindTable(name);
    for (const TableText::Line& line : table.Lines())
      for (size_t i = name == "item_main_cfg" ? 1 : 0; i < std::min(line.cells.size(), table.Columns().size()); ++i) {
        const std::string column = name + "." + std::string(name == "system_cfg" ? line.cells[1] : table.Columns()[i]);
        const Field* field = info && info->row ? info->row->members().FindField(table.Columns()[i]) : nullptr;
        const bool isPrice = field && field->names == "common_consume";
        auto price = isPrice ? ConfigManager::Get<CommonConsumeLoader>()->GetConfig(ParseInt(line.cells[i])) : nullptr;
        if (price)
          for (const ItemInfo& each : price->items) look(column, std::to_string(each.configid));
        else if (name != "common_consume") look(column, line.cells[i]);
      }
  }
  return found;
}
}  // namespace

// Otherwise shops would go on selling them, and boxes would go on giving them, to players who have used them.
TEST_F(NeedsTest, FeaturesTellWhenWhatTheyTakeIsOfNoMoreUse) {
  With([](sandbox::Player& p) {
    const std::map<int, std::string> things = ThingsThatAreForSomething();
    EXPECT_GT(things.size(), 20u);
    for (auto& [thing, column] : things) {
      const std::string name = Format("{0}, which {1} has", {thing, column});
      const sandbox::Need need = sandbox::StillOfUse(p, thing);
      EXPECT_FALSE(need.why.empty())
          << name << ": if the column gives or only shows items, or needs them again and again, add it to "
          << "tests/content/columns.txt. Otherwise its feature says how many are needed: When(ThingOffered, ...)";
      if (need.most >= sandbox::Need::Always) continue;
      auto instead = ConfigManager::Get<InsteadCfgLoader>()->GetConfig(thing);
      EXPECT_TRUE(instead) << name << ": instead_cfg has what such a prize becomes then";
      for (const CompoundItem& other : instead ? instead->Things : std::vector<CompoundItem>())
        EXPECT_GE(sandbox::StillOfUse(p, other.id).most, sandbox::Need::Always)
            << name << " becomes what he may have no use for either";
    }
  });
}

// Items for a function are of no use before it opens.
TEST_F(NeedsTest, NobodyIsSoldWhatIsForLater) {
  constexpr int soulPiece = 20285027, whetstone = 20340011, hatOfRankEight = 20000501, pawForABeast = 20296143,
                tornPage = 2181000, featherForWings = 20000322, silk = 20210066, trialPass = 20291992,
                errandTicket = 20291991, wordOfACart = 20291993, lantern = 20291983, plainKey = 20291981;
  const std::map<int, std::vector<int>> thingsFromLevel = {{5, {carrots}}, {12, {featherForWings}},
      {14, {trialPass, errandTicket}}, {16, {wordOfACart}}, {17, {lantern, plainKey}}, {18, {tornPage}}, {54, {wetEgg}},
      {34, {pawForABeast}}, {60, {silk}}, {100, {seal}}};
  const auto mayBuy = [&](int thing) {
    bool may = false;
    With([&](sandbox::Player& p) { may = sandbox::StillToBuy(p, thing).most > 0; });
    return may;
  };
  for (auto& [level, things] : thingsFromLevel) {
    Say("set Level " + std::to_string(level - 1));
    for (int thing : things) EXPECT_FALSE(mayBuy(thing)) << thing;
    Say("set Level " + std::to_string(level));
    for (int thing : things) EXPECT_TRUE(mayBuy(thing)) << thing;
    With([&](sandbox::Player& p) {
      for (int thing : things) EXPECT_GT(sandbox::StillOfUse(p, thing).most, 0) << thing << ": he keeps it";
    });
  }
  EXPECT_FALSE(mayBuy(whetstone)) << "it refines good pieces alone";
  Say("wear " + std::to_string(hatOfRankEight));
  EXPECT_TRUE(mayBuy(whetstone));
  EXPECT_FALSE(mayBuy(soulPiece));
  Say("set TransferProfessionLevel 3");
  EXPECT_TRUE(mayBuy(soulPiece));
}

TEST_F(NeedsTest, WhoeverHasWhatAThingGivesNeedsNoOther) {
  Say("open all");
  With([](sandbox::Player& p) {
    auto needs = [&](int thing) { return sandbox::StillOfUse(p, thing).most; };
    EXPECT_EQ(needs(swordPage), 0) << "everybody knows the first style";
    EXPECT_EQ(needs(bladePage), 10);
    EXPECT_EQ(needs(20210001), INT64_MAX) << "of potions one never has enough";
    EXPECT_EQ(sandbox::StillToBuy(p, milk).most, 0) << "nobody drinks it yet";
    constexpr int claws = 20000181;
    EXPECT_GT(sandbox::StillToBuy(p, claws).most, 0);
    sandbox::SendLetter(p, "letter_auction", "letter_auction", {{claws, 1}});
    EXPECT_EQ(sandbox::StillToBuy(p, claws).most, 0) << "a pair waits in a letter";
    const auto changes = std::to_array<std::pair<int, std::function<void()>>>({
        {plaque, [&] { Titles::Of(p).Put({.title = 101}); }},
        {snowPaper, [&] { p.Record("ActiveSkinRec").Add({20402001, p.world.Now()}); }},
        {basket, [&] { p.Set(prop::baby_step, 1); }},
        {scroll, [&] { p.Record("faction_skill_rec").Add({1001, 110121, 1, 0, 10, ""}); }},
    });
    for (auto& [thing, gain] : changes) {
      EXPECT_EQ(needs(thing), 1) << thing;
      gain();
      EXPECT_EQ(needs(thing), 0) << thing;
    }
    constexpr int eveningPaper = 20287033;  // this look ends after a week
    p.Record("ActiveSkinRec").Add({20402003, p.world.Now()});
    EXPECT_EQ(needs(eveningPaper), sandbox::Need::Always);
    EXPECT_EQ(sandbox::StillToBuy(p, eveningPaper).most, 0);
    EXPECT_EQ(sandbox::StillToBuy(p, milk).most, needs(milk));
    EXPECT_GT(needs(milk), 100);
    p.Set({{"baby_step", 3}, {"baby_level", 20}, {"baby_exp", 60}});
    EXPECT_EQ(needs(milk), 2) << "she has nearly grown up";
    p.Set({{"baby_step", 4}, {"baby_level", 1}, {"baby_exp", 0}});
    EXPECT_EQ(needs(milk), 0);
    // each level of the lock takes its own kind of stones, and three of one kind make one of the next
    p.Set({{"love_lock", 28}, {"llock_exp", 30}});
    for (auto [stone, count] : {std::pair(brightStone, 13), {brightStone - 1, 39}, {brightStone - 2, 117}})
      EXPECT_EQ(needs(stone), count) << stone;
    p.Set({{"love_lock", 30}, {"llock_exp", 0}});
    EXPECT_EQ(needs(brightStone - 2), 0);
    // one ally isn't here yet, and the others have had enough
    constexpr int tea = 20272022, letter = 20287069;
    const int64_t forAll = needs(tea);
    for (int view : {16, 17})
      for (auto& [slot, ally] : p.Bag(view).Items()) ally->Set(prop::Level, 1000);
    EXPECT_GT(forAll, needs(tea));
    EXPECT_GT(needs(tea), 50);
    EXPECT_EQ(needs(letter), 1);
    constexpr int shed = 19;
    p.Bag(shed).Put(bladePage, 4);
    EXPECT_EQ(needs(bladePage), 6) << "what waits among his finds is his already";
    EXPECT_EQ(needs(wetEgg), 3);
    Dragons::Of(p).Add({.dragon = 20501002, .level = 1, .unlocked = 1});
    EXPECT_EQ(needs(wetEgg), 0);
    for (int thing : {carrots, seal}) EXPECT_GT(needs(thing), 100) << thing;
    sandbox::GiveMount(p, 40);
    p.Set(prop::GradeID, lastGrade);
    for (int thing : {carrots, seal}) EXPECT_EQ(needs(thing), 0) << thing;
  });
}

TEST_F(NeedsTest, SuchAPrizeBecomesSomethingElseAndTheMarketKeepsIt) {
  Say("set GoldCoin 1000");
  With([](sandbox::Player& p) {
    sandbox::Give(p, {{swordPage, 3}});
    EXPECT_EQ(p.Bag().Count(swordPage), 0);
    EXPECT_EQ(p.Bag().Count(practicePage), 6);
    sandbox::Give(p, {{bladePage, 8}});
    sandbox::Give(p, {{plaque, 1}, {plaque, 1}});
    EXPECT_EQ(p.Bag().Count(plaque), 1) << "the second one can't be used";
  });
  constexpr int swordPages = 22018, bladePages = 22021;  // offers of the shop
  Command(CLIENT_CUSTOMMSG_STORE_BUY, {swordPages, 1});
  Command(CLIENT_CUSTOMMSG_STORE_BUY, {bladePages, 3});  // only two are missing
  With([](sandbox::Player& p) { EXPECT_EQ(p.Get(prop::GoldCoin), 1000); });
  Command(CLIENT_CUSTOMMSG_STORE_BUY, {bladePages, 2});
  With([](sandbox::Player& p) {
    EXPECT_EQ(p.Get(prop::GoldCoin), 990);
    EXPECT_EQ(p.Bag().Count(bladePage), 10);
  });
}

TEST_F(NeedsTest, WhoeverFightsOnReachesTheFourthStageAndLearnsWhatItPromises) {
  constexpr int last = 369, method = 120004;
  double toNext = 0;
  With([&](sandbox::Player&) { toNext = ConfigManager::Get<LevelExpUpgradeLoader>()->GetUpgradeExp(last); });
  Say("set TransferProfessionLevel 3");
  Say("set Level " + std::to_string(last));
  for (int step = 0; step < 12; ++step) {
    With([&](sandbox::Player& p) { p.Set(prop::PlayerExp, int64_t(toNext) - 1); });
    Command(CLIENT_CUSTOMMSG_FOUR_TRANSFER_SOUL_ACTIVE);
  }
  With([&](sandbox::Player& p) {
    EXPECT_EQ(p.Get(prop::TransferSoul), 12);
    sandbox::GainExperience(p, int64_t(toNext));
    EXPECT_EQ(p.Get(prop::Level), last + 1);
  });
  Command(CLIENT_CUSTOMMSG_REQ_OPEN_FOUR_TRANSFER);
  With([](sandbox::Player& p) {
    EXPECT_EQ(p.Get(prop::TransferProfessionLevel), 4);
    EXPECT_GE(p.Record("faction_combination_active_rec").Find(0, method), 0);
  });
}

// The Strawwarden has moved away after the story. The third stage of the profession needs that monster once more.
TEST_F(NeedsTest, WhoeverHasToHuntAFoeOfTheStoryAgainFindsIt) {
  constexpr int strawwarden = 6102, lastWithHim = 123, hunt = 6301;
  auto isThere = [&] {
    bool found = false;
    With([&](sandbox::Player& p) {
      for (auto& who : p.scene->Objects()) found |= who->configId == strawwarden && !who->Get(prop::Dead);
    });
    return found;
  };
  With([](sandbox::Player& p) { CompletedTasks::Of(p).Add({.task = lastWithHim}); });
  Say("scene 1002");
  Until([&] { return GameItemUtil::GetMainSceneId() == 1002 && !isThere(); });
  With([](sandbox::Player& p) { sandbox::Quests(p).Accept(hunt); });
  EXPECT_TRUE(isThere());
  Say("kill npc:6102");
  EXPECT_FALSE(isThere());
}

TEST_F(NeedsTest, GuildTasksOfVipsGoOnByThemselves) {
  Hears(SERVER_CUSTOMMSG_AUTO_GUILD_TASK, [&] { Say("vip 4"); });
}
