#include <gtest/gtest.h>

#include "platform/draw/png.h"
#include "platform/draw/renderer.h"
#include "platform/window/window.h"

// What really comes out, drawn in memory. Pixels are compared with some tolerance, since drivers differ.
struct PictureTest : testing::Test {
  Window window{{.width = 200, .height = 100, .headless = true}};
  Ref<Camera> camera = Scene::Add("camera")->Add<Camera>();

  void SetUp() override {
    ResetLogCounts();
    camera->orthographic = true;  // 20 x 10 units, so that a unit is ten pixels
    camera->clear = CameraClear::Color;
    camera->node->SetPosition({0, 0, -10});
  }
  void TearDown() override {
    EXPECT_EQ(CountedLogs().errors, 0) << CountedLogs().lastError;
    Scene::Stop();
  }

  // A rectangle that faces the camera: its front is where its corners run clockwise.
  static Ref<Mesh> MakeQuad(float width, float height, Color color) {
    Ref<Mesh> mesh = New<Mesh>();
    float x = width / 2, y = height / 2;
    mesh->positions = {{-x, -y, 0}, {-x, y, 0}, {x, y, 0}, {x, -y, 0}};
    mesh->normals.assign(4, {0, 0, -1});
    mesh->uvs = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
    mesh->colors.assign(4, PackColor(color));
    mesh->parts = {{0, 1, 2, 0, 2, 3}};
    mesh->FitBounds();
    return mesh;
  }
  static Ref<MeshRenderer> AddQuad(Vec3 at, float width, float height, Color color, std::string shader = "Plain") {
    Ref<MeshRenderer> renderer = Scene::Add("quad")->Add<MeshRenderer>();
    renderer->mesh = MakeQuad(width, height, color);
    renderer->materials = {New<Material>(std::move(shader))};
    renderer->node->SetPosition(at);
    return renderer;
  }

  Ref<Texture> Take() {
    Cameras::DrawAll();
    return GraphicsDevice::Current().Read();
  }
  static void Expect(Ref<Texture> picture, int x, int y, Color wanted, const char* what) {
    Color is = picture->PixelAt(x, y);
    float off = std::max({std::abs(is.r - wanted.r), std::abs(is.g - wanted.g), std::abs(is.b - wanted.b), std::abs(is.a - wanted.a)});
    EXPECT_LT(off, 0.02f) << what << " at " << x << ' ' << y << ": " << is.r << ' ' << is.g << ' ' << is.b << ' ' << is.a;
  }
};
static constexpr Color black{0, 0, 0, 1}, red{1, 0, 0, 1}, green{0, 1, 0, 1}, blue{0, 0, 1, 1}, white{1, 1, 1, 1};

TEST_F(PictureTest, ShowsWhatStandsWhere) {
  AddQuad({-9, -4, 0}, 2, 2, red);                    // lower left
  AddQuad({9, 4, 0}, 2, 2, green);                    // upper right
  AddQuad({0, 0, 5}, 4, 4, blue);                     // behind ...
  AddQuad({1, 0, 0}, 2, 4, white);                    // ... this
  AddQuad({-5, 0, 0}, 2, 2, red)->node->SetEuler({0, 180, 0});       // seen from behind: not there
  AddQuad({5, 0, 0}, 2, 2, green)->node->SetLocalScale({-1, 1, 1});  // mirrored: its front stays its front
  Ref<Texture> picture = Take();
  Expect(picture, 10, 10, red, "lower left");
  Expect(picture, 190, 90, green, "upper right");
  Expect(picture, 90, 50, blue, "behind");
  Expect(picture, 110, 50, white, "before");
  Expect(picture, 50, 50, black, "back");
  Expect(picture, 150, 50, green, "mirrored");
}
