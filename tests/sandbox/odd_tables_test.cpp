// Tables with nonsense only affect what they are about. The server keeps running.
#include <gtest/gtest.h>

#include <array>
#include <filesystem>

#include "base/text.h"
#include "platform/device/files.h"
#include "properties/cards.h"
#include "records/gains.h"
#include "records/skills.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/tasks/quests.h"
#include "sandbox/server/sandbox_server.h"
#include "sandbox/world/needs.h"
#include "sandbox/world/world.h"
#include "tests/sandbox/wire_client.h"

namespace sandbox {
namespace fs = std::filesystem;

// Returns a copy of the game's content in which `what` is replaced in one file.
static std::string Content(const std::string& file, const std::string& what, const std::string& with) {
  const std::string folder = testing::TempDir() + "odd_content";
  fs::remove_all(folder);
  fs::create_directory(folder);
  for (auto& part : fs::directory_iterator("content"))
    if (file.starts_with(part.path().filename().string() + "/"))
      fs::copy(part, folder / part.path().filename(), fs::copy_options::recursive);
    else fs::create_symlink(fs::absolute(part), folder / part.path().filename());
  const std::string text = Files::Read(folder + "/" + file), changed = ReplaceAll(text, what, with);
  EXPECT_NE(text, changed) << what;
  Files::Write(folder + "/" + file, changed);
  return folder;
}

// Li plays on a server with such tables.
struct OddWorld {
  OddWorld(const std::string& file, const std::string& what, const std::string& with)
      : server({.games = 1, .content = Content(file, what, with)}) {
    li.Login("li", "my secret");
    li.Create("Li");
    EXPECT_TRUE(li.Enter("Li"));
  }
  SandboxServer server;
  WireClient li{server.Port()};
};

TEST(OddTables, HammersThatComeBackWithoutAPauseLetPlayersIn) {
  OddWorld odd(
      "tables/cards/system_cfg.tsv", "cardclone_Hammer_intervaltime\t5", "cardclone_Hammer_intervaltime\tsoon");
}

// Without that line, each character would lose what it is about: here the whole bag, the level, or all friends.
TEST(OddTables, TheServerNamesALineThatCharactersNeedAndDoesNotStart) {
  struct Mistake {
    std::string file, what, with;
  };
  for (const Mistake& made :
      {Mistake{"views", "\n6\t300\t", "\n6\t300o\t"}, Mistake{"views", "\n6\t300\tthe bag\n", "\n6\t300\tthe bag\t\n"},
          Mistake{"properties", "\nLevel\tint+\t", "\nLevel\titn+\t"},
          Mistake{"records", "\nfriend_rec\towner\tstring name", "\nfriend_rec\towner\tstrng name"}}) {
    const std::string file = "sandbox/" + made.file + ".tsv", text = Files::Read("content/" + file);
    const auto line = 2 + std::count(text.begin(), text.begin() + std::ptrdiff_t(text.find(made.what)), '\n');
    std::string told;
    try {
      SandboxServer({.games = 1, .content = Content(file, made.what, made.with)});
    } catch (const std::exception& error) { told = error.what(); }
    EXPECT_NE(told.find(Format("{0}:{1}: ", {file, int64_t(line)})), told.npos) << made.with << told;
  }
}

// Otherwise the files of all characters would be set aside as damaged.
TEST(OddTables, TheServerDoesNotStartWithoutWhatEveryCharacterHas) {
  const std::string data = testing::TempDir() + "odd_world";
  fs::remove_all(data);
  {
    SandboxServer server({.games = 1, .data = data});
    server.With([](World& world) { world.accounts.Create("li", 0, "Li", 1, 0); });
  }
  const std::string role = data + "/roles/" + std::to_string(FirstGuid + 1) + ".json", before = Files::Read(role);
  for (auto& [file, what, with] : {std::array<std::string, 3>{"properties", "\nAccount\t", "\nAcount\t"},
           std::array<std::string, 3>{"roles", "Level=", "Levle="}}) {
    EXPECT_THROW(SandboxServer({.games = 1, .content = Content("sandbox/" + file + ".tsv", what, with), .data = data}),
        std::exception)
        << file;
    EXPECT_TRUE(Files::Exists(role) && Files::Read(role) == before) << file;
  }
}

// Each of two stones can be made of the other.
TEST(OddTables, RecipesInACircleAreAskedOnce) {
  constexpr int stone = 20310002, brightStone = 20310003;
  SandboxServer server({.games = 1,
      .content = Content("tables/forge/composite_item_cfg.tsv", "\t20310001,3", Format("\t{0},3", {brightStone}))});
  server.With([](World& world) {
    world.accounts.Create("li", 0, "Li", 1, 0);
    Player& p = *world.accounts.Role("Li");
    for (int thing : {stone, brightStone}) {
      const Need need = StillOfUse(p, thing);
      EXPECT_NE(need.why, "");
      EXPECT_GT(need.most, 0);
      EXPECT_LT(need.most, Need::Always);
    }
  });
}

// An update has removed the second of four gifts.
TEST(OddTables, AGiftThatNoTableHasMakesWayForTheNext) {
  OddWorld odd("tables/system_cfg.tsv", ";6,20000130,1;", ";6,29999991,1;");
  odd.server.Say("set Level 10");
  odd.server.With([](World& world) {
    Player& p = *world.accounts.Role("Li");
    for (int gift = 0; gift < 3; ++gift) Answer(p, TakeNewcomerGift::Number, Args(std::vector<Variant>()));
    EXPECT_EQ(p.Bag().Count(20000150), 1);
    EXPECT_EQ(p.Get(prop::CurEquipGiveLevel), 15);
  });
}

// The game has asked Li which way to go. An update removes the one that Li then chooses.
TEST(OddTables, TheStoryGoesOnByTheWayThatIsLeft) {
  OddWorld odd("tables/tasks/task_main_cfg.tsv", "\n97\t", "\n# 97\t");
  for (const char* words : {"set GuideID 0", "set Level 40", "story over 96", "choose 96 97 98"}) odd.server.Say(words);
  odd.server.With([](World& world) {
    Player& p = *world.accounts.Role("Li");
    Answer(p, ChooseStoryWay::Number, Args(std::vector<Variant>{96, 0}));
    EXPECT_TRUE(Quests(p).IsCompleted(96));
    EXPECT_TRUE(Quests(p).IsAccepted(98) || PreparedTasks::Has(p, 98));
  });
}

// The second level of the second skill once took a page that an update has removed.
TEST(OddTables, AStyleIsResetAsAWhole) {
  constexpr int style = 1001, price = 50, pages = 20285021;
  OddWorld odd("tables/role/tricks_consume_cfg.tsv", "\t1001\t110112\t1\t20285021,2\t20285021\t2",
      "\t1001\t110112\t1\t29999991,2\t29999991\t2");
  odd.server.With([](World& world) {
    Player& p = *world.accounts.Role("Li");
    p.Set(prop::GoldCoin, price);
    auto skills = StyleSkills::Of(p);
    for (int row = 0; row < skills.Count(); ++row)
      if (skills[row].style == style) skills.Set(row, &StyleSkills::level, 2);
    const auto raised = [&] {
      int count = 0;
      for (const StyleSkills& skill : skills) count += skill.level > 1;
      return count;
    };
    const int before = raised();
    Answer(p, ResetStyle::Number, Args(std::vector<Variant>{style}));
    EXPECT_GT(before, 1);
    EXPECT_EQ(raised(), 0);
    EXPECT_EQ(p.Bag().Count(pages), 2 * (before - 1));
    EXPECT_EQ(p.Get(prop::GoldCoin), 0);
  });
}
}  // namespace sandbox
