#include <gtest/gtest.h>

#include <cstring>
#include <filesystem>

#include "core/config/language_pack.h"
#include "core/config/panel_tables.h"
#include "packer/pack.h"
#include "platform/device/files.h"
#include "platform/device/folders.h"
#include "tables/client_system.h"
#include "tables/drops.h"
#include "tables/functions.h"
#include "tables/items.h"
#include "tables/properties.h"
#include "tables/tricks.h"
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
  void Add(const std::string& file, const char* text) const { Files::Write(options.content + "/" + file, text); }

  std::string Doubt() const {  // returns the last warning of the packer, or ""
    ResetLogCounts();
    EXPECT_EQ(PackAll(options), 0) << CountedLogs().lastError;
    return CountedLogs().lastWarning;
  }
  std::string Mistake() const {
    ResetLogCounts();
    EXPECT_EQ(PackAll(options), 1);
    return CountedLogs().lastError;
  }
  struct Finding {
    const char *table, *lines, *finding;  // `finding` is reported for the second line
  };
  void ExpectFinding(const Finding& each, const std::function<std::string()>& find) const {
    const std::string file = "tables/more/" + std::string(each.table) + ".tsv";
    Add(file, each.lines);
    const std::string found = find();
    EXPECT_TRUE(found.starts_with("content/" + file + ":2: " + each.finding)) << each.lines << found;
    std::filesystem::remove(options.content + "/" + file);
  }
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
  Add("texts/more.tsv", "hello\tHello\nhello\tagain\n");
  EXPECT_EQ(Mistake(),
      "content/texts/more.tsv:2: the key \"hello\" is already used in content/texts/more.tsv:1. Choose another");
  Add("texts/more.tsv", "hello\tHello\n");
  Add("tables/preload_panel_cfg.tsv", "Name\tMaxDepth\nCityUIPanel\tdeep\n");
  EXPECT_EQ(Mistake(), "content/tables/preload_panel_cfg.tsv:2: MaxDepth: \"deep\" is not a whole number");
}

TEST_F(PackedTables, AreMadeWithAllThatIsRight) {
  Add("tables/more/item_main_cfg.tsv", "ID\tDropIndex\tMaxAmount\n20219001\t?\t7\nx\t\t7\n20210001\t\t7\n");
  Add("tables/more/language_of_nobody.tsv", "ID\n1\n");
  Add("texts/more.tsv", "no text\nnew_text\t{no_cfg 1 Price} silver\n");
  Add("documents/nowhere.xml", "<a/>");
  EXPECT_EQ(PackAll(options), 1);
  Folders::SetData(folder);
  Tables::Load();
  const auto items = ConfigManager::Get<ItemMainCfgLoader>();
  ASSERT_TRUE(items->GetConfig(20219001));
  EXPECT_EQ(items->GetConfig(20219001)->DropIndex, ItemMainCfg().DropIndex);
  EXPECT_EQ(items->GetConfig(20219001)->MaxAmount, 7);
  EXPECT_FALSE(items->GetConfig(0));
  EXPECT_EQ(items->GetConfig(20210001)->MaxAmount, 7);  // the later of two values counts
  EXPECT_EQ(ConfigManager::Get<LanguagePackLoader>()->GetConfig("new_text"), "? silver");
  EXPECT_TRUE(ConfigManager::Get<LoadingMessageCfgLoader>()->GetRandomCfg());

  Add("tables/more/item_main_cfg.tsv", "ID\tDropIndex\tMaxAmount\n20219001\t?\t8\n");  // overrides an older bundle
  EXPECT_EQ(PackAll(options), 1);
  Scene::Stop();
  Tables::Load();
  EXPECT_EQ(ConfigManager::Get<ItemMainCfgLoader>()->GetConfig(20219001)->MaxAmount, 8);
}

// Rows may share an ID. The loader of their table decides what happens to them.
TEST_F(PackedTables, HoldEachRow) {
  Add("tables/more/system_cfg.tsv", "ID\tDomain\tKey\tValue\n1\tkites\tred\t5\n1\tkites\tblue\t6\n");
  Add("tables/more/client_system_cfg.tsv", "Domain\tKey\tValue\nkites\tred\t7\nkites\tblue\t8\n");
  Add("tables/more/top_icon_cfg.tsv", "ID\tAddres\tRow\tArrange\n1\t10,20\t7\t1\n1\t30,40\t7\t2\n");
  Add("tables/more/tricks_main_cfg.tsv", "TricksID\tFragment\n77\t1\n77\t2\n");
  Add("tables/more/role_pro_cfg.tsv", "ID\tProperty\n9001\tMaxHP\n9002\tMaxHP\n");
  // A table may give the list itself that the packer makes from its source.
  Add("tables/more/dropshow_cfg.tsv", "ID\tdropItems\n9001\t20210001;20210002\n");
  EXPECT_EQ(PackAll(options), 0) << CountedLogs().lastError;
  Folders::SetData(folder);
  Tables::Load();
  EXPECT_EQ(ConfigManager::Get<DropShowLoader>()->GetDrops(9001).size(), 2);
  EXPECT_EQ(SystemValue("kites", "red") + SystemValue("kites", "blue"), "56");
  EXPECT_EQ(ConfigManager::Get<ClientSystemCfgLoader>()->GetSystemConfig("kites", "blue"), "8");
  Vec3 place;
  EXPECT_TRUE(ConfigManager::Get<TopIconCfgLoader>()->GetPosition(7, 1, place));
  EXPECT_TRUE(ConfigManager::Get<TopIconCfgLoader>()->GetPosition(7, 2, place));
  const auto styles = ConfigManager::Get<TricksMainCfgLoader>();
  EXPECT_EQ(styles->GetFramgment(77)->Fragment, 1);
  EXPECT_EQ(styles->GetConfig(77)->Fragment, 2);
  const auto properties = ConfigManager::Get<RolePropCfgLoader>();
  EXPECT_TRUE(properties->GetConfigInfo(9001) && properties->GetConfigInfo(9002));
}

// Errors in cells, with their messages. The table can't be packed.
TEST_F(PackedTables, FailWithWhatCannotBeRead) {
  const Finding cases[] = {
      {"store_cfg", "ID\tItemID\tSellValue\n99\tHealth Potion\t5\n", "ItemID: \"Health Potion\" is not a whole number"},
      {"achievement_main_cfg", "ID\tConditionType\n99001\tlevel\n",
          "ConditionType: \"level\" is not one of 0 Points, 1 Level"},
      {"active_award_cfg", "ID\tItemAmount\n99\t99999999999\n", "ItemAmount: \"99999999999\" is too large"},
      {"fighting_capacity_cfg", "ID\tMul\n9001\t6,5\n", "Mul: \"6,5\" has a comma. Write a point"},
      {"fighting_capacity_cfg", "ID\tMul\n9001\t0,125\n", "Mul: \"0,125\" has a comma. Write a point"},
      // errors in the table's form; here the second line contains the columns
      {"store_cfg", "#\nID\tItmID\n99\t5\n", "store_cfg has no column \"ItmID\"; the nearest is \"ItemID\""},
      {"store_cfg", "#\nID\tItemID\tID\n99\t20210001\t5\n", "the column \"ID\" is there twice"},
      {"store_cfg", "#\nID,ItemID\n99,20210001\n", "separate the columns with tabs, not commas"},
      {"store_cfg", "#\nItemID\n20210001\n", "the column \"ID\" is missing"},
      {"store_cfg", "ID\tItemID\tSellValue\n99\t20210099\n", "this row has 2 cells, but the table has 3 columns"},
  };
  for (const Finding& each : cases) ExpectFinding(each, [this] { return Mistake(); });
}

// Warnings, with their messages. The game can read these cells, but they are probably wrong.
TEST_F(PackedTables, WarnOfWhatLooksWrong) {
  const Finding cases[] = {
      {"store_cfg", "ID\tItemID\tSellValue\n99\t20210099\t5\n", "there is no item \"20210099\"; the nearest is"},
      {"store_cfg", "ID\tItemID\tSellValue\n99\t20210001\t\n", "SellValue: the price is missing"},
      {"store_cfg", "#\nID\tSellValue\n99\t5\n", "the column \"ItemID\" is missing"},
      {"tobestrong_cfg", "ID\tlanguage\n99\tadvice_of_nobody\n", "there is no text \"advice_of_nobody\""},
      {"task_rewardspack_cfg", "ID\tItem\n6306\t0_20210001_1;0_20210099_2\n", "there is no item \"20210099\""},
      {"task_rewardspack_cfg", "ID\tItem\n6306\t0_-99_1\n", "there is no currency \"99\" in capital_cfg"},
      {"hyperlinkevent_cfg", "ID\tType\tArgs\n99001\t6\t1099\n", "there is no scene \"1099\" in scenes"},
      {"hyperlinkevent_cfg", "ID\tType\tArgs\n99001\t2\t1001,5,5,5\n", "there is no npc \"1001\""},
      {"title_main_cfg", "TitleID\tUsePropID\n999\t1011\n", "there is no text \"title_name_999\""},
      {"formula_cfg", "ID\tUpgradeValue0\n99001\t99910\n", "there is no trait \"999\" in role_pro_cfg"},
      {"active_main_cfg", "ID\tNeedLevel\n99001\t998\n", "NeedLevel: there is no level 998"},
      // IDs, and other values that must be unique
      {"level_upgrade_exp_cfg", "ID\n5\n", "ID: \"5\" is already used in content/tables/level_upgrade_exp_cfg.tsv"},
      {"level_upgrade_exp_cfg", "ID\n5 \n", "ID: \"5\" is already used in content/tables/level_upgrade_exp_cfg.tsv"},
      {"level_upgrade_exp_cfg", "ID\tUpgradeExp\n\t5\n", "the ID of this row is missing"},
      {"npc_attack_cfg", "ID\n20210001\n", "ID 20210001 is already used in content/tables/item_main_cfg.tsv:4"},
      {"system_cfg", "Domain\tKey\nHit\tHitTime\n",
          "Key: \"HitTime\" is already used in content/tables/system_cfg.tsv:"},
      // values
      {"active_award_cfg", "ID\tItemAmount\n99\t-1\n", "ItemAmount: \"-1\" is below 0"},
      {"drop_main_cfg", "ID\tListProp\n99001\t8\n", "ListProp: \"8\" is too large: 1 is the most"},
      {"task_define_cfg", "ID\tDefineType\n600\t77\n", "DefineType: \"77\" is not one of 14 (reach a level)"},
      {"card_clone_main_cfg", "ID\tBeginTime\n99\t25:30\n", "BeginTime: \"25:30\" is not a time"},
      {"active_time_cfg", "ID\tBeginTime\tEndTime\n99\t11:50\t11:30\n",
          "EndTime: \"11:30\" must be later than BeginTime"},
      {"drop_list_cfg", "ID\tDrop\n99001\t20210025\n", "Drop: \"20210025\" has the wrong number of parts"},
      {"composite_item_cfg", "FunctionID\tNeedItemList\n99\t20300011,1,20300012,1\n",
          "NeedItemList: \"20300011,1,20300012,1\" has the wrong number of parts"},
      {"drop_list_cfg", "ID\tDrop\n99001\t20210025;1\n", "Drop: separate the entries of \"20210025;1\" with \",\""},
      {"composite_item_cfg", "FunctionID\tGetItem\tNeedItemList\n99\t20300011\t20300012,1\n",
          "20300011 leads back to 20300012"},
      {"composite_item_cfg", "FunctionID\tNeedItemList\n29001\t20300012,1\n",
          "nobody can make this: players keep 20300012 in their bag. Use a FunctionID up to 1000"},
  };
  for (const Finding& each : cases) ExpectFinding(each, [this] { return Doubt(); });
}

TEST_F(PackedTables, WarnOfFilesThatTheGameIgnores) {
  for (const std::string file :
      {"tables/plums.txt", "texts/plums.txt", "sounds/plum.wav", "pictures/plum.jpg", "pictures/item_ui/plum.PNG"}) {
    Add(file, "plum");
    const std::string found = Doubt();
    EXPECT_TRUE(found.starts_with("content/" + file + ": the game ignores this file")) << file << found;
    std::filesystem::remove(options.content + "/" + file);
  }
  // Editors and file managers make these.
  for (const char* file : {"tables/.~lock.plums.tsv#", "texts/plums.tsv~", "pictures/item_ui/.directory"})
    Add(file, "plum");
  EXPECT_EQ(Doubt(), "");
}

TEST_F(PackedTables, TellWhereTheContentIsWrong) {
  struct {
    const char *file, *right, *wrong, *finding;
    bool canBeMade = true;
  } cases[] = {
      // `finding` is in the changed line, unless it names another one
      {"tables/level_upgrade_exp_cfg.tsv", "\n3\t", "\n#\t", ":7: level 3 is missing"},
      {"tables/guides/guide_main_cfg.tsv", "\n101\t103", "\n101\t100", "101 leads back to 100"},
      {"tables/tasks/task_main_cfg.tsv", "\n203\t2\t3", "\n203\t2\t1",
          "quest 203 is a hunt and names no monster: add a row to task_hunt_cfg"},
      {"tables/forge/composite_item_cfg.tsv", "\t2\tname_20300013", "\t1\tname_20300013",
          "List: \"1\" is already used in content/tables/forge/composite_item_cfg.tsv:3. Choose another"},
      {"tables/season_pass/item_main_cfg.tsv", "\t22020", "\t",
          "20210094 is money, and its HrefEvent doesn't say where players get it"},
      {"sandbox/arena/scenes.tsv", "\n21002", "\n21099",
          "players can't enter scene 21099: scene_list_cfg has no \"scene_21099\"; the nearest is \"scene_21001\""},
      {"sandbox/trials/scenes.tsv", "\n19011\t", "\n19099\tinstance\twindow_tower\tstart\tMainID=19011\t\n19011\t",
          "scene 19099 has no name: write the text \"minmap_name_19099\""},
      {"tables/tasks/task_collect_cfg.tsv", "\n122\t20211001,4\t1002", "\n122\t20211001,4\t1003",
          "quest 122 leads nowhere: in content/documents/rule/scene, add an exe_create_npc for Bank Thistleback (6012) "
          "to scene 1003"},
      {"texts/tasks.tsv", "\nevent_task_94\t{0}", "\nevent_task_94\t{0",
          "nothing fills \"{0: \": write a gap as \"{0}\""},
      {"texts/tasks.tsv", "\nevent_task_94\t{0}", "\nevent_task_94\t{3}",
          "nothing fills \"{3}\" here: such a quest has 3 values, from \"{0}\" on"},
      {"texts/tasks.tsv", "\nevent_task_94\t", "\nevent_task_94\tNew\t",
          "the text contains a tab, which players see as a wide gap"},
      {"texts/tasks.tsv", "\nevent_task_94\t", "\nevent_task_94\tZ\xFCrich ",
          "a letter can't be read here: save the file as UTF-8", false},
      {"packaged/announcements.xml", "2026-02-10", "2026-02-30", "there is no day 2026-02-30"},
      {"documents/rule/others.bundle/trials.xml", "exe_finish", "exe_finsih",
          "there is no step exe_finsih; the nearest is \"exe_finish\""},
      {"documents/rule/others.bundle/trials.xml", "interval=\"180000\"", "interval=\"\"",
          "interval: \"\" is not a number"},
      {"documents/rule/rule.bundle/rule_list.json", "]", "", ":3: add \"]\" after this", false},
  };
  for (auto& [file, right, wrong, finding, canBeMade] : cases) {
    const std::string whole = options.content + "/" + file, text = Files::Read(whole);
    const size_t at = text.find(right);
    ASSERT_NE(at, text.npos) << right;
    Files::Write(whole, std::string(text).replace(at, std::strlen(right), wrong));
    const auto line = 1 + std::count(text.begin(), text.begin() + long(at) + (*right == '\n'), '\n');
    const std::string where = *finding == ':' ? "" : ":" + std::to_string(line) + ": ";
    EXPECT_EQ(canBeMade ? Doubt() : Mistake(), "content/" + std::string(file) + where + finding);
    Files::Write(whole, text);
  }
}

TEST_F(PackedTables, MayHoldWhatOtherServersKnow) {
  const auto insert = [&](const char* to, const char* before, const char* added) {
    const std::string file = options.content + "/" + to, text = Files::Read(file);
    const size_t at = *before ? text.find(before) : text.size();
    ASSERT_NE(at, text.npos);
    Files::Write(file, std::string(text).insert(at, added));
  };
  insert(
      "documents/rule/others.bundle/trials.xml", "<exe_finish", R"(<exe_echo loud="1" /><exe_finish ID="9" success="" />
      <object_define_configid config="Scene.Temp0" /><rule_buff EffectID="3100005;3200102" Stun="true" />)");
  insert("documents/rule/others.bundle/buffs.xml", "</root>", R"(<rule_buff BufferIcon="guarded" ID="8330999" />)");
  insert("documents/rule/rule.bundle/rule_list.json", "trials.xml", "far/");  // a folder
  insert("tables/role/routine_master_cfg.tsv", "", "1001\t2\t10150\n");  // the second level of a fighting style
  Add("tables/more/achievement_main_cfg.tsv",
      "ID\tConditionType\tConditionArgs\n99001\t28\t5,3\n");  // a type of achievement that isn't counted here
  Add("tables/more/friendliness_property_cfg.tsv", "Level\tBufferID\n99\t8330999\n");
  Add("tables/more/horcrux_cfg.tsv", "ID\tEnchantmentItem\n99\t20210001,1;20210002,2\n");
  Add("tables/more/cross_controller_cfg.tsv", "ID\tPanel\n1\tBackSelectPanel\n");
  EXPECT_EQ(Doubt(), "");
}

TEST_F(PackedTables, TakeTheRowsOfEachFeature) {
  Add("tables/lamps/preload_panel_cfg.tsv", "Name\nLampPanel\n");
  Add("tables/bells/preload_panel_cfg.tsv", "MaxDepth\tName\n4\tBellPanel\n");
  ASSERT_EQ(PackAll(options), 0) << CountedLogs().lastError;
  Folders::SetData(folder);
  Tables::Load();
  auto panels = ConfigManager::Get<PreloadPanelCfgLoader>();
  EXPECT_TRUE(panels->GetConfig("LampPanel"));
  EXPECT_EQ(panels->GetConfig("BellPanel")->MaxDepth, 4);

  Add("tables/lamps/mount_skin_cfg.tsv", "ID\tName\n7\tlamp\n");
  Add("tables/bells/mount_skin_cfg.tsv", "Name\tID\nbell\t6\nbig bell\t7\n");
  EXPECT_EQ(Doubt(),
      "content/tables/lamps/mount_skin_cfg.tsv:2: ID: \"7\" is already used in "
      "content/tables/bells/mount_skin_cfg.tsv:3. "
      "Choose another");
}
