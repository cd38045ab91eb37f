// Tables about growth, with repeated and missing rows, and beyond their last row.
#include "tables/boss_info.h"
#include "tables/heart_methods.h"
#include "tables/magic_books.h"
#include "tables/meridians.h"
#include "tables/mounts.h"
#include "tables/style_growth.h"
#include "tables/talents.h"
#include "tables/transfers.h"
#include "tests/core/tables.h"

namespace {
struct StyleGrowth : testing::Test {
  Tables tables;
  template <class T>
  static Ref<T> Get() {
    return ConfigManager::Get<T>();
  }
};

TEST_F(StyleGrowth, TheLowestPlaceIsTrainedForAsLongAsItCanBePaid) {
  std::string rows = "ID\tLevel\tExpendPractice\tExpendSilver\n";
  for (int place = 1; place <= 5; ++place)
    for (int level = 1; level <= 6; ++level) rows += Format("{0}\t{1}\t10\t100\n", {place, level});
  tables.Add("skill_slot_level_cfg", rows + "1\t1\t999\t999\n");
  Tables::Load();
  auto plan = [](std::vector<int> levels, int64_t silver, int practice) {
    float silverSum = 0, practiceSum = 0;
    Get<SkillSlotLevelCfgLoader>()->GetAllCost(silver, practice, levels, silverSum, practiceSum);
    std::string text = Format("{0} {1}:", {practiceSum, silverSum});
    for (int level : levels) text += " " + std::to_string(level);
    return text;
  };
  EXPECT_EQ(plan({3, 2, 2, 5, 1}, 250, 25), "20 200: 3 3 2 5 2");
  EXPECT_EQ(plan({1, 1, 1, 1, 1}, 99, 1000), "0 0: 1 1 1 1 1");
  EXPECT_EQ(plan({5, 6, 6, 6, 6}, 10000, 1000), "10 100: 6 6 6 6 6") << "the last level has no price";
}

TEST_F(StyleGrowth, CostsNodesAndStepsAreFound) {
  tables.Add("tricks_consume_cfg",
      "TricksID\tSkillID\tNumber\titemIdList\titemNumList\n1001\t11\t1\t5;6\t2;"
      "1\n1001\t11\t2\t5\t4\n1001\t12\t1\t7\t1\n");
  tables.Add("genius_main_cfg", "ID\tCombineType\tGeniusType\n1\t3\t2\n2\t3\t2\n3\t4\t2\n9\t3\t1\n");
  tables.Add("genius_expend_cfg", "ID\tExpendCurrency\n1\t3,200;5,2\n");
  tables.Add("pulse_strong_cfg", "ID\tLevel\tUpItem\n1\t1\t5,2,0.05;6,1\n1\t1\t\n");
  tables.Add("heart_method_cfg", "Heart_Method\tTricks_1\tTricks_2\tTricks_3\n7\t1001\t-1\t1003\n");
  tables.Add("magic_book_level_cfg", "ID\tLevel\tCapitalNum\n7\t0\t1\n7\t1\t2\n7\t1\t9\n");
  tables.Add("role_transfer_cfg", "ID\tTaskIDList\tGetAttackSkillList\n0\t\t\n1\t6101,6102;6103\t110101,1\n3\t\t\n");
  tables.Add("transfer_show_cfg", "TricksID\tAction\n1002\t5\n1001\t6\n");
  tables.Add("mount_skill_cfg", "ID\tSkillID\tNextSkillID\n1\t0\t501\n1\t501\t502\n1\t502\t502\n");
  tables.Add("bossclone_fight_cfg", "ID\tPageType\n1\t3\n2\t0\n3\t1\n4\t3\n");
  Tables::Load();

  auto costs = Get<TricksConsumeCfgLoader>();
  EXPECT_EQ(costs->GetConfigByNum(11, 1)->Cost(), (std::vector<std::pair<int, int>>{{5, 2}, {6, 1}}));
  EXPECT_FALSE(costs->GetConfigByNum(11, 3) || costs->GetConfigByNum(13, 1));
  EXPECT_EQ(costs->GetConsumeItemIDList(1001), (std::vector<int>{5, 6, 7}));

  auto talents = Get<GeniusSkillLoader>()->GetGenuisDataByType(2);
  ASSERT_EQ(talents.size(), 2u);
  EXPECT_EQ(talents[0].second->size(), 2u) << "the steps of a node, without those of another tree";
  EXPECT_EQ(Get<GeniusExpendLoader>()->GetValue(1)->Cost(), (std::vector<std::pair<int, int>>{{-3, 200}, {5, 2}}));

  const auto help = Get<PulseStrongLoader>()->GetConfig(1, 1)->RateItems();
  ASSERT_EQ(help.size(), 1u) << "of two rows the first, and only whole entries";
  EXPECT_EQ(help[0].add_rate, "5%");
  EXPECT_EQ(Get<HeartMethodCfgLoader>()->GetConfig(7)->TrickList, (std::vector<int>{1001, 0, 1003, 0}));
  EXPECT_EQ(Get<MagicBookLevelCfgLoader>()->GetMaxMagicBookLevelByID(7), 1);
  EXPECT_EQ(Get<MagicBookLevelCfgLoader>()->GetMagicBookLevelByIdAndLevel(7, 1)->CapitalNum, 2);

  auto stages = Get<TransferProfessionCfgLoader>();
  EXPECT_EQ(stages->MaxLevel, 3);
  EXPECT_EQ(stages->GetTransferProfessionCfg(1)->TaskIDList, (std::vector<std::vector<int>>{{6101, 6102}, {6103}}));
  EXPECT_EQ(stages->GetTransferProfessionAttackSkill(3).at(0).skillID, 110101) << "those of an earlier stage";
  EXPECT_EQ(Get<TransferShowCfgLoader>()->Getcfg(1004)->Action, 5) << "the first of all";

  auto skills = Get<MountSkillCfgLoader>();
  EXPECT_EQ(skills->GetSkillMaxLevel(501), 2);
  EXPECT_EQ(skills->GetConfig(501, 0)->SkillID, 0);
  EXPECT_EQ(skills->GetConfig(502, 3)->SkillID, 502);

  auto bosses = Get<BossCloneLoader>();
  EXPECT_EQ(bosses->GetConfigByPageType(3).size(), 2u);
  EXPECT_TRUE(bosses->GetConfigForModel(2) && !bosses->GetConfigForModel(1));
  EXPECT_EQ(bosses->GetPageTypes().at(1)->ID, 3);
  Ref<BossInfo> boss = BossInfo::CreateBossInfo(bosses->GetConfigByID(1));
  EXPECT_TRUE(boss && !boss->Rule() && boss->DropID().empty() && boss->DropsFor(400));
}
}  // namespace
