#include "core/helpers/layer.h"
#include "platform/nav/navigation.h"
#include "platform/physics/physics.h"
#include "play/cameras/free_cam_third_person_controller.h"
#include "play/cameras/third_rotate_role.h"
#include "play/input/input_manager.h"
#include "tests/entity/world.h"

// The main player in the village, with the camera that SceneManager creates.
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

TEST_F(PlayerViewTest, TheCameraStaysInFrontOfWalls) {
  const unsigned solid = Layer::Make({Layer::SmallBuild, Layer::MiddleBuild, Layer::LargeBuild, Layer::Default});
  int nearer = 0, close = 0;
  for (float x = 20; x < 110; x += 15)  // all over the village, even at houses
    for (float z = 20; z < 110; z += 15) {
      const auto ground = Navigation::Nearest({x, 1, z}, 5);
      if (!ground) continue;
      player->SetPosition(*ground);
      for (float yaw = 0; yaw < 360; yaw += 45) {
        view->targetXRotation = 10;
        view->targetYRotation = yaw;
        Run(2);
        const Vec3 way = camera->node->Position() - Head();
        nearer += glm::length(way) < 9;
        close += !player->IsVisible();
        EXPECT_EQ(glm::length(way) < 2, !player->IsVisible());
        EXPECT_FALSE(Physics::Ray(Head(), glm::normalize(way), glm::length(way), solid)) << x << " " << z << " " << yaw;
      }
    }
  EXPECT_GT(nearer, 0) << "no wall stood in its way";
  EXPECT_GT(close, 0) << "no wall was so near that it looked out of his eyes";
}

TEST_F(PlayerViewTest, AxesWalkThePlayerAsTheCameraLooks) {
  view->UseValueResetCamera(12, 270, false);  // looks towards the square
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

// Walks against obstacles from all directions. As long as there is a way along the wall, the player must take it.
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
  EXPECT_FLOAT_EQ(view->targetDistance, 2.7f);
  EXPECT_FLOAT_EQ(view->PreferredDistance(0), 10) << "the next scene begins with the player's own distance";
  for (int i = 0; i < 100; ++i) Frame();
  EXPECT_FLOAT_EQ(view->targetXRotation, 5);
  InputManager::UpdateAxis(InputManager::touchYAxisName, -30);
  for (int i = 0; i < 5; ++i) Frame();
  EXPECT_FLOAT_EQ(view->targetDistance, 10);

  // An automatic walk turns the camera, and brings the distance back, too.
  InputManager::UpdateAxis(InputManager::touchYAxisName, 30);
  for (int i = 0; i < 100; ++i) Frame();
  InputManager::UpdateAxis(InputManager::touchYAxisName, 0);
  EXPECT_FLOAT_EQ(view->targetDistance, 2.7f);
  Scene::Add("turns")->Add<ThirdRotateRole>();
  player->StartAutoMove(player->Position() + Vec3(0, 0, 8), {});
  Run(0.5f);
  EXPECT_FLOAT_EQ(view->targetDistance, 10);
}
