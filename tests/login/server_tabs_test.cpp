#include "login/servers/server_tabs.h"

#include "login/platform/platform_manager.h"
#include "platform/device/credential_store.h"
#include "tests/core/tables.h"
#include "tests/device/folder.h"

struct ServerTabsTest : FolderTest {
  Tables tables;
  void Load(int count) {
    std::string file;
    for (int i = 1; i <= count; ++i)
      file += Format(",{{\"idx\":\"{0}\",\"sname\":\"S{0}\",\"open_status\":\"1\"}}", {i});
    Files::Write(Folders::Files() + "/server_list.json", "[" + file.substr(1) + "]");
    ConfigManager::CreateInstance();
    Tables::Load();
  }
  static std::string Names(int tab) {
    std::string names;
    for (auto& server : ServerTabs().Servers(tab)) names += server->sname + " ";
    return names;
  }
};

TEST_F(ServerTabsTest, RangesBeginWithTheNewestServers) {
  Load(25);
  ASSERT_EQ(ServerTabs().Count(), 5);
  EXPECT_EQ(ServerTabs().Label(2) + " " + ServerTabs().Label(3) + " " + ServerTabs().Label(4), "21-30 11-20 1-10");
  EXPECT_EQ(Names(2), "S21 S22 S23 S24 S25 ");
  EXPECT_EQ(Names(4), "S1 S2 S3 S4 S5 S6 S7 S8 S9 S10 ");
  EXPECT_EQ(Names(ServerTabs::Recommended), "S25 ");
  Scene::Stop();
  Load(20);
  EXPECT_EQ(ServerTabs().Count(), 4);
  EXPECT_EQ(Names(2), "S11 S12 S13 S14 S15 S16 S17 S18 S19 S20 ");
}

TEST_F(ServerTabsTest, TheHighestRoleOfAnAccountIsRemembered) {
  Load(3);
  CredentialStore::Set("user", "li");
  User::Current().SetServer({.idx = "2"});
  EXPECT_EQ(Names(ServerTabs::Mine), "");
  for (RoleSummary role : {RoleSummary{"Li", 12, 1}, {"Su", 11, 2}}) SaveServerMaxLevelRoleInfo(role);
  EXPECT_EQ(Names(ServerTabs::Mine), "S2 ");
  EXPECT_EQ(ReadRoleSummary("2")->name, "Li");
  EXPECT_EQ(ReadRoleSummary("2")->level, 12);
  CredentialStore::Set("user", "su");
  EXPECT_EQ(Names(ServerTabs::Mine), "");
}
