#include "core/helpers/layer.h"
#include "platform/device/preferences.h"
#include "platform/nav/navigation.h"
#include "platform/physics/physics.h"
#include "play/cameras/free_cam_third_person_controller.h"
#include "play/cameras/third_rotate_role.h"
#include "play/input/input_manager.h"
#include "tests/entity/world.h"

// The main player in the village, with the camera as SceneManager gives it to him.
struct PlayerViewTest : EntityTest {
  Ref<PlayerEntity> player;
  Ref<FreeCamThirdPersonController> view;
  Ref<Camera> camera;
  explicit PlayerViewTest(const char* place = "willow_ford") {
    InputManager::CreateInstance();
    LoadPlace(place);
    NetObjectManager::SetMainPlayerID(7);
    player = AddPlayer(7, Scene::Find("Spawns")->Children().front()->Position());
    Until([&] { return player->Ready(); });
    camera = Camera::Main();
    view = player->node->Add<FreeCamThirdPersonController>();
    view->SetControlTarget(player, camera);
  }
  Vec3 Head() const { return player->CameraAimPosition() + Vec3(0, view->lookAtHeight, 0); }
};

TEST_F(PlayerViewTest, TheCameraStaysInFrontOfWallsOrBehindTheHouse) {
  const unsigned solid = Layer::Make({Layer::SmallBuild, Layer::MiddleBuild, Layer::LargeBuild, Layer::Default});
  int nearer = 0, behind = 0;
  std::vector<Vec3> spots;
  for (auto& spot : Scene::Find("Spawns")->Children()) spots.push_back(spot->Position());
  for (float x = 20; x < 110; x += 15)  // and all over the village, houses among them
    for (float z = 20; z < 110; z += 15)
      if (auto ground = Navigation::Nearest({x, 1, z}, 5)) spots.push_back(*ground);
  for (const Vec3 spot : spots) {
    player->SetPosition(spot);
    for (float yaw = 0; yaw < 360; yaw += 45) {
      view->targetXRotation = 10;
      view->targetYRotation = yaw;
      Run(3);
      const Vec3 eye = camera->node->Position(), way = eye - Head();
      EXPECT_GT(glm::length(way), 2) << "he fills the picture";
      nearer += glm::length(way) < 9;
      auto wall = Physics::Ray(Head(), glm::normalize(way), glm::length(way), solid);
      if (!wall || glm::length(way) < 4.55f) continue;  // he stands at the wall: it comes no nearer
      ++behind;
      EXPECT_LT(wall->distance, 8) << spot.x << " " << spot.z << " " << yaw;
      EXPECT_FALSE(Physics::Ray(eye, {0, 1, 0}, 30, solid)) << "in a house: " << spot.x << " " << spot.z << " " << yaw;
    }
  }
  EXPECT_GT(nearer, 0) << "no wall stood in its way";
  EXPECT_GT(behind, 0) << "it never looked through a house";
}

// Turns the view once round at every few steps of a place, and walks on between them: past its houses, under roofs,
// along fences and over bridges.
static void ExpectToGlide(PlayerViewTest& test, int size, float pitch) {
  constexpr float frame = 1 / 60.0f, nearer = 0.35f, higher = 2.5f;  // metres and degrees a frame, at most
  struct Place {
    float distance, pitch;
  };
  auto camera = [&] {
    const Vec3 way = test.camera->node->Position() - test.Head();
    return Place{glm::length(way), glm::degrees(std::asin(way.y / glm::length(way)))};
  };
  Vec3 before{0};
  auto expect = [&](Place last) {
    test.Frame(frame);
    const Place now = camera();
    if (std::abs(now.distance - last.distance) < nearer && std::abs(now.pitch - last.pitch) < higher) return;
    ADD_FAILURE() << "at " << before.x << " " << before.z << ", yaw " << test.view->realYRotation << ": from "
                  << last.distance << " m, " << last.pitch << " degrees to " << now.distance << " m, " << now.pitch;
  };
  test.view->targetXRotation = pitch;
  test.Run(1);
  int turns = 0;
  for (int z = 10; z < size - 8; z += 6) {
    for (int step = 80; step < (size - 8) * 10; ++step) {
      const auto below = Physics::Ray({float(step) / 10, 50, float(z)}, {0, -1, 0}, 60, LayerMask(Layer::Terrain));
      const auto ground = below ? Navigation::Nearest(below->point, 0.5f) : std::nullopt;
      if (!ground) continue;
      const bool isNear = glm::distance(std::exchange(before, *ground), *ground) < 1;  // else something lay between
      const Place last = camera();
      test.player->SetPosition(*ground);
      if (isNear) {
        expect(last);
      } else {
        test.Frame(frame);
      }
      for (int i = 0; i < 90 && step % 50 == 0; ++i) {
        test.view->targetYRotation = test.view->NormalizeAngle(test.view->targetYRotation + 4);
        expect(camera());
        ++turns;
      }
    }
  }
  EXPECT_GT(turns, 10000);
}
TEST_F(PlayerViewTest, TheViewGlidesThroughTheVillage) {
  for (float pitch : {30, 8}) ExpectToGlide(*this, 128, pitch);
}
struct MeadowViewTest : PlayerViewTest {
  MeadowViewTest() : PlayerViewTest("heron_meadow") {}
};
TEST_F(MeadowViewTest, TheViewGlides) {
  for (float pitch : {30, 8}) ExpectToGlide(*this, 192, pitch);
}

TEST_F(PlayerViewTest, WhoStandsBeforeThePlayerIsSeenThrough) {
  view->UseValueResetCamera(12, 270, false);
  auto thin = [](const Ref<BaseEntity>& entity) { return entity->Renderers().front()->GetValues().GetFloat("_Thin"); };
  const Vec3 toCamera = glm::normalize((camera->node->Position() - Head()) * Vec3(1, 0, 1));
  Ref<BaseEntity> aunt = Add(8, 5002, player->Position() + toCamera * 1.5f);
  Until([&] { return aunt->Ready(); });
  Run(0.5f);
  EXPECT_GT(thin(aunt), 0.5f);
  EXPECT_EQ(thin(player), 0);
  player->SelectTarget(aunt);
  Run(0.3f);
  EXPECT_GT(thin(aunt), 0.5f) << "he has only spoken with her";
  Ref<BaseEntity> wolf = Add(9, 6001, aunt->Position());
  Until([&] { return wolf->Ready(); });
  player->SelectTarget(wolf);
  Run(0.3f);
  EXPECT_EQ(thin(wolf), 0) << "he fights it";
  Ref<BaseEntity> warden = Add(10, 6102, player->Position() + toCamera * 2.5f);
  Until([&] { return warden->Ready(); });
  player->SelectTarget(warden);
  Run(0.3f);
  EXPECT_EQ(thin(warden), 0.5f) << "he fights it, and it hides him: both have to be seen";
  warden->SetPosition(player->Position() - toCamera * 2.5f);
  Run(0.3f);
  EXPECT_EQ(thin(warden), 0);
  player->UnTarget();
  for (const Vec3 place : {toCamera * -1.5f, camera->node->Right() * 1.5f}) {  // behind him, beside him
    aunt->SetPosition(player->Position() + place);
    Run(0.3f);
    EXPECT_EQ(thin(aunt), 0);
  }
}

TEST_F(PlayerViewTest, WhatHidesThePlayerIsSeenThroughAsAWhole) {
  const Vec3 square = player->Position(), behindHouse{83.7f, 1.2f, 63.7f};
  for (const Vec3 place : {behindHouse, square}) {
    player->SetPosition(place);
    view->UseValueResetCamera(12, place == square ? 270 : 120, false);
    Run(2);
    const Vec3 middle = player->Position() + Vec3(0, 1.2f, 0);
    std::vector<DrawItem> items;
    DrawSource::CollectAll(*camera, items);
    const auto isThin = [](const DrawItem& item) { return item.overrides && item.overrides->GetFloat("_Thin") > 0.8f; };
    EXPECT_EQ(RepeatedMesh::Between(camera->node->Position(), {&middle, 1}).empty(), place == square);
    EXPECT_EQ(std::ranges::none_of(items, isThin), place == square);
  }
}

TEST_F(PlayerViewTest, OfAHallOnlyTheFloorNeverGetsThin) {
  const Mesh& hall = *Scene::Find("Pieces")->FindChild("hall")->Get<RepeatedMesh>()->mesh;
  float highest = 0;
  for (size_t i = 2; i < hall.parts[0].size(); i += 3)  // the last corner of a facet speaks for it
    if (const uint32_t corner = hall.parts[0][i]; hall.uvs[corner].x > 0.5f)
      highest = std::max(highest, hall.positions[corner].y);
  EXPECT_NEAR(highest, 0.9f, 0.1f) << "what stands on it may be in the way";
}

TEST_F(PlayerViewTest, ATalkShowsBoth) {
  view->UseValueResetCamera(12, 270, false);
  const float preferred = view->PreferredDistance(0);
  Ref<BaseEntity> aunt = Add(8, 5002, player->Position() + Vec3(0, 0, -2));  // before him, so that she hides him
  Until([&] { return aunt->Ready(); });
  Ref<BaseEntity> passer;
  {
    TalkView talk(aunt, {0.3f, 0.4f, 0.4f, 0.6f});
    Run(6);
    // metres beside him
    EXPECT_GT(std::abs(glm::dot(aunt->Position() - player->Position(), camera->node->Right())), 1);
    passer = Add(9, 5003, glm::mix(player->Position(), aunt->Position(), 0.5f));
    Until([&] { return passer->Ready(); });
    Run(1);
    EXPECT_FALSE(passer->IsVisible()) << "he walks between the two";
    EXPECT_TRUE(aunt->IsVisible());
  }
  Run(8);
  EXPECT_TRUE(passer->IsVisible());
  EXPECT_NEAR(view->realYRotation, 270, 1);
  EXPECT_EQ(view->PreferredDistance(0), preferred);
}

TEST_F(PlayerViewTest, WhoSpeaksStandsInTheFreePartOfThePicture) {
  struct Screen {
    float aspect;
    Box2 free;
  };
  const Vec3 square = player->Position();
  Ref<BaseEntity> aunt = Add(8, 5002, square);
  Until([&] { return aunt->Ready(); });
  for (const bool rides : {false, true}) {
    player->netObject->Set(prop::MountFacadeCfgId, 20401001);
    player->netObject->Set(prop::MountFacadeState, rides);
    if (rides) Until([&] { return player->CurMovementMode() == MovementMode::Mount; });
    for (const Screen& screen : {Screen{1024 / 768.0f, {0.26f, 0.38f, 0.48f, 0.62f}},
             {1280 / 720.0f, {0.32f, 0.38f, 0.36f, 0.62f}}, {2436 / 1125.0f, {0.35f, 0.38f, 0.3f, 0.62f}}})
      for (const float apart : {0.8f, 2.0f, 3.5f, 5.0f}) {
        camera->SetAspect(screen.aspect);
        aunt->SetPosition(*Navigation::Nearest(player->Position() + Vec3(-apart, 0, 0), 2));
        TalkView talk(aunt, screen.free);
        Run(6);
        for (const Ref<BaseEntity>& who : {aunt, Ref<BaseEntity>(player)})
          for (const float height : {0.0f, rides && who == player ? 3.0f : 1.9f}) {
            const Vec3 seen = camera->WorldToViewport(who->CameraAimPosition() + Vec3(0, height, 0));
            EXPECT_TRUE(screen.free.Contains(seen))
                << seen.x << " " << seen.y << ", " << height << " m up, " << apart << " m apart, " << screen.aspect;
          }
      }
  }
}

TEST_F(PlayerViewTest, AxesWalkThePlayerAsTheCameraLooks) {
  view->UseValueResetCamera(12, 270, false);  // to the square
  for (auto [right, ahead] : {std::pair(0.0f, 1.0f), {1.0f, 0.0f}, {0.0f, -1.0f}}) {
    Run(1);
    const Vec3 start = player->Position(), way = camera->node->Right() * right + camera->node->Forward() * ahead;
    InputManager::UpdateAxis(InputManager::horizontalAxisName, right);
    InputManager::UpdateAxis(InputManager::verticalAxisName, ahead);
    Run(0.6f);
    InputManager::UpdateAxis(InputManager::horizontalAxisName, 0);
    InputManager::UpdateAxis(InputManager::verticalAxisName, 0);
    Frame();
    Frame();
    const Vec3 walked = player->Position() - start;
    EXPECT_GT(glm::dot(glm::normalize(Vec3(way.x, 0, way.z)), walked), 2) << right << " " << ahead;
    EXPECT_FALSE(player->IsMoving());
  }
}

TEST_F(PlayerViewTest, NobodyWalksThroughPeople) {
  view->UseValueResetCamera(12, 270, false);
  const Vec3 start = player->Position(), ahead = glm::normalize(camera->node->Forward() * Vec3(1, 0, 1));
  Ref<BaseEntity> aunt = Add(8, 5002, start + ahead * 2.0f);
  Until([&] { return aunt->Ready(); });
  InputManager::UpdateAxis(InputManager::verticalAxisName, 1);
  float nearest = 2;
  for (int i = 0; i < 60; ++i) {
    Frame();
    nearest = std::min(nearest, glm::distance(player->Position(), aunt->Position()));
  }
  InputManager::UpdateAxis(InputManager::verticalAxisName, 0);
  EXPECT_GT(nearest, 0.5f);
  EXPECT_GT(glm::dot(player->Position() - start, ahead), 3) << "he goes round her";
}

// Wherever he meets them, and whichever way the stick points: while there is a way on along the wall, he takes it.
TEST_F(PlayerViewTest, NobodyIsCaughtAtHaystacksFencesAndSteps) {
  view->UseValueResetCamera(12, 270, false);
  Run(1);
  const Vec3 right = camera->node->Right(), ahead = glm::normalize(camera->node->Forward() * Vec3(1, 0, 1));
  int met = 0, caught = 0;
  for (const Box2 area : {Box2{18, 23, 9, 9}, Box2{54, 62, 16, 10}})
    for (float x = area.x; x < area.Right(); x += 1.5f)
      for (float z = area.y; z < area.Top(); z += 1.5f)
        for (float turn = 0; turn < 6; turn += 0.7854f) {
          const auto ground = Navigation::Nearest({x, 1.5f, z}, 1);
          const Vec3 way = right * std::cos(turn) + ahead * std::sin(turn);
          if (!ground || Navigation::IsFree(*ground, *ground + way * 1.5f)) continue;
          player->SetPosition(*ground);
          InputManager::UpdateAxis(InputManager::horizontalAxisName, std::cos(turn));
          InputManager::UpdateAxis(InputManager::verticalAxisName, std::sin(turn));
          Run(0.6f);
          const Vec3 before = player->Position();
          Run(0.2f);
          const auto further = Navigation::Move(player->Position(), way);
          ++met;
          caught += glm::distance(player->Position(), before) < 0.1f && further &&
              glm::distance(*further, player->Position()) > 0.4f;
        }
  EXPECT_GT(met, 100);
  EXPECT_LE(caught, met / 100);
}

TEST_F(PlayerViewTest, ANearCameraLooksOutOfThePlayersEyes) {
  view->minDistance = 1;
  for (float distance : {1.5f, 12.0f}) {
    view->SetTargetDistance(distance);
    Run(5);
    EXPECT_EQ(player->IsVisible(), distance > 2);
    EXPECT_NEAR(glm::distance(camera->node->Position(), Head()), distance > 2 ? 12 : 0.2, 0.1);
  }
}

TEST_F(PlayerViewTest, ALookFromBelowComesCloseAndGoesBack) {
  view->SetTargetDistance(10);
  view->targetXRotation = 7.5f;
  InputManager::UpdateAxis(InputManager::touchYAxisName, 30);
  Frame();
  EXPECT_FLOAT_EQ(view->targetDistance, 4.5f);
  EXPECT_FLOAT_EQ(FreeCamThirdPersonController::PreferredDistance(0), 10) << "for this look alone";
  for (int i = 0; i < 100; ++i) Frame();
  EXPECT_FLOAT_EQ(view->targetXRotation, 5);
  InputManager::UpdateAxis(InputManager::touchYAxisName, -30);
  for (int i = 0; i < 5; ++i) Frame();
  EXPECT_FLOAT_EQ(view->targetDistance, 10);
}

TEST_F(PlayerViewTest, WhoIsLedOnAfterALookFromBelowIsSeenFromAfarAgain) {
  Scene::Add("turning")->Add<ThirdRotateRole>();
  Frame();
  view->SetTargetDistance(10);
  view->targetXRotation = 7.5f;
  InputManager::UpdateAxis(InputManager::touchYAxisName, 30);
  Frame();
  ASSERT_FLOAT_EQ(view->targetDistance, 4.5f);
  InputManager::UpdateAxis(InputManager::touchYAxisName, 0);
  player->StartAutoMove(player->Position() + Vec3(5, 0, 0), {});
  for (int i = 0; i < 5; ++i) Frame();
  ASSERT_TRUE(player->IsAutoMoving());
  EXPECT_FLOAT_EQ(view->targetDistance, 10);
}

TEST_F(PlayerViewTest, TurnsWhileTheFingerMovesAndRestsWithIt) {
  Ref<ThirdRotateRole> surface = Scene::Add("turning")->Add<ThirdRotateRole>();
  Frame();
  const float before = view->targetYRotation;
  PointerEvent drag;
  drag.delta = {40, 0};
  surface->OnPointer(PointerKind::Drag, drag);
  Run(0.2f);
  const float turned = view->targetYRotation;
  EXPECT_NE(turned, before);
  Run(1);
  EXPECT_FLOAT_EQ(view->targetYRotation, turned);
}

TEST_F(PlayerViewTest, ALentCameraComesBackAsItWas) {
  view->SetTargetDistance(9);
  Run(3);
  const Orbit before = *view;
  const Vec3 place = camera->node->Position();
  {
    CameraLoan loan(view);
    view->minDistance = 1;
    view->targetDistance = 3;
    view->targetYRotation = 200;
    view->SetTargetDistance(4);
    loan.LookBeside(1);
    Run(1);
    view->SetControlTarget(nullptr, camera);
    Run(1);
  }
  EXPECT_EQ(std::memcmp(&before, static_cast<const Orbit*>(view.get()), sizeof before), 0);
  Frame();
  EXPECT_LT(glm::distance(camera->node->Position(), place), 0.01f);
  EXPECT_EQ(Preferences::GetFloat("ViewDistance"), 9);
}
