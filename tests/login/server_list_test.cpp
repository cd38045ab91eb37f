#include "login/platform/user.h"
#include "login/servers/server_list.h"
#include "tables/activities.h"
#include "tests/core/tables.h"
#include "tests/device/folder.h"

static std::string Server(const std::string& idx, const std::string& open) {
  return R"({"idx":")" + idx + R"(","sname":"S)" + idx + R"(","s_port":7700,"open_status":")" + open + R"("},)";
}

TEST(ServerList, KeepsTheOrderOfTheFileAndRecommendsTheNewestOpenOne) {
  struct Case {
    std::string file, order, recommended;
  };
  const std::string good = "[" + Server("1", "1") + Server("9", "1") + Server("2", "0") + Server("3", "1") + "{}]";
  for (auto& [file, order, recommended] :
      std::vector<Case>{{good, "1 9 2 3 ", "S9"}, {"[" + Server("1", "0") + Server("2", "1") + "{}]", "1 2 ", ""},
          {"[null," + Server("4", "1") + "{}]", "4 ", "S4"}, {"", "", ""}, {"{}", "", ""}, {"[1]", "", ""}}) {
    SCOPED_TRACE(file);
    struct Data : FolderTest {
      void TestBody() override {}
    } data;
    Tables tables;
    if (!file.empty()) Files::Write(Folders::Files() + "/server_list.json", file);
    ConfigManager::CreateInstance();
    Tables::Load();
    Ref<ServerListCfgLoader> servers = ConfigManager::Get<ServerListCfgLoader>();
    std::string found;
    for (int i = 0; i < servers->GetServerCount(); ++i) found += servers->GetServer(i)->idx + " ";
    EXPECT_EQ(found, order);
    EXPECT_EQ(servers->GetRecommendServer() ? servers->GetRecommendServer()->sname : "", recommended);
    EXPECT_FALSE(servers->GetServer(servers->GetServerCount()));
  }
}

TEST(ServerList, ActivityFilesGoByTheNumberInTheServersName) {
  for (auto [host, id] : {std::pair("s123.example.com", "123"), {"10.0.0.1", "77"}, {".com", "77"}}) {
    User user;
    user.SetServer({.sid = "77", .s_ip = host});
    EXPECT_EQ(user.Server().activitysid, id) << host;
  }
}

TEST(ServerList, ActivitiesThatWereFetchedBeforeAreReadWithTheChoiceOfTheServer) {
  struct Data : FolderTest {
    void TestBody() override {}
  } data;
  Tables tables;
  ConfigManager::CreateInstance();
  Tables::Load();
  auto activities = ConfigManager::Get<PloyMenuLoader>();
  const std::string folder = Folders::Files() + "/77/Config/Activity/";
  Files::Write(folder + "ployMenu.xml", "<Table><Row b='1' t='57' o='1'/></Table>");
  Files::Write(folder + "1.xml", "<Table/>");
  User user;
  for (auto [server, count] : {std::pair("77", 1), {"78", 0}}) {
    user.SetServer({.sid = server});
    EXPECT_EQ(activities->GetActivityCount(), count) << server;
  }
}
