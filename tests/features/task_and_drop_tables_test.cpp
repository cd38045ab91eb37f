// The goals and rewards of quests, and the contents of drops.
#include "tables/drops.h"
#include "tables/inspirations.h"
#include "tables/recipes.h"
#include "tables/task_steps.h"
#include "tests/core/tables.h"

TEST(TaskTables, SplitWhatPeopleWriteAndChooseByLevel) {
  Tables tables;
  tables.Add("task_rewardspack_cfg", "ID\tCapital\tItem\n1\t3,5000000000\t0_1001_5;2_1002_1\n2\t\t\n");
  tables.Add("task_talk_cfg", "ID\tPosition\n1\t10,0.5,20,90\n2\t\n");
  tables.Add("allocation_exp_cfg", "ID\tLevelSection\tFormula\n7\t100\tF1\n7\t200\tF2\n");
  tables.Add("inspire_main_cfg", "Index\tCost\n1\ta\n3\tb\n5\tc\n");
  ConfigManager::CreateInstance();
  Tables::Load();

  auto rewards = ConfigManager::Get<TaskRewardsPackCfgLoader>();
  EXPECT_EQ(rewards->GetConfig(1)->itemLongCount, 5'000'000'000);
  EXPECT_EQ(rewards->GetConfig(1)->itemCfg.at(1).cfg, 1002);
  EXPECT_FALSE(rewards->GetConfig(2)->hasItem);
  auto talks = ConfigManager::Get<TaskTalkCfgLoader>();
  EXPECT_EQ(Vec3(talks->GetConfig(1)->pos), Vec3(10, 0.5, 20));
  EXPECT_EQ(talks->GetConfig(1)->orient, 90);
  EXPECT_EQ(Vec3(talks->GetConfig(2)->pos), Vec3(0));

  auto formulas = ConfigManager::Get<AllocationExpCfgLoader>();
  for (auto [level, formula] : {std::pair(1, "F1"), {100, "F1"}, {101, "F2"}, {200, "F2"}, {5000, "F2"}})
    EXPECT_EQ(formulas->GetFormula(7, level), formula) << level;
  EXPECT_EQ(formulas->GetFormula(8, 1), "0");
  auto prices = ConfigManager::Get<InspireMainCfgLoader>();
  for (auto [count, cost] : {std::pair(0, "a"), {2, "b"}, {5, "c"}, {9, "c"}})
    EXPECT_EQ(prices->GetValue(count)->Cost, cost) << count;
}

TEST(DropTables, JoinTheListsOfADrop) {
  Tables tables;
  tables.Add("drop_list_cfg", "ID\tDrop\tProf\n10\t1001,2,1002,1,1003\t1\n10\t1004,1\t2\n11\t1005,3\t0\n");
  tables.Add("drop_main_cfg", "ID\tListID\n1\t10\n1\t99\n1\t11\n2\t99\n");
  tables.Add("common_eventdrop_cfg", "ID\tDropID\tDropItem\tDropHuoBi\n5\t77\t1006,5,1007\t2,100\n");
  ConfigManager::CreateInstance();
  Tables::Load();
  auto drops = ConfigManager::Get<DropMainCfgLoader>();
  const std::vector<DropItem> items = drops->GetDropItems(1).value();
  ASSERT_EQ(items.size(), 4u);
  EXPECT_EQ(items[2].Prof, 2);
  EXPECT_EQ(items[3].ItemID, 1005);
  EXPECT_TRUE(drops->GetDropItems(2)->empty());
  EXPECT_FALSE(drops->GetDropItems(3));
  EXPECT_EQ(drops->GetIdByItemID(1005), 1);

  const std::vector<DropItem> event = ConfigManager::Get<CommonEventDropCfgLoader>()->GetDropItems(5).value();
  ASSERT_EQ(event.size(), 2u);
  EXPECT_EQ(event[1].ItemID, -2);
  EXPECT_EQ(event[1].Count, 100);
}

TEST(Recipes, AreReplacedInPlaceAndFoundByWhatTheyMake) {
  Tables tables;
  tables.Add("composite_item_cfg",
      "FunctionID\tList\tGetItem\tRate\n1\t1\t500\t10\n1\t2\t501\t20\n1\t1\t502\t30\n2\t1\t501\t40\n");
  tables.Add("composite_equip_cfg", "FunctionID\tList\tType\tGetItem\n3\t1\t1\t600\n3\t1\t2\t601\n3\t1\t1\t602\n");
  ConfigManager::CreateInstance();
  Tables::Load();
  auto items = ConfigManager::Get<CompsiteItemCfgLoader>();
  EXPECT_EQ(items->GetCfgByFunctionIDAndList(1, 1)->Rate, 30);
  EXPECT_EQ(items->GetConfig(1)->front().GetItem, 502);
  EXPECT_EQ(items->GetCfgByGetItem(501)->Rate, 40);
  EXPECT_FALSE(items->GetCfgByGetItem(700));
  auto equipment = ConfigManager::Get<CompositeEquipCfgLoader>();
  EXPECT_EQ(equipment->Find(3, 1, 1)->GetItem, 602);
  EXPECT_FALSE(equipment->Find(3, 2, 1));
}
