// Tables for the growth of companions, mounts and runes.
#include "tables/growth.h"
#include "tables/mounts.h"
#include "tables/properties.h"
#include "tables/runes.h"
#include "tests/core/tables.h"

TEST(GrowthTables, AnswerForLevelsBetweenAndBeyondTheirRows) {
  Tables tables;
  tables.Add(
      "common_growth_upgrade_cfg", "ID\tLevel\tUpgradeType\tSkill\n5\t1\t1\t0\n5\t2\t2\t1\n5\t2\t9\t1\n5\t3\t2\t1\n");
  tables.Add("common_growth_level_cfg", "UpLevelID\tLevel\tUpgradeExp\n1\t20\tc\n1\t1\ta\n1\t10\tb\n");
  tables.Add("common_growth_skill_cfg", "ID\tSkillID\tActiveID\n7\t0\t\n7\t701\t30,2\n");
  tables.Add("mount_skill_cfg", "ID\tSkillID\tNextSkillID\n3\t0\t501\n3\t501\t502\n3\t502\t502\n");
  tables.Add("mount_up_cfg", "ID\tNextRankID\n9\t8\n8\t0\n");
  tables.Add("level_upgrade_exp_cfg", "ID\tUpgradeExp\n5\t1000\n6\t2000\n7\t4000\n");
  tables.Add("upgrade_exp_cfg", "ID\tLevel\tUpExp\n1\t10\ta\n1\t20\tb\n");
  ConfigManager::CreateInstance();
  Tables::Load();

  auto growth = ConfigManager::Get<CommonGrowthUpgradeCfgLoader>();
  EXPECT_EQ(growth->GetConfig(5, 2)->UpgradeType, 2) << "the first row of a level counts";
  EXPECT_EQ(growth->GetConfig(5, 0)->UpgradeType, 0);
  EXPECT_EQ(growth->MaxCount(5), 3);
  EXPECT_EQ(growth->GetUnLockSkill(5)->size(), 2u);
  EXPECT_FALSE(growth->GetUnLockSkill(6));

  auto levels = ConfigManager::Get<CommonGrowthLevelCfgLoader>();
  EXPECT_EQ(levels->GetConfig(1, 0)->UpgradeExp, "a");
  EXPECT_EQ(levels->GetConfig(1, 5)->UpgradeExp, "b");
  EXPECT_FALSE(levels->GetConfig(1, 25));

  auto skills = ConfigManager::Get<CommonGrowthSkillCfgLoader>();
  EXPECT_FALSE(skills->GetSkillByIDAndLevel(7, 0)->HasItem);
  EXPECT_EQ(skills->GetSkillByIDAndLevel(7, 1)->ItemCount, 2);
  EXPECT_FALSE(skills->GetSkillByIDAndLevel(7, 2));

  auto mountSkills = ConfigManager::Get<MountSkillCfgLoader>();
  EXPECT_EQ(mountSkills->GetSkillMaxLevel(501), 2);
  EXPECT_EQ(mountSkills->GetConfig(501, 0)->SkillID, 0);
  EXPECT_EQ(mountSkills->GetConfig(502, 3)->NextSkillID, 502);
  EXPECT_TRUE(ConfigManager::Get<MountUpCfgLoader>()->IsMax(8));
  EXPECT_FALSE(ConfigManager::Get<MountUpCfgLoader>()->IsMax(9));

  auto experience = ConfigManager::Get<LevelExpUpgradeLoader>();
  EXPECT_EQ(experience->GetAchieveExp(5, 100, 7, 50), 2950);
  EXPECT_EQ(experience->GetAchieveExp(5, 100, 5, 300), 200);
  EXPECT_EQ(experience->GetUpgradeExp(7), 4000);
  auto bands = ConfigManager::Get<UpgradeExpLoader>();
  EXPECT_EQ(bands->GetConfig(1, 10)->UpExp, "a");
  EXPECT_EQ(bands->GetConfig(1, 11)->UpExp, "b");
  EXPECT_FALSE(bands->GetConfig(1, 21));
}

TEST(RuneTables, GroupRunesByColourAndKnowWhatFollowsFromOthers) {
  Tables tables;
  tables.Add("rune_main_cfg", "ID\tType\tColor\n1\t2100\t2\n2\t2100\t1\n3\t2080\t2\n4\t2100\t2\n");
  tables.Add("second_convert_prop", "ID\tSrcPropName\tDesPropName\n1\tStr\tAtk\n");
  ConfigManager::CreateInstance();
  Tables::Load();
  auto runes = ConfigManager::Get<RuneMainCfgLoader>();
  ASSERT_EQ(runes->needInfoDic.size(), 1u);
  EXPECT_EQ(runes->needInfoDic.at(2).back()->ID, 4);

  Ref<NetObject> rune = New<NetObject>();
  auto derived = ConfigManager::Get<SecondConvertPropCfgLoader>();
  EXPECT_FALSE(derived->IsConvertProperty(rune, "Atk"));
}
