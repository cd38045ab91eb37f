#include <gtest/gtest.h>

#include "platform/draw/renderer.h"
#include "platform/draw/visibility_group.h"
#include "tests/trace.h"

struct Watcher : Component {
  void OnBecameVisible() override { trace += "visible "; }
  void OnBecameInvisible() override { trace += "invisible "; }
};
REGISTER(Watcher);

struct CameraTest : testing::Test {
  Ref<Camera> camera = Scene::Add("camera")->Add<Camera>();
  void SetUp() override { GraphicsDevice::Current().SetSize(1000, 500); }
  void TearDown() override { Scene::Stop(); }

  Ref<MeshRenderer> AddTriangle(Vec3 position) {
    Ref<MeshRenderer> renderer = Scene::Add("triangle")->Add<MeshRenderer>();
    renderer->mesh = New<Mesh>();
    renderer->mesh->positions = {{-1, 0, 0}, {0, 1, 0}, {1, 0, 0}};
    renderer->mesh->parts = {{0, 1, 2}};
    renderer->mesh->FitBounds();
    renderer->node->SetPosition(position);
    return renderer;
  }
};

static void ExpectNear(Vec3 a, Vec3 b) { EXPECT_LT(glm::distance(a, b), 1e-3f) << a.x << ' ' << a.y << ' ' << a.z; }

TEST_F(CameraTest, PointsGoToTheScreenAndBack) {
  camera->node->SetPosition({10, 2, 3});
  camera->node->SetEuler({0, 90, 0});  // looks along x, so that -z is to the right
  camera->fieldOfView = 90;
  ExpectNear(camera->WorldToScreen({20, 2, 3}), {500, 250, 10});
  ExpectNear(camera->WorldToScreen({20, 7, -7}), {750, 375, 10});
  EXPECT_LT(camera->WorldToViewport({0, 2, 3}).z, 0);  // behind the camera
  for (bool flat : {false, true}) {
    camera->orthographic = flat;
    Vec3 point{17, 3, 1};
    ExpectNear(camera->ScreenToWorld(camera->WorldToScreen(point)), point);
    Ray ray = camera->ScreenRay(Vec2(camera->WorldToScreen(point)));
    ExpectNear(ray.At(glm::dot(point - ray.origin, ray.direction)), point);
  }
}

TEST_F(CameraTest, AnotherViewHoldsUntilTheReset) {
  camera->SetWorldToCamera(glm::inverse(Placement({5, 0, 0}, Quat(1, 0, 0, 0), {1, 1, -1})));
  ExpectNear(camera->WorldToViewport({5, 0, 4}), {0.5f, 0.5f, 4});
  ExpectNear(Vec3(camera->CameraToWorld() * Vec4(0, 0, -2, 1)), {5, 0, 2});
  camera->ResetWorldToCamera();
  ExpectNear(camera->WorldToViewport({0, 0, 4}), {0.5f, 0.5f, 4});
}

TEST_F(CameraTest, TellsWhatComesIntoViewAndLeavesIt) {
  Ref<MeshRenderer> ahead = AddTriangle({0, 0, 20});
  ahead->node->Add<Watcher>()->SetEnabled(false);
  Ref<MeshRenderer> behind = AddTriangle({0, 0, -20});
  Cameras::DrawAll();
  EXPECT_TRUE(ahead->WasSeen());
  EXPECT_FALSE(behind->WasSeen());
  Cameras::DrawAll();
  EXPECT_EQ(Trace(), "visible ");

  struct {
    const char* name;
    std::function<void()> hide, show;
  } ways[] = {
      {"distance of its layer", [&] { camera->layerDistances[0] = 10; }, [&] { camera->layerDistances[0] = 0; }},
      {"far clip", [&] { camera->farClip = 15; }, [&] { camera->farClip = 100; }},
      {"mask", [&] { camera->cullingMask &= ~LayerMask(0); }, [&] { camera->cullingMask |= LayerMask(0); }},
      {"hidden", [&] { ahead->node->SetActive(false); }, [&] { ahead->node->SetActive(true); }},
      {"camera off", [&] { camera->SetEnabled(false); }, [&] { camera->SetEnabled(true); }}};
  for (auto& way : ways) {
    way.hide();
    Cameras::DrawAll();
    EXPECT_EQ(Trace(), "invisible ") << way.name;
    way.show();
    Cameras::DrawAll();
    EXPECT_EQ(Trace(), "visible ") << way.name;
  }
}

TEST_F(CameraTest, GroupsOfSpheresFollowTheLastDrawing) {
  Ref<VisibilityGroup> group = New<VisibilityGroup>();
  group->spheres = {{{0, 0, 10}, 1}, {{0, 0, -10}, 1}, {{0, 0, -0.5f}, 1}, {{0, 0, 5}, 1}};
  group->count = 3;
  auto Visible = [&] {
    Cameras::DrawAll();
    std::vector<int> visible;
    for (int i = 0; i < 4; ++i)
      if (group->IsVisible(i)) visible.push_back(i);
    return visible;
  };
  EXPECT_EQ(Visible(), (std::vector{0, 1, 2}));  // there is no camera yet, and `count` is 3
  group->camera = camera;
  EXPECT_EQ(Visible(), (std::vector{0, 2}));
  camera->node->SetEuler({0, 180, 0});
  EXPECT_EQ(Visible(), (std::vector{1, 2}));
}
