#include "net/for_role.h"

#include "tests/net/session.h"

namespace {
struct ForRoleTest : Session {
  static void Enter(int64_t id, int64_t role) {
    Ref<NetObject> player = New<NetObject>(id, 1);
    player->SetPropLong("RGuid", role);
    NetObjectManager::AddSceneObject(player);
    NetObjectManager::SetMainPlayerID(id);
  }
};

TEST_F(ForRoleTest, WhatOneRoleWantedTheNextDoesNot) {
  Enter(1, 70);
  ForRole<int> wanted;
  wanted = 921;
  NetObjectManager::RemoveSceneObject(1);
  EXPECT_EQ(*wanted, 921) << "on the way";
  Enter(2, 70);
  EXPECT_EQ(*wanted, 921) << "the same role, in another scene";
  Enter(3, 71);
  EXPECT_EQ(std::exchange(wanted, 5), 0);
  EXPECT_EQ(*wanted, 5);
}
}  // namespace
