#include "net/net_object_manager.h"
#include "net/server_time_manager.h"
#include "services/vip.h"
#include "tables/functions.h"
#include "tests/core/tables.h"

using V = VipInfoManager;

struct VipTest : testing::Test {
  Tables tables;
  Ref<NetObject> player = New<NetObject>(7);
  void Start() {
    ConfigManager::CreateInstance();
    Tables::Load();
    V::Instance();
    NetObjectManager::AddSceneObject(player);
    NetObjectManager::SetMainPlayerID(7);
    GameEventManager::RaiseEvent(GameEventTypes::EnterScene);
    ResetLogCounts();
  }
};

TEST_F(VipTest, TablesAnswerByLevel) {
  tables.Add("vip_cfg", "ID\tVIP1\tVIP4\tVIP1_1\tVIP4_1\n7\t5\t\t1\t-5\n8\t6\t9\t0\t0\n");
  tables.Add("vip_limit_cfg", "ID\tVIP0\tVIP1\tVIP2\tVIP3\tVIP15\n1\t2\t2\t3\t3\t3\n");
  tables.Add("top_icon_cfg", "ID\tAddres\tRow\tArrange\n1\t-104,-8\t1\t2\n");
  Start();
  auto& privileges = ConfigManager::Get<VipCfgLoader>()->GetAllPrivileges();
  ASSERT_EQ(privileges.size(), 2u);
  EXPECT_EQ(privileges[0].Privileges.at(1) + privileges[0].Privileges.at(4), "5");
  EXPECT_EQ(privileges[0].PrivilegeShowFlag.at(4), -1);
  auto limits = ConfigManager::Get<VipLimitCfgLoader>();
  for (auto [level, count, next] : {std::tuple(0, 2, 2), {2, 3, 0}, {4, 0, 15}, {15, 3, 0}, {16, 0, 0}, {-1, 0, 0}}) {
    EXPECT_EQ(limits->GetLimitCount(1, level), count) << level;
    EXPECT_EQ(limits->GetNextVIPLevel(1, level), next) << level;
  }
  Vec3 place(1);
  EXPECT_TRUE(ConfigManager::Get<TopIconCfgLoader>()->GetPosition(1, 2, place));
  EXPECT_EQ(place, Vec3(-104, -8, 0));
  EXPECT_FALSE(ConfigManager::Get<TopIconCfgLoader>()->GetPosition(2, 2, place));
  EXPECT_EQ(place, Vec3(0));
}

TEST_F(VipTest, TheServerSaysWhatIsAllowed) {
  Start();
  player->AddRecordRow("VIPLimitRec", 0, {int(ActionType::VIP_TYPE_CLONE_EXP), 1, 3});
  EXPECT_EQ(V::GetLimitRec(ActionType::VIP_TYPE_CLONE_EXP)->done, 1);
  EXPECT_EQ(V::Allowed(ActionType::VIP_TYPE_CLONE_EXP), 3);
  EXPECT_EQ(V::Allowed(ActionType::VIP_TYPE_MERIDIAN), 0);
  EXPECT_FALSE(V::GetLimitRec(ActionType::VIP_TYPE_MERIDIAN));
  EXPECT_EQ(
      CountedLogs().lastError, "unable to get Vip limit record, because ActionType VIP_TYPE_MERIDIAN is not existed");

  struct Ear : Object {
    int heard = 0;
    void Hear() { ++heard; }
  };
  Ref<Ear> ear = New<Ear>();
  for (int i = 0; i < 2; ++i) V::RegisterCallback({ear.get(), &Ear::Hear});
  player->SetRecordValue("VIPLimitRec", 0, 2, 5);
  EXPECT_EQ(ear->heard, 1);
  V::UnregisterCallback({ear.get(), &Ear::Hear});
  player->SetRecordValue("VIPLimitRec", 0, 2, 6);
  EXPECT_EQ(ear->heard, 1);

  EXPECT_FALSE(V::IsVipVaild());
  const double now = double(ServerTimeManager::GetServerTime()) / 86'400'000 + 25569;
  player->SetProperty(prop::VIPEndDate, now + 1.5);
  EXPECT_TRUE(V::IsVipVaild());
  player->SetProperty(prop::VIPEndDate, now - 1.5);
  EXPECT_FALSE(V::IsVipVaild());
  player->AddRecordRow("RechargeRec", 0, {7});
  EXPECT_FALSE(V::IsGoodFirstBought(7));
  EXPECT_TRUE(V::IsGoodFirstBought(3));
}
