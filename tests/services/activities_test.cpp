// Activities, from the server's messages to the results for panels.
#include "base/log.h"
#include "core/update/client_config.h"
#include "platform/assets/kinds.h"
#include "platform/device/files.h"
#include "platform/device/folders.h"
#include "platform/device/preferences.h"
#include "properties/opening_days.h"
#include "sandbox/world/game_tables.h"
#include "services/activities/activity_icon.h"
#include "services/activities/new_activity_manage.h"
#include "services/activities/new_activity_version_manage.h"
#include "tests/sandbox/played.h"

namespace {
using Manage = NewActivityManage;

struct ActivitiesTest : PlayedTest {
  std::string heard;  // the changes of activity 1002

  ActivitiesTest() {
    ConfigManager::SetSource(
        [read = sandbox::GameTables("content")](const std::string& bundle, const std::string& name) {
      Ref<TextAsset> asset = New<TextAsset>();
      Guarded([&] { asset->text = read(bundle, name, FindTable(name)); });
      return asset;
    });
    Until([] { return ConfigManager::CreateInstance(), ConfigManager::isDone(); });
    Manage::CreateInstance();
    EnterScene();
    Until([] { return Manage::Instance()->serverOpenDay == 1; });
  }
  ~ActivitiesTest() { ConfigManager::SetSource(nullptr); }

  void EnterScene() {
    PooledList scene{1001};
    GameEventManager::RaiseEvent(GameEventTypes::EnterScene, scene);
    Manage::RegActivityUpdateCallBack(
        1002, {MainPlayer().get(), [this](ActivityUpdateType change, Ref<INewActvity> part, int) {
      heard += std::to_string(int(change)) + (part ? ":" + std::to_string(part->ActivityKey) : "") + " ";
    }});
  }
  static bool RedPoint(int activity = 0, int key = 0) {
    return Manage::IsNeedShowRedPoint(ActivityPos::Welfare, activity, key);
  }
};

TEST_F(ActivitiesTest, OpenMoveOnGiveAndClose) {
  Until([] { return Manage::IsActivityOpen(1002); });  // opened by the calendar
  const Ref<INewActvity> shown = Manage::GetSubActivityInfo(1002, 1002001);
  Say("activity close 1002");
  Until([&] { return heard.ends_with("1 "); });
  heard = "";
  Say("activity open 1002");
  Until([&] {
    return heard.starts_with("0 ") && RedPoint(1002) && Manage::IsNewActivity(1002);
  });  // waits for the gift of the first day
  EXPECT_TRUE(Manage::IsNewActivity(1002) && Manage::HaveNewActivity(ActivityPos::Welfare));
  auto info = INewActvity::GetOpenInfo(1002);
  EXPECT_TRUE(info->startTime <= ServerTimeManager::GetCurrDateTime() && info->endTime < info->GetAwardTime);
  EXPECT_FALSE(INewActvity::GetOpenInfo(77));

  auto parts = Manage::GetSubActivityInfoS(1002);
  ASSERT_EQ(parts->size(), 7u);
  Ref<INewActvity> first = Manage::GetSubActivityInfo(1002, 1002001);
  EXPECT_TRUE(first == shown) << "a panel that has stayed open still has it";
  EXPECT_FALSE(Manage::GetSubActivityInfoS(77)) << "and everything is read again";
  EXPECT_TRUE(parts == Manage::GetSubActivityInfoS(1002) && parts->front() == first);

  Say("activity step 1002 1002002 2");
  EXPECT_TRUE(RedPoint(1002, 1002001));
  Until([&] { return Manage::GetSubActivityInfo(1002, 1002002)->Status == NewActivityStatus::Suc; });
  EXPECT_FALSE(RedPoint(1002, 1002002)) << "the second day has not come yet";

  heard = "";
  Manage::GetNewActivityGift(1002, 1002001);
  Until([&] { return heard == "2:1002001 3:1002001 "; });
  EXPECT_EQ(Bag()->GetViewObjectByID(20210001)->Get(prop::Amount), 5);
  EXPECT_FALSE(RedPoint(1002));

  heard = "";
  MainPlayer()->AddRecordRow("NewActRecord", 0, {1002, 7, 1, 1002008, "", 0, 1, 0});
  EXPECT_EQ(heard + std::to_string(parts->size()), "7") << "a row that comes later waits for the next reading";

  heard = "";
  Say("activity close 1002");
  Until([&] { return heard.ends_with("1 "); });
  EXPECT_TRUE(parts->empty());
  EXPECT_FALSE(Manage::IsActivityOpen(1002));
}

TEST_F(ActivitiesTest, LevelsHaveRewardsFromTheBeginning) {
  Until([] { return Manage::ShowActPosBtn(ActivityPos::Welfare); });
  EXPECT_FALSE(RedPoint(1001));
  Say("set Level 12");
  Until([] { return RedPoint(1001, 1001002); });
  EXPECT_FALSE(RedPoint(1001, 1001003));
  MainPlayer()->AddRecordRow("NewActRecord", 0, {1001, 57, 1, 1001099, "", 1, 1, 0});
  EXPECT_TRUE(RedPoint(1001, 1001099)) << "it has come while the activity is open";
}

// Files of other activities are downloaded while the game runs. If one is missing, the client uses its own activities.
TEST_F(ActivitiesTest, OtherActivitiesAreFetched) {
  const std::string site = testing::TempDir() + "site";
  Ref<PloyMenuLoader> menu = ConfigManager::Get<PloyMenuLoader>();
  GameInfoManager::Override("activity_res_url", "file://" + site + "/");
  menu->activityServer = "s1";
  auto lay = [&](const std::string& version, const std::string& name, const std::string& second) {
    auto write = [&](const std::string& file, const std::string& text) {
      Files::Write(site + "/" + menu->activityServer + "/" + file + ".xml?v=" + version, text);
    };
    write("ployMenu",
        "<Table><Row b='1001' t='57' o='1' n='" + name + "' y='1,1,9'/><Row b='7777' t='57' o='1' y='1,1,9'/></Table>");
    write("ploy/1001", "<Table><Row a='1001001' c='5'/></Table>");
    write("ploy/7777", second);
  };
  lay("a", "Taller", "<Table/>");
  NewActivityVersionManage::Announce("a");
  Until([&] { return menu->GetActivityCount() == 2; });
  EXPECT_EQ(menu->GetActivityXMLLoader(1001)->MenuName, "Taller");

  // An upgrade of the game deletes the files. One can't be stored at first, as on a full disk.
  const std::string stored = menu->FileOf("7777");
  for (const std::string& file : {menu->FileOf("ployMenu"), stored}) Files::Delete(file);
  Files::MakeFolders(stored);
  menu->ReLoad();
  for (int count : {1, 2}) {
    NewActivityVersionManage::Announce("a");
    Until([&] { return menu->GetActivityCount() == count; });
    Files::DeleteTree(stored, Folders::Files());
  }

  Files::Write(site + "/s1/ployMenu.xml?v=b", "<Table><Row b='../../x' t='57' o='1' y='1,1,9'/></Table>");
  ResetLogCounts();
  NewActivityVersionManage::Announce("b");
  Until([] { return CountedLogs().errors == 2; });  // one for the invalid name, one because no other activity is left
  menu->ReLoad();
  EXPECT_NE(menu->GetActivityXMLLoader(1001)->MenuName, "Taller");

  // The player has been on another server before. It has new activities, whose version has the same name.
  menu->activityServer = "s2";
  Files::Write(menu->FileOf("ployMenu"), "<Table><Row b='1001' t='57' o='1' y='1,1,9'/></Table>");
  Files::Write(menu->FileOf("1001"), "<Table/>");
  menu->ReLoad();
  lay("a", "Wider", "<Table/>");
  NewActivityVersionManage::Announce("a");
  Until([&] { return menu->GetActivityXMLLoader(1001)->MenuName == "Wider"; });
}

TEST_F(ActivitiesTest, AnotherServerKeepsItsStoredMenu) {
  Ref<PloyMenuLoader> menu = ConfigManager::Get<PloyMenuLoader>();
  GameInfoManager::Override("activity_res_url", "");
  for (const char* server : {"s2", "s1"}) {
    menu->activityServer = server;
    Files::Write(menu->FileOf("ployMenu"), "<Table><Row b='1001' t='57' o='1' y='1,1,9'/></Table>");
    Files::Write(menu->FileOf("1001"), "<Table/>");
  }
  menu->ReLoad();
  ASSERT_EQ(menu->GetActivityCount(), 1);
  Preferences::SetString("ACTIVITY_PLAYERPREFS_SERVERID_KEY", "s1");
  menu->activityServer = "s2";
  NewActivityVersionManage::Announce("a");
  EXPECT_TRUE(Files::Exists(menu->FileOf("ployMenu")));
}

// Tests the rule of each template with an activity that the menu shows under Welfare.
TEST_F(ActivitiesTest, EveryTemplateHasARuleForItsRedPoint) {
  struct Case {
    int type, subType;
    const char* data;
    int status;
    bool shown;
  };
  const Case cases[] = {
      {4, 0, "", 0, true}, {4, 0, "", 1, false}, {4, 0, "", -1, false}, {17, 10000, "", 0, false},
      {17, 10001, "", 0, true}, {57, 0, "a:3,5;b", 0, true}, {57, 0, "a:5,5;b", 0, false},
      {56, 0, "", -1, true},  // free until the first prayer
      {102, 0, "", -1, false}, {102, 0, "", 0, false}, {7, 0, "", 0, false},  // its document has no such row
  };
  Until([] { return Manage::IsActivityOpen(1001); });
  for (const Case& c : cases) {
    MainPlayer()->ClearRecord("NewActRecord");
    MainPlayer()->AddRecordRow("NewActRecord", 0, {1001, c.type, c.subType, 9, c.data, 0, 1, c.status});
    Manage::GetSubActivityInfoS(77);
    EXPECT_EQ(RedPoint(1001), c.shown) << c.type << " " << c.subType << " " << c.data << " " << c.status;
  }
  MainPlayer()->SetProperty(prop::PrayWelfareLastFreeTime, ServerTimeManager::GetServerTime() - 28'700'000);
  MainPlayer()->SetRecordValue("NewActRecord", 0, 1, 56);
  EXPECT_FALSE(RedPoint(1001));
}

TEST_F(ActivitiesTest, AButtonLeadsToWhatIsOpenThere) {
  Until([] { return Manage::ShowActPosBtn(ActivityPos::FortuneCat); });
  auto icon = [](const char* place) {
    Ref<Node> node = Scene::Add("icon");
    node->SetActive(false);
    node->Add<Image>();
    Ref<ActivityPosRefreshIcon> icon = node->Add<ActivityPosRefreshIcon>();
    SetField(*icon, "m_pos", place);
    node->SetActive(true);
    return icon;
  };
  EXPECT_EQ(icon("FortuneCat")->activityID, 5001);
  EXPECT_FALSE(icon("FestivalOne")->node->IsActiveSelf());
}
}  // namespace
