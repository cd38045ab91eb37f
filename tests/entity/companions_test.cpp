#include "effects/effect_manager.h"
#include "entity/companions/mount_entity.h"
#include "entity/companions/pet_entity.h"
#include "platform/nav/navigation.h"
#include "tests/entity/world.h"

struct CompanionsTest : EntityTest {
  Ref<PlayerEntity> player;
  Vec3 start;
  CompanionsTest() {
    LoadVillage();
    start = Scene::Find("Spawns/start")->Position();
    player = AddPlayer(7, start);
    Until([&] { return player->Ready(); });
  }
  float Distance() const { return glm::distance(player->GetPetEntity()->Position(), player->Position()); }
};

TEST_F(CompanionsTest, APetStaysNearItsMaster) {
  player->netObject->Set(prop::CutePet, 20301001);
  Ref<PetEntity> fox = player->GetPetEntity();
  Until([&] { return fox->Ready(); });
  EXPECT_NEAR(Distance(), 2.1f, 0.1f);
  Run(2);
  EXPECT_NEAR(Distance(), 2, 0.15f);

  player->SetPosition(start + Vec3(2.5f, 0, 0));  // over a short distance, the companion walks
  Frame();
  EXPECT_GT(Distance(), 3);
  Run(3);
  EXPECT_NEAR(Distance(), 2, 0.15f);
  player->SetPosition(start + Vec3(0, 0, 20));  // over a long distance, it jumps
  Frame();
  Frame();
  EXPECT_LT(Distance(), 2.5f);

  player->Hide();
  Frame();
  EXPECT_FALSE(fox->IsVisible());
  player->Show();
  Frame();
  EXPECT_TRUE(fox->IsVisible());
  player->netObject->SetPropByte("Dead", 1);
  Frame();
  EXPECT_EQ(fox, nullptr);
  player->netObject->SetPropByte("Dead", 0);
  EXPECT_TRUE(player->GetPetEntity());
  player->netObject->Set(prop::CutePet, 0);
  EXPECT_FALSE(player->GetPetEntity());
}

TEST_F(CompanionsTest, APetGoesOverTheBridgeLikeItsMaster) {
  player->netObject->Set(prop::CutePet, 20301001);
  Ref<PetEntity> fox = player->GetPetEntity();
  Until([&] { return fox->Ready(); });
  const Vec3 south(80, 1, 84), north(84, 1, 105);
  player->SetPosition(south);
  player->StartAutoMove(north, {});
  while (player->IsAutoMoving()) {
    Frame();
    const Vec3 at = fox->Position();
    ASSERT_TRUE(Navigation::Nearest(at, 0.7f)) << "over the water at " << at.x << ", " << at.z;
  }
  EXPECT_LT(glm::distance(player->Position(), north), 1);
  Run(1);
  EXPECT_NEAR(Distance(), 2, 0.15f);
}

TEST_F(CompanionsTest, AMountTakesItsRiderUpOnceItStands) {
  player->netObject->Set(prop::MountFacadeCfgId, 20401001);
  EXPECT_FALSE(player->GetMountEntity());
  player->netObject->Set(prop::MountFacadeState, 1);
  Ref<MountEntity> deer = player->GetMountEntity();
  ASSERT_TRUE(deer);
  EXPECT_EQ(player->CurMovementMode(), MovementMode::Run);
  Until([&] { return player->CurMovementMode() == MovementMode::Mount; });
  Run(1);
  EXPECT_GT(player->AvatarRoot()->Position().y, player->Position().y + 0.8f);
  EXPECT_EQ(deer->MoveSpeed(), player->MoveSpeed());
  player->netObject->Set(prop::MountFacadeState, 0);
  Frame();
  EXPECT_EQ(deer, nullptr);
  EXPECT_EQ(player->CurMovementMode(), MovementMode::Run);
  EXPECT_NEAR(player->AvatarRoot()->Position().y, player->Position().y, 0.01f);
}

TEST_F(CompanionsTest, BuffsAreNotSeenInTheSaddle) {
  constexpr int guarded = 8330001, itsEffect = 3200024;
  player->netObject->AddRecordRow("buffer_rec", 0, {11, guarded});
  const Ref<EffectObject> effect = EffectManager::Find(itsEffect);
  ASSERT_TRUE(effect);
  Until([&] { return effect->IsLoaded(); });
  Run(0.2f);
  player->netObject->Set(prop::MountFacadeCfgId, 20401001);
  player->netObject->Set(prop::MountFacadeState, 1);
  Until([&] { return player->CurMovementMode() == MovementMode::Mount; });
  EXPECT_FALSE(effect->Root()->IsActive());
  player->netObject->Set(prop::MountFacadeState, 0);
  Run(0.2f);
  EXPECT_TRUE(effect->Root()->IsActive());
}

TEST_F(CompanionsTest, ATapIsForWhoeverIsNearer) {
  constexpr int mapmaker = 20302001, wolf = 6002;
  const Vec3 aside = start + Vec3(9, 0, 0);
  Ref<BaseEntity> behind = Add(20, wolf, aside + Vec3(0, 0, 4)), ally = Add(21, mapmaker, aside + Vec3(0, 0, 2));
  Ref<Camera> camera = Camera::Main();
  camera->node->SetPosition(aside + Vec3(0, 2, -6));
  camera->node->SetRotation(LookRotation(behind->Position() + Vec3(0, 1, 0) - camera->node->Position()));
  Frame();
  Frame();
  EXPECT_EQ(EntityManager::PickEntity(Vec2(camera->WorldToScreen(ally->Position() + Vec3(0, 1, 0)))), ally);
}

TEST_F(CompanionsTest, WhoeverIsNearCanBeTappedHoweverManyThereAre) {
  constexpr int wolf = 6002, many = 110;
  NetObjectManager::SetMainPlayerID(7);
  for (int i = 0; i < many; ++i) Add(100 + i, wolf, start + Vec3(0, 0, 30));
  const Vec3 aside = start + Vec3(9, 0, 0);
  Ref<BaseEntity> latest = Add(50, wolf, aside);
  Ref<Camera> camera = Camera::Main();
  camera->node->SetPosition(aside + Vec3(0, 2, -6));
  camera->node->SetRotation(LookRotation(latest->Position() + Vec3(0, 1, 0) - camera->node->Position()));
  Frame();
  Frame();
  EXPECT_EQ(EntityManager::PickEntity(Vec2(camera->WorldToScreen(latest->Position() + Vec3(0, 1, 0)))), latest);
}

TEST_F(CompanionsTest, ATapOnTheGroundBeforeAHiddenMonsterIsForTheGround) {
  constexpr int wolf = 6002;
  NetObjectManager::SetMainPlayerID(7);
  Ref<BaseEntity> far = Add(20, wolf, start + Vec3(0, 0, 37));
  Until([&] { return far->Ready(); });
  Ref<Camera> camera = Camera::Main();
  camera->node->SetPosition(start + Vec3(0, 6, -6));
  camera->node->SetRotation(LookRotation(far->Position() - camera->node->Position()));
  for (const bool isNear : {false, true}) {
    if (isNear) player->SetPosition(start + Vec3(0, 0, 15));
    Run(1.2f);
    EXPECT_EQ(EntityManager::PickEntity(Vec2(camera->WorldToScreen(far->Position()))), isNear ? far : nullptr);
  }
}
