#include <cmath>

#include "entity/companions/mount_entity.h"
#include "entity/movement/server_action_movement.h"
#include "tests/entity/world.h"

// Movement messages of the server, and the places of the entities after them.
struct MovementTest : EntityTest {
  Ref<PlayerEntity> player;
  Vec3 start{0};
  MovementTest() {
    LoadVillage();
    start = Scene::Find("Spawns/start")->Position();
    player = AddPlayer(7, start);
    Until([&] { return player->Ready() && player->SkillActionLoaded(); });
    Run(0.2f);
    start = player->Position();
  }
  static void Say(const Ref<BaseEntity>& entity, std::initializer_list<Variant> message) {
    QuickVarList args;
    for (const Variant& value : message) args.Add(value);
    entity->DeserializeMovement(args);
  }
  static MivoPoint At(Vec3 place) { return {.x = place.x, .y = place.y, .z = place.z}; }
  static float Flat(Vec3 a, Vec3 b) { return std::hypot(a.x - b.x, a.z - b.z); }
  static constexpr int ServerAction = 4;
  static Variant Kind(ServerActionType type) { return int8_t(type); }
};

TEST_F(MovementTest, ABlowThrowsBackFasterAndFaster) {
  const Vec3 end = start + Vec3(4, 0, 0);
  Say(player, {ServerAction, Kind(ServerActionType::Hitback), At(end), 80});
  EXPECT_EQ(player->CurMovementMode(), MovementMode::ServerAction);
  Run(0.25f);
  EXPECT_NEAR(Flat(player->Position(), start), 1, 0.4);
  Run(0.3f);
  EXPECT_NEAR(Flat(player->Position(), end), 0, 0.1);
  EXPECT_EQ(player->CurMovementMode(), MovementMode::Run);
}

TEST_F(MovementTest, AFigureFliesWhileItsEntityIsThereAlready) {
  const Vec3 end = start + Vec3(12, 0, 0);
  Say(player, {ServerAction, Kind(ServerActionType::Fly), At(end), 4});
  EXPECT_NEAR(Flat(player->Position(), end), 0, 0.5);
  Vec3 before = player->AvatarRoot()->Position();
  EXPECT_NEAR(glm::distance(before, start), 0, 0.1) << "its figure has jumped";
  float highest = 0;
  for (int i = 0; i < 300 && player->CurMovementMode() == MovementMode::ServerAction; ++i) {
    Frame();
    const Vec3 now = player->AvatarRoot()->Position();
    EXPECT_LT(glm::distance(before, now), 1.5f);
    highest = std::max(highest, now.y - start.y);
    before = now;
  }
  EXPECT_GT(highest, 0.5f);
  EXPECT_EQ(player->CurMovementMode(), MovementMode::Run);
  EXPECT_EQ(player->AvatarRoot()->LocalPosition(), Vec3(0));
}

TEST_F(MovementTest, AMonsterIsThrownAndStandsUp) {
  Ref<BaseEntity> wolf = Add(9, 6001, start + Vec3(2, 0, 0));
  Until([&] { return wolf->Ready(); });
  const Vec3 end = wolf->Position() + Vec3(3, 0, 0);
  Say(wolf, {ServerAction, Kind(ServerActionType::HitOut), At(end), 2, "", ""});
  Run(0.2f);
  EXPECT_GT(wolf->AvatarRoot()->LocalPosition().y, 0.2f);
  Run(3);
  EXPECT_EQ(wolf->CurMovementMode(), MovementMode::Run);
  EXPECT_NEAR(Flat(wolf->Position(), end), 0, 0.2);
}

TEST_F(MovementTest, ALeapOverTheVillageLandsWhereItShould) {
  const Vec3 end = *Navigation::Nearest(start + Vec3(-70, 0, -10), 20);
  Say(player, {ServerAction, Kind(ServerActionType::Fly_Move), At(end)});
  EXPECT_TRUE(player->DodgeFly);
  float highest = 0, farthest = 0;
  Vec3 before = player->Position();
  for (int i = 0; i < 400 && player->DodgeFly; ++i) {
    Frame();
    highest = std::max(highest, player->Position().y - start.y);
    farthest = std::max(farthest, glm::distance(before, player->Position()));
    before = player->Position();
  }
  EXPECT_NEAR(highest, 20, 1);
  EXPECT_LT(farthest, 3);
  EXPECT_NEAR(Flat(player->Position(), end), 0, 0.5);
  EXPECT_EQ(player->CurMovementMode(), MovementMode::Run);
}

TEST_F(MovementTest, ARiderSitsOnWhatTheServerMoves) {
  player->netObject->SetProperty(prop::MountFacadeCfgId, 20401001);
  player->netObject->SetProperty(prop::MountFacadeState, 1);
  Until([&] { return player->CurMovementMode() == MovementMode::Mount; });
  const Vec3 end = start + Vec3(2.8f, 0, 0);  // beyond 3 m the player would jump
  constexpr int Mount = 2, Run = 0;
  Say(player, {Mount, Run, At(end), true});
  EntityTest::Run(0.3f);
  EXPECT_TRUE(player->IsMoving());
  EntityTest::Run(3);
  EXPECT_FALSE(player->IsMoving());
  EXPECT_NEAR(Flat(player->Position(), end), 0, 0.15);
  EXPECT_GT(player->AvatarRoot()->Position().y, player->Position().y + 0.5f);
  player->netObject->SetProperty(prop::MountFacadeState, 0);
  EntityTest::Run(0.5f);
  EXPECT_EQ(player->CurMovementMode(), MovementMode::Run);
  EXPECT_EQ(player->AvatarRoot()->LocalPosition(), Vec3(0));
}

TEST_F(MovementTest, WhoeverIsPushedStaysOnHisMountOnEveryRide) {
  player->netObject->SetProperty(prop::MountFacadeCfgId, 20401001);
  for (int ride : {1, 2}) {
    player->netObject->SetProperty(prop::MountFacadeState, 1);
    Until([&] { return player->CurMovementMode() == MovementMode::Mount; });
    Say(player, {ServerAction, Kind(ServerActionType::Hitback), At(start + Vec3(1, 0, 0)), 40});
    EXPECT_EQ(player->CurMovementMode(), MovementMode::ServerAction);
    EntityTest::Run(3);
    EXPECT_EQ(player->CurMovementMode(), MovementMode::Mount) << "ride " << ride;
    player->netObject->SetProperty(prop::MountFacadeState, 0);
    EntityTest::Run(0.5f);
    EXPECT_EQ(player->CurMovementMode(), MovementMode::Run);
  }
}

TEST_F(MovementTest, TheFirstStepEndsWhateverOneDoesStandingStill) {
  for (int mode : {6, 8}) {
    Say(player, {mode});
    Run(0.5f);
    EXPECT_EQ(int(player->CurMovementMode()), mode);
    player->MoveTo(start + Vec3(2, 0, 0));
    EXPECT_EQ(player->CurMovementMode(), MovementMode::Run);
  }
  for (int unknown : {1, 3, 77, -5}) Say(player, {unknown, At(start), true});
  EXPECT_EQ(player->CurMovementMode(), MovementMode::Run);
}

TEST_F(MovementTest, AWalkerSaysWhatIsNewAndNothingElse) {
  QuickVarList report;
  EXPECT_TRUE(player->SerializeMovement(report));
  report.Clear();
  EXPECT_FALSE(player->SerializeMovement(report));
  player->MoveTo(start + Vec3(5, 0, 0));
  Run(0.5f);
  report.Clear();
  EXPECT_TRUE(player->SerializeMovement(report));
  ASSERT_EQ(report.Count(), 7);  // mode, place, direction, whether the player walks, and the direction of the walk
  EXPECT_FALSE(report.GetBool(5));
  EXPECT_NEAR(report.GetFloat(6), 0, 0.1);
}

TEST_F(MovementTest, WhoeverHasLandedBesideTheGroundFindsBack) {
  Vec3 beside = start;
  for (int step = 0; step < 1000 && Navigation::Move(beside, Vec3(0)); ++step) beside.x += 0.1f;
  ASSERT_FALSE(Navigation::Move(beside, Vec3(0)));
  player->EnableNavmeshSnapping();
  player->node->SetPosition(beside);
  bool hasArrived = false;
  player->StartAutoMove(start, {player.get(), [&](Ref<BaseEntity>, bool arrived) { hasArrived = arrived; }});
  ASSERT_TRUE(player->IsAutoMoving());
  Until([&] { return !player->IsAutoMoving(); });
  EXPECT_TRUE(hasArrived);
}

TEST_F(MovementTest, AWayGoesOnOnceNothingHoldsOneAnyMore) {
  std::string told;
  BaseEntity::WalkCallback tell{
      &*player, [&](Ref<BaseEntity>, bool arrived) { told += arrived ? "there " : "given up "; }};
  player->StartAutoMove(start + Vec3(4, 0, 0), tell);
  Run(0.3f);
  player->netObject->SetProperty(prop::CantMove, 1);
  Run(0.1f);
  const Vec3 stunned = player->Position();
  Run(5);
  EXPECT_EQ(player->Position(), stunned);
  EXPECT_EQ(told, "");
  player->netObject->SetProperty(prop::CantMove, 0);
  Run(4);
  EXPECT_EQ(told, "there ");
}

TEST_F(MovementTest, AWayGoesOnFromWhereverOneIsPut) {
  player->StartAutoMove(start + Vec3(-8, 0, 0));
  Run(0.3f);
  const Vec3 shrine = EntityMovementController::OnGround({40, 6, 117});  // across the river
  player->SetPosition(shrine);
  Run(0.2f);
  ASSERT_TRUE(player->IsAutoMoving());
  EXPECT_LT(Flat(player->AutoMovePath().front(), shrine), 1);
  EXPECT_GT(player->AutoMovePath().size(), 2u) << "straight through the water";
}
