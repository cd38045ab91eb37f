#include <gtest/gtest.h>

#include <cstring>
#include <filesystem>

#include "core/config/language_pack.h"
#include "core/config/panel_tables.h"
#include "packer/pack.h"
#include "platform/device/files.h"
#include "platform/device/folders.h"
#include "tables/items.h"
#include "tests/core/tables.h"

struct PackedTables : testing::Test {
  std::string folder = testing::TempDir() + "packed_tables";
  PackOptions options{folder + "/content", folder + "/files"};

  PackedTables() {
    std::filesystem::remove_all(folder);
    for (const char* kind : {"tables", "texts", "packaged", "documents", "sandbox"}) {
      std::filesystem::create_directories(options.content);

      std::filesystem::copy(
          "content/" + std::string(kind), options.content + "/" + kind, std::filesystem::copy_options::recursive);
    }
  }
  ~PackedTables() override { Scene::Stop(); }
};

TEST_F(PackedTables, AreWhatTheGameLoads) {
  ASSERT_EQ(PackAll(options), 0) << CountedLogs().lastError;
  Folders::SetData(folder);
  Tables::Load();
  EXPECT_TRUE(Files::Exists(options.out + "/clientConfig.json"));
  EXPECT_NE(ConfigManager::Get<LanguagePackLoader>()->GetConfig("LoadingTips_20"), "");
  EXPECT_TRUE(ConfigManager::Get<LoadingMessageCfgLoader>()->GetRandomCfg());
  EXPECT_TRUE(ConfigManager::Get<LevelonePanelCfgLoader>()->isLevelonePanel("BackpackPanel"));
}

TEST_F(PackedTables, MustFitTheirLoaders) {
  Files::Write(options.content + "/texts/more.tsv", "hello\tHello\nhello\tagain\n");
  EXPECT_EQ(PackAll(options), 1);
  EXPECT_EQ(CountedLogs().lastError,
      "content/texts/more.tsv:2: the key \"hello\" stands in content/texts/more.tsv:1, too: "
      "the new one takes another name");
  Files::Write(options.content + "/texts/more.tsv", "");
  Files::Write(options.content + "/tables/preload_panel_cfg.tsv", "Name\tMaxDepth\nCityUIPanel\tdeep\n");
  EXPECT_EQ(PackAll(options), 1);
  EXPECT_EQ(CountedLogs().lastError, "content/tables/preload_panel_cfg.tsv:2: MaxDepth: \"deep\" is no number");
}

TEST_F(PackedTables, AreMadeWithAllThatIsRight) {
  const auto add = [&](const char* file, const char* text) { Files::Write(options.content + "/" + file, text); };
  add("tables/more/item_main_cfg.tsv", "ID\tDropIndex\tMaxAmount\n20219001\t?\t7\nx\t\t7\n20210001\t\t7\n");
  add("tables/more/language_of_nobody.tsv", "ID\n1\n");
  add("texts/more.tsv", "no text\nnew_text\t{no_cfg 1 Price} silver\n");
  add("documents/nowhere.xml", "<a/>");
  EXPECT_EQ(PackAll(options), 1);
  Folders::SetData(folder);
  Tables::Load();
  const auto items = ConfigManager::Get<ItemMainCfgLoader>();
  ASSERT_TRUE(items->GetConfig(20219001));
  EXPECT_EQ(items->GetConfig(20219001)->DropIndex, ItemMainCfg().DropIndex);
  EXPECT_EQ(items->GetConfig(20219001)->MaxAmount, 7);
  EXPECT_FALSE(items->GetConfig(0));
  EXPECT_NE(items->GetConfig(20210001)->MaxAmount, 7);  // the first of two stays
  EXPECT_EQ(ConfigManager::Get<LanguagePackLoader>()->GetConfig("new_text"), "? silver");
  EXPECT_TRUE(ConfigManager::Get<LoadingMessageCfgLoader>()->GetRandomCfg());

  add("tables/more/item_main_cfg.tsv", "ID\tDropIndex\tMaxAmount\n20219001\t?\t8\n");  // beside an older bundle
  EXPECT_EQ(PackAll(options), 1);
  Scene::Stop();
  Tables::Load();
  EXPECT_EQ(ConfigManager::Get<ItemMainCfgLoader>()->GetConfig(20219001)->MaxAmount, 8);
}

// Each with what stands in a column and can't be.
TEST_F(PackedTables, TellOfWhatCannotStandThere) {
  struct {
    const char *file, *lines, *mistake;
  } cases[] = {
      {"store_cfg", "ID\tItemID\tSellValue\n99\t20210099\t5\n", "there is no thing \"20210099\"; the nearest is"},
      {"store_cfg", "ID\tItemID\tSellValue\n99\t20210001\t\n", "SellValue: a price is missing"},
      {"store_cfg", "ID\tItemID\tSellValue\n99\tHealth Potion\t5\n", "\"Health Potion\" goes by its number, 20210001"},
      {"tobestrong_cfg", "ID\tlanguage\n99\tadvice_of_nobody\n", "there is no text \"advice_of_nobody\""},
      {"task_rewardspack_cfg", "ID\tItem\n6306\t0_20210001_1;0_20210099_2\n", "there is no thing \"20210099\""},
      {"task_rewardspack_cfg", "ID\tItem\n6306\t0_-99_1\n", "there is no currency \"99\" in capital_cfg"},
      {"hyperlinkevent_cfg", "ID\tType\tArgs\n99001\t6\t1099\n", "there is no scene \"1099\" in scenes"},
      {"hyperlinkevent_cfg", "ID\tType\tArgs\n99001\t2\t1001,5,5,5\n", "there is no npc \"1001\""},
      {"title_main_cfg", "TitleID\tUsePropID\n999\t1011\n", "there is no text \"title_name_999\""},
      {"achievement_main_cfg", "ID\tConditionType\n99001\tlevel\n",
          "ConditionType: \"level\" is none of 0 Points, 1 Level"},
      {"formula_cfg", "ID\tUpgradeValue0\n99001\t99910\n", "there is no trait \"999\" in role_pro_cfg"},
      {"active_main_cfg", "ID\tNeedLevel\n99001\t998\n", "NeedLevel: nobody reaches level 998"},
      {"level_upgrade_exp_cfg", "ID\n5\n", "\"5\" stands in content/tables/level_upgrade_exp_cfg.tsv"},
      {"item_main_cfg", "ID\n", ""},
      // values
      {"active_award_cfg", "ID\tItemAmount\n99\t-1\n", "ItemAmount: \"-1\" is below 0"},
      {"active_award_cfg", "ID\tItemAmount\n99\t99999999999\n", "ItemAmount: \"99999999999\" is too large"},
      {"drop_main_cfg", "ID\tListProp\n99001\t8\n", "ListProp: \"8\" is too much: 1 is the most"},
      {"task_define_cfg", "ID\tDefineType\n600\t77\n", "DefineType: \"77\" is none of 14 (a level)"},
      {"card_clone_main_cfg", "ID\tBeginTime\n99\t25:30\n", "BeginTime: \"25:30\" is no time"},
      {"active_time_cfg", "ID\tBeginTime\tEndTime\n99\t11:50\t11:30\n", "EndTime: \"11:30\" isn't after BeginTime"},
      {"drop_list_cfg", "ID\tDrop\n99001\t20210025\n", "Drop: \"20210025\" has other parts"},
      {"composite_item_cfg", "FunctionID\tNeedItemList\n99\t20300011,1,20300012,1\n",
          "NeedItemList: \"20300011,1,20300012,1\" has other parts"},
      {"drop_list_cfg", "ID\tDrop\n99001\t20210025;1\n", "Drop: between its entries stands \",\""},
      {"composite_item_cfg", "FunctionID\tGetItem\tNeedItemList\n99\t20300011\t20300012,1\n",
          "20300011 leads back to 20300012"},
      // the form of tables, whose second line has the columns here
      {"store_cfg", "#\nID\tSellValue\n99\t5\n", "the column \"ItemID\" is missing"},
      {"store_cfg", "#\nID\tItmID\n99\t5\n", "store_cfg has no column \"ItmID\"; the nearest is \"ItemID\""},
      {"store_cfg", "#\nID\tItemID\tID\n99\t20210001\t5\n", "the column \"ID\" stands there twice"},
      {"store_cfg", "#\nID,ItemID\n99,20210001\n", "columns stand between tabs, not commas"},
      {"store_cfg", "ID\tItemID\tSellValue\n99\t20210099\n", "a cell is missing: 2 for 3 columns"},
      {"npc_attack_cfg", "ID\n20210001\n", "\"20210001\" stands in content/tables/item_main_cfg.tsv:4, too"},
  };
  for (auto& [file, lines, mistake] : cases) {
    const std::string added = options.content + "/tables/more/" + file + ".tsv";
    Files::Write(added, lines);
    EXPECT_EQ(PackAll(options), *mistake ? 1 : 0) << lines;
    const std::string expected = "content/tables/more/" + std::string(file) + ".tsv:2: " + mistake;
    EXPECT_TRUE(!*mistake || CountedLogs().lastError.starts_with(expected)) << CountedLogs().lastError;
    std::filesystem::remove(added);
  }
}

TEST_F(PackedTables, TellOfWhatWouldStopTheGame) {
  struct {
    const char *file, *right, *wrong, *mistake;
  } cases[] = {
                                                                      // in that line, unless it names another
      {"tables/level_upgrade_exp_cfg.tsv", "\n3\t", "\n#\t", ":7: level 3 is missing"},
      {"tables/guides/guide_main_cfg.tsv", "\n101\t103", "\n101\t100", "101 leads back to 100"},
      {"tables/tasks/task_main_cfg.tsv", "\n203\t2\t3", "\n203\t2\t1",
          "task 203 is a hunt without prey: it has no row in task_hunt_cfg"},
      {"tables/forge/composite_item_cfg.tsv", "\t2\tname_20300013", "\t1\tname_20300013",
          "List: \"1\" stands in content/tables/forge/composite_item_cfg.tsv:3, too"},
      {"tables/season_pass/item_main_cfg.tsv", "\t22020", "\t",
          "20210094 is money, and HrefEvent says no way to come by it"},
      {"texts/tasks.tsv", "\nevent_task_94\t{0}", "\nevent_task_94\t{0",
          "\"{0: \" is no gap that is filled: these are written \"{0}\""},
      {"texts/tasks.tsv", "\nevent_task_94\t{0}", "\nevent_task_94\t{3}",
          "nothing fills \"{3}\" in such a task: it has 3, from \"{0}\" on"},
      {"texts/tasks.tsv", "\nevent_task_94\t", "\nevent_task_94\tNew\t",
          "a tab stands within the text, and shows as a wide gap"},
      {"texts/tasks.tsv", "\nevent_task_94\t", "\nevent_task_94\tZ\xFCrich ",
          "a letter can't be read here: save the file as UTF-8"},
      {"packaged/announcements.xml", "2026-02-10", "2026-02-30", "there is no day 2026-02-30"},
      {"documents/rule/others.bundle/trials.xml", "exe_finish", "exe_finsih",
          "nobody knows the step exe_finsih; the nearest is \"exe_finish\""},
      {"documents/rule/others.bundle/trials.xml", "interval=\"180000\"", "interval=\"\"",
          "interval: \"\" is no number"},
      {"documents/rule/rule.bundle/rule_list.json", "]", "", ":3: \"]\" is missing behind this"},
  };
  for (auto& [file, right, wrong, mistake] : cases) {
    const std::string whole = options.content + "/" + file, text = Files::Read(whole);
    const size_t at = text.find(right);
    Files::Write(whole, std::string(text).replace(at, std::strlen(right), wrong));
    EXPECT_EQ(PackAll(options), 1);
    const auto line = 1 + std::count(text.begin(), text.begin() + long(at) + (*right == '\n'), '\n');
    const std::string where = *mistake == ':' ? "" : ":" + std::to_string(line) + ": ";
    EXPECT_EQ(CountedLogs().lastError, "content/" + std::string(file) + where + mistake);
    Files::Write(whole, text);
  }
}

TEST_F(PackedTables, ServersMayHaveStepsAndRowsOfTheirOwn) {
  const auto add = [&](const char* to, const char* before, const char* added) {
    const std::string file = options.content + "/" + to, text = Files::Read(file);
    const size_t at = *before ? text.find(before) : text.size();
    ASSERT_NE(at, text.npos);
    Files::Write(file, std::string(text).insert(at, added));
  };
  add("documents/rule/others.bundle/trials.xml", "<exe_finish", R"(<exe_echo loud="1" /><exe_finish ID="9" success="" />
      <object_define_configid config="Scene.Temp0" /><rule_buff EffectID="3100005;3200102" Stun="true" />)");
  add("tables/role/routine_master_cfg.tsv", "", "1001\t2\t10150\n");  // a style's second level
  Files::Write(options.content + "/tables/more/achievement_main_cfg.tsv",
      "ID\tConditionType\tConditionArgs\n99001\t28\t5,3\n");  // of a kind that nobody here counts
  EXPECT_EQ(PackAll(options), 0) << CountedLogs().lastError;
}

TEST_F(PackedTables, TakeTheRowsOfEachFeature) {
  auto add = [&](const char* file, const char* text) {
    std::filesystem::create_directories(std::filesystem::path(options.content + "/tables/" + file).parent_path());
    Files::Write(options.content + "/tables/" + file, text);
  };
  add("lamps/preload_panel_cfg.tsv", "Name\nLampPanel\n");
  add("bells/preload_panel_cfg.tsv", "MaxDepth\tName\n4\tBellPanel\n");
  ASSERT_EQ(PackAll(options), 0) << CountedLogs().lastError;
  Folders::SetData(folder);
  Tables::Load();
  auto panels = ConfigManager::Get<PreloadPanelCfgLoader>();
  EXPECT_TRUE(panels->GetConfig("LampPanel"));
  EXPECT_EQ(panels->GetConfig("BellPanel")->MaxDepth, 4);

  add("lamps/mount_skin_cfg.tsv", "ID\tName\n7\tlamp\n");
  add("bells/mount_skin_cfg.tsv", "Name\tID\nbell\t6\nbig bell\t7\n");
  EXPECT_EQ(PackAll(options), 1);
  EXPECT_EQ(CountedLogs().lastError,
      "content/tables/lamps/mount_skin_cfg.tsv:2: \"7\" stands in content/tables/bells/mount_skin_cfg.tsv:3, too: "
      "the new one takes another name");
}
