#include <gtest/gtest.h>

#include <cstring>
#include <filesystem>

#include "core/config/language_pack.h"
#include "core/config/panel_tables.h"
#include "packer/pack.h"
#include "platform/device/files.h"
#include "platform/device/folders.h"
#include "tests/core/tables.h"

struct PackedTables : testing::Test {
  std::string folder = testing::TempDir() + "packed_tables";
  PackOptions options{folder + "/content", folder + "/files"};

  PackedTables() {
    std::filesystem::remove_all(folder);
    for (const char* kind : {"tables", "texts", "packaged", "documents"}) {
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
      "content/texts/more.tsv:2: the key \"hello\" stands in content/texts/more.tsv:1 already");
  Files::Write(options.content + "/texts/more.tsv", "");
  Files::Write(options.content + "/tables/more/store_cfg.tsv", "ID\tItemID\n99\t20219999\n");
  Files::Write(options.content + "/tables/more/capital_cfg.tsv", "ID\tlanguage\n99\tcapital_of_nobody\n");
  EXPECT_EQ(PackAll(options), 1);
  EXPECT_EQ(CountedLogs().lastError, "content/tables/more/capital_cfg.tsv:2: there is no text capital_of_nobody");
  std::filesystem::remove_all(options.content + "/tables/more");
  Files::Write(options.content + "/tables/preload_panel_cfg.tsv", "Name\tMaxDepth\nCityUIPanel\tdeep\n");
  EXPECT_EQ(PackAll(options), 1);
  EXPECT_EQ(CountedLogs().lastError, "content/tables/preload_panel_cfg.tsv:2: MaxDepth: \"deep\" is no whole number");
}

TEST_F(PackedTables, TellOfWhatWouldStopTheGame) {
  struct { const char *file, *right, *wrong, *mistake; } cases[] = {
      {"tables/level_upgrade_exp_cfg.tsv", "\n3\t", "\n#\t", ":6: level 3 is missing"},
      {"tables/guides/guide_main_cfg.tsv", "\n101\t103", "\n101\t100", ":4: 100 leads back to itself"},
      {"documents/rule/others.bundle/trials.xml", "exe_finish", "exe_finsih",
          ":16: nobody knows the step exe_finsih"},
      {"documents/rule/others.bundle/trials.xml", "interval=\"180000\"", "interval=\"\"",
          ":14: interval: \"\" is no number"},
      {"documents/rule/rule.bundle/rule_list.json", "]", "", ":3: it can't be read on from here"},
  };
  for (auto& [file, right, wrong, mistake] : cases) {
    const std::string whole = options.content + "/" + file, text = Files::Read(whole);
    Files::Write(whole, std::string(text).replace(text.find(right), std::strlen(right), wrong));
    EXPECT_EQ(PackAll(options), 1);
    EXPECT_EQ(CountedLogs().lastError, "content/" + std::string(file) + mistake);
    Files::Write(whole, text);
  }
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
      "content/tables/lamps/mount_skin_cfg.tsv:2: \"7\" stands in content/tables/bells/mount_skin_cfg.tsv:3 already");
}
