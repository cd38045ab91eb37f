// The tables of activities, with documents like those of the server.
#include <filesystem>

#include "base/log.h"
#include "platform/device/files.h"
#include "platform/device/folders.h"
#include "tables/activity_deals.h"
#include "tables/activity_rewards.h"
#include "tables/activity_shows.h"
#include "tables/daily_activities.h"
#include "tables/festival_party.h"
#include "tests/core/tables.h"

namespace {
// A test adds tables as text and documents of activities as bytes under the activity's ID, and
// only then calls Load. The folder is emptied before each test, because documents that another
// test wrote there would count as fetched ones.
struct ActivityTables : testing::Test {
  Tables tables;
  const std::string folder = testing::TempDir() + "activities";
  ActivityTables() {
    std::filesystem::remove_all(folder);
    Folders::SetData(folder);
  }
  static Ref<PloyMenuLoader> Menu() { return ConfigManager::Get<PloyMenuLoader>(); }
  static void Load() {
    ConfigManager::CreateInstance();
    Tables::Load();
  }
  // A space follows each ID, the last one too, so results can be joined as they are.
  static std::string Ids(const PloyMenuLoader::Activities& activities) {
    std::string ids;
    for (auto& activity : activities) ids += std::to_string(activity->ActivityId) + " ";
    return ids;
  }
  static std::string Text(const std::vector<int>& numbers) {
    std::string text;
    for (int number : numbers) text += std::to_string(number) + " ";
    return text;
  }
};

TEST_F(ActivityTables, FetchedActivitiesGoBeforeThoseOfTheMenu) {
  // The text after the semicolon holds a backslash and an n, which the loader turns into a line
  // break. Activities 1 and 5 have 1 in column o and come from GetData. Those with 6 come from
  // GetOpenServerActInfo.
  tables.Add("localMenu",
      "b\tt\to\tn\tm\ty\n"
      "1\t7\t1\tOne\tphoto;two\\nlines\t1,2,9\n2\t7\t6\tTwo\t\t1,5,9\n3\t7\t6\tThree\t\t2,1,3,"
      "4\n4\t60\t1\tFour\t\t\n5\t57\t1\tFive\t\t\n");
  for (const char* id : {"1", "2", "3", "5"}) tables.bytes[id] = "<Table><Row a='1'/></Table>";
  Load();
  EXPECT_EQ(Ids(Menu()->GetData()), "1 5 ") << "a template that nobody knows is left out";
  EXPECT_EQ(Ids(Menu()->GetOpenServerActInfo()), "3 2 ");
  Ref<INewActivityXmlLoader> one = Menu()->GetActivityXMLLoader(1);
  EXPECT_EQ(one->Photo + "|" + one->TextWord.at(0) + "|" + one->iconName, "photo|two\nlines|");
  // The days "1,2,9" of activity 1 give 2 as GoingDay and 9 as CloseDay. Activity 3 has four
  // numbers, "2,1,3,4", and its shop values are the first two.
  EXPECT_EQ(Text({int(one->openType), one->GoingDay, one->CloseDay}), "1 2 9 ");
  EXPECT_EQ(
      Text({int(Menu()->GetServerActInfo(3)->openTypeShop), Menu()->GetServerActInfo(3)->GoingDylineDayShop}), "2 1 ");
  ResetLogCounts();
  // The first call returns null, so the second one runs too. Both ask for the same unknown ID, but
  // only one error is logged.
  EXPECT_FALSE(Menu()->GetActivityXMLLoader(8) || Menu()->GetActivityXMLLoader(8));
  EXPECT_EQ(CountedLogs().errors, 1);

  auto write = [&](const std::string& name, const std::string& text) {
    Files::Write(Folders::Files() + "/s1/Config/Activity/" + name + ".xml", text);
  };
  write("ployMenu",
      "<Table><Row b='1' t='57' o='1' n='New' y='1,1,1'/><Row b='2' t='7' o='6' n='Other' y='1,0,1'/><Row b='9' t='7' "
      "o='1'/></Table>");
  write("1", "<Table><Row a='1' c='30'/></Table>");
  write("2", "<Table/>");
  // A server name that leads out of the folder fetches nothing, so the count is 0.
  Menu()->activityServer = "../../etc";
  Menu()->ReLoad();
  EXPECT_EQ(Menu()->GetActivityCount(), 0);
  Menu()->activityServer = "s1";
  Menu()->ReLoad();
  EXPECT_EQ(Menu()->GetActivityCount(), 2) << "9 has no document";
  // The fetched activity 1 replaces the one of the menu, so its ID appears once. In both lists the
  // fetched activity comes first: 1 before 5 and 2 before 3.
  EXPECT_EQ(Ids(Menu()->GetData()) + Ids(Menu()->GetOpenServerActInfo()), "1 5 2 3 ");
  // Activity 1 had template 7 in the menu and has 57 now, so its loader is of another class after
  // the reload.
  EXPECT_EQ(Menu()->GetActivityXMLLoader(1).As<activity_template_57Loader>()->GetActivityRow(1)->actvityData, "30");
  EXPECT_EQ(one->MenuName, "One") << "an open panel keeps what it shows";
}

TEST_F(ActivityTables, ConditionsHaveRewardsDaysAndParts) {
  tables.Add("localMenu", "b\tt\to\n5\t7\t1\n6\t57\t1\n7\t102\t1\n8\t19\t1\n");
  // The row 5001 occurs twice with different days and buttons. Rewards are separated by semicolons
  // and their parts by underscores. With three parts the second is the config ID, with four it is
  // the third: "1_0_2002_3" is 3 pieces of 2002 for job 1.
  tables.bytes["5"] =
      "<Table>"
      "<Row a='5001' b='1,7' g='1' c='99_1001_5;1_0_2002_3;0_300_1' s='0_300_1' d='2,99_A'/><Row a='5002' b='2' g='1' "
      "d='2,1_B;0_C'/>"
      "<Row a='5003' b='3' g='2'/><Row a='5004' b='76'/><Row a='5005' b='78'/><Row a='5006' b='4' e='x'/><Row a='6000' "
      "b='9'/>"
      "<Row a='5001' b='1,7' g='3' c='99_1001_5;1_0_2002_3;0_300_1' d='2,1_B' t='key,12'/></Table>";
  tables.bytes["6"] = "<Table><Row a='6001' c='10'/><Row a='6002' c='20'/><Row a='6003' c='10'/></Table>";
  tables.bytes["7"] = "<Table><Row a='1' n='3,1' c='50'/><Row a='2' n='3,2' c='90'/><Row a='3' n='4,1'/></Table>";
  Load();
  auto conditions = Menu()->GetActivityXMLLoader(5).As<activity_template_7Loader>();
  auto row = conditions->GetActivityRow(5001);
  ASSERT_EQ(row->itemInfoList.size(), 3u);
  EXPECT_EQ(
      Text({row->itemInfoList[1].jobChoose, row->itemInfoList[1].configid, row->itemInfoList[1].number}), "1 2002 3 ");
  // The later row has g='3' and t='key,12', which join to "312".
  EXPECT_EQ(row->dayTime + row->ShowButtonList.at(1), "312") << "of two rows the later one counts";
  // Of the three rewards, those marked 99 and 0 are for this player and the one marked 1 isn't.
  // The rewards of the first call are checked after the second call, so they mustn't share a list
  // with it.
  auto rewards = conditions->GetRewardByProf(5001), shown = conditions->GetShowItemList(5001);
  EXPECT_EQ(rewards.size(), 2u) << "one is for others";
  EXPECT_EQ(rewards[1].configid, 300) << "a second question leaves the first answer as it is";
  EXPECT_TRUE(conditions->GetRewardByProf(1).empty());
  // In "2,1_B;0_C" the model for 0 is C. The later row 5001 names a model only for 1, and row 1
  // doesn't exist, so both give an empty text.
  EXPECT_EQ(
      conditions->GetShowModel(5002) + "|" + conditions->GetShowModel(5001) + "|" + conditions->GetShowModel(1), "C||");
  // No row has kind 79. The loader puts it in for others.
  EXPECT_EQ(Text(conditions->GetSamllActivityType(5)), "1 3 79 ");
  EXPECT_EQ(conditions->GetSevenDic().at("1").size(), 2u);
  auto states = conditions->GetActivityStateRows();
  // Eight rows hold seven IDs. The later row 5001 takes the place of the earlier one, so it is
  // still the first.
  EXPECT_EQ(states.size(), 7u);
  EXPECT_EQ(states[0]->dayTime, "3");

  // The kind 10 occurs in two rows but is listed once.
  EXPECT_EQ(Text(Menu()->GetActivityXMLLoader(6)->GetSamllActivityType(6)), "10 20 ");
  auto wheel = Menu()->GetActivityXMLLoader(7).As<activity_template_19Loader>();
  // The first number in n is the VIP level. Two rows have level 3, and the second of them needs
  // 90. A level without rows gives an empty list, not an error.
  EXPECT_EQ(wheel->GetCfgByVIPLevel(3).at(1)->needValue, 90);
  EXPECT_TRUE(wheel->GetCfgByVIPLevel(5).empty());
  EXPECT_FALSE(Menu()->GetActivityXMLLoader(8)) << "the wheel is number 102 there";
}

// Values that the other templates calculate from their rows.
TEST_F(ActivityTables, RewardsDealsAndShowsAnswerByTheirRows) {
  const std::pair<int, const char*> documents[] = {{1, "<Row a='1' n='1,100' r='5,0' t='30,5'/>"},
      {2, "<Row a='7' c='12:00,14:30'/><Row a='3' c='20:00'/>"}, {3, "<Row a='1' b='5' t='2'/><Row a='2' b='4,10'/>"},
      {9, "<Row a='1' c='1_5_100;99_6_7'/><Row a='2' c='99_5_200'/><Row a='3' t='1'/>"},
      {11, "<Row a='1' b='1'/><Row a='2' b='3'/><Row a='3' b='1'/><Row a='4' b='4'/>"},
      {12, "<Row a='1' r='2' e='50'/><Row a='2' c='99_8_3;99_9_1'/>"}, {15, "<Row a='1' b='10'/><Row a='1' b='20'/>"},
      {16, "<Row a='1' b='1'/><Row a='2' b='2'/><Row a='3' b='1'/>"},
      {51, "<Row a='1' c='1,30' r='2,2'/><Row a='2' r='0,1'/><Row a='3' r='0,2'/>"},
      {59, "<Row a='5' b='party_draw'/>"}, {101, "<Row a='1' c='2_0_5001'/>"}};
  std::string menu = "b\tt\to\n";
  for (auto& [id, rows] : documents) {
    // The same number is used as ID and as template, so loader(9) below is the activity with
    // template 9.
    menu += Format("{0}\t{0}\t1\n", {id});
    tables.bytes[std::to_string(id)] = "<Table>" + std::string(rows) + "</Table>";
  }
  tables.Add("localMenu", menu);
  Load();
  auto loader = [](int id) { return Menu()->GetActivityXMLLoader(id); };

  // Each pair is split at its comma: n='1,100' gives the daily numbers for one person and for the
  // whole server, and t='30,5' gives level and VIP level.
  auto collect = loader(1).As<activity_template_1Loader>()->GetCollectAct(1);
  EXPECT_EQ(Text({collect->DailyPerson(), collect->DailyAllServer(), collect->AllPerson(), collect->level(),
                collect->vipLevel()}),
      "1 100 5 30 5 ");
  auto timed = loader(2).As<activity_template_2Loader>();
  // The times keep the order of the document, so the second entry is row 3 with "20:00", although
  // row 7 comes before it. The second time of row 7 is "14:30", and its part after the colon is
  // "30".
  EXPECT_EQ(timed->GetTime(10002).at(1).at(0) + timed->GetActivityRow(7)->TimeParts(1).at(1), "20:0030");
  EXPECT_TRUE(timed->GetTime(10003).empty());
  auto ranks = loader(3).As<activity_template_3Loader>();
  // A single number such as "5" is also the right end of its range. "4,10" gives 4 and 10.
  EXPECT_EQ(Text({ranks->GetActivityRow(1)->RangeRight(), ranks->GetActivityRow(2)->RangeLeft(),
                ranks->GetActivityRow(2)->RangeRight()}),
      "5 4 10 ");
  auto fund = loader(9).As<activity_template_9Loader>();
  // The gold is the sum over the rows for item 5, 100 + 200. The 7 pieces of item 6 don't count.
  EXPECT_EQ(Text({fund->GetGoldCount(), fund->GetServerumber()->activityId, int(fund->GetRewardByProf(1).size())}),
      "300 3 2 ");
  auto points = loader(11).As<activity_template_11Loader>();
  // Column b sorts the rows: the two with 1 are draws and the one with 3 is a conversion. The row
  // with 4 doesn't get into the list of ranks.
  EXPECT_EQ(Text({int(points->GetActivitydrawList().size()), int(points->GetActivityrankList().size()),
                points->GetActivityConvertList().at(0)->activityId}),
      "2 0 2 ");
  auto chest = loader(12).As<activity_template_12Loader>()->GetItemIDList();
  ASSERT_EQ(chest.size(), 1u) << "the draw itself is no prize";
  // The second row offers two items, but only its first, 3 pieces of item 8, is in the list.
  EXPECT_EQ(Text({chest[0].id, chest[0].count}), "8 3 ");
  auto paid = loader(15).As<activity_template_15Loader>();
  // Here both rows with the same ID are kept, and the search by ID returns the earlier one, unlike
  // the conditions of template 7.
  EXPECT_EQ(Text({int(paid->GetActRows().size()), paid->GetRowByID(1)->Condition}), "2 10 ");
  EXPECT_EQ(loader(16).As<activity_template_16Loader>()->GetActivityStateRows(1).at(1)->activityId, 3);
  auto kinds = loader(51).As<activity_template_51Loader>();
  // The second number in r is the kind. The rows have 2, 1 and 2, so the kinds are 2 and 1 in
  // order of appearance, and two rows belong to kind 2.
  EXPECT_EQ(Text(kinds->GetSamllActivityType(51)) +
          Text({int(kinds->GetActivityRows(2).size()), int(kinds->GetActivityRows(7).size())}),
      "2 1 2 0 ");
  auto parts = loader(59).As<activity_template_59Loader>();
  // The names must match in case, and an unknown name gives 0.
  EXPECT_EQ(Text({parts->GetIDByName("party_draw"), parts->GetIDByName("Party_draw")}), "5 0 ");
  auto rare = loader(101).As<activity_template_101Loader>()->GetActivityRow(1);
  EXPECT_EQ(Text({rare->GetProf(), rare->Configid()}), "2 5001 ");
}

TEST_F(ActivityTables, DailyOnesAreFoundByIdAndByType) {
  tables.Add("active_time_cfg", "ID\tType\tOpenDays\n1\t4\t0,x,6\n2\t4\t\n");
  tables.Add("active_main_cfg", "ID\tBtnArgs\n1\tForgePanel,2,3\n2\t\n");
  tables.Add("active_overview_cfg", "ID\tActivity\n1\t11,12\n2\t\n");
  Load();
  auto timed = ConfigManager::Get<ActiveTimeCfgLoader>();
  // GetConfig searches by type and GetValue by ID. Both rows have type 4, and the later one is
  // returned.
  EXPECT_EQ(timed->GetConfig(4)->ID, 2);
  // A day that isn't a number becomes -1 and keeps its place in the list.
  EXPECT_EQ(Text(timed->GetValue(1)->openDays), "0 -1 6 ");
  EXPECT_FALSE(timed->GetValue(4) || timed->GetConfig(1));
  auto daily = ConfigManager::Get<ActiveMainCfgLoader>()->GetConfig(1);
  // The first argument is kept apart from the others, so index 1 of the rest is "3".
  EXPECT_EQ(daily->btnArgs + daily->btnOtherArgs.at(1), "ForgePanel3");
  auto calendar = ConfigManager::Get<ActiveOverviewCfgLoader>();
  EXPECT_EQ(calendar->GetActivities(1)->size(), 2u);
  // An empty cell gives an empty list, but an ID without a row gives null. Callers have to tell
  // the two apart.
  EXPECT_TRUE(calendar->GetActivities(2)->empty());
  EXPECT_FALSE(calendar->GetActivities(3));
}
// The first row of a group gives its range of world levels. Only the first group that fits is used, even if an entry is
// missing there.
TEST_F(ActivityTables, FestivalsGoByTheLevelOfTheWorld) {
  tables.Add("party_draw_cfg",
      "GroupID\tID\tLevel\tItem\tCost\n1\t1\t1,50\t99_7_1\t30\n1\t2\t60,70\t1_8_2\t30\n2\t3\t51,99\t0_5_9_3\t40\n");
  tables.Add("party_rank_cfg",
      "GroupID\tID\tCostMin\tRank\tLevel\tItem\n1\t1\t500\t1,1\t1,50\t99_7_1\n2\t2\t300\t2,9\t1,50\t99_8_1\n");
  tables.Add("party_quest_cfg",
      "TypeID\tActvityID\tNeedPoint\tLevel\tItem\n1\t2\t0\t\t\n2\t0\t20\t1,50\t99_7_1;1_8_1\n2\t0\t50\t51,99\t99_7_"
      "1\n3\t1\t1\t1,99\t\n");
  Load();
  auto draw = ConfigManager::Get<PartyDrawCfgLoader>();
  // Level 65 lies within "60,70", but that is the second row of group 1 and doesn't count. Group 1
  // goes from 1 to 50, so group 2 with 51 to 99 is used, and its cost is 40.
  EXPECT_EQ(draw->GetCfgByLevel(65)->front().Cost, 40);
  EXPECT_FALSE(draw->GetCfgByLevel(100));
  EXPECT_EQ(draw->GetRewardBySexAndLevel(1, 30).size(), 2u);
  // The item marked 99 is for both sexes, the one marked 1 isn't for sex 0.
  EXPECT_EQ(draw->GetRewardBySexAndLevel(0, 30).size(), 1u);
  EXPECT_EQ(draw->GetRewardBySexAndLevel(0, 60)[0].configid, 9) << "of four parts the second says nothing";

  auto ranks = ConfigManager::Get<PartyRankCfgLoader>();
  EXPECT_EQ(ranks->GetCfgByLevelAndRank(30, 1)->CostMin, 500);
  // Both groups fit level 30, but only group 1 is searched. It has rank 1 alone, so rank 2 isn't
  // found, although group 2 covers ranks 2 to 9.
  EXPECT_FALSE(ranks->GetCfgByLevelAndRank(30, 2));

  auto quests = ConfigManager::Get<PartyQuestCfgLoader>();
  EXPECT_EQ(quests->GetTaskList().size(), 1u);
  // The upper end of a range belongs to it: level 50 gets the reward for "1,50" and not the one
  // for "51,99".
  ASSERT_EQ(quests->GetRewardList(50).size(), 1u);
  EXPECT_EQ(ForSex(quests->GetRewardList(50)[0]->itemInfoList, 0).size(), 1u);
  // The world level is at least 1, so 0 still falls into a range that begins at 1.
  EXPECT_EQ(WorldLevelOf(0), 1);
}
}  // namespace
