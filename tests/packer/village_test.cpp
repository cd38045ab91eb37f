#include "platform/anim/animator.h"
#include "platform/assets/kinds.h"
#include "platform/assets/level.h"
#include "platform/device/files.h"
#include "platform/draw/camera.h"
#include "platform/draw/png.h"
#include "platform/physics/physics.h"
#include "platform/window/window.h"
#include "tests/packer/content.h"
#include "tests/until.h"

// A player runs through the village, drawn from the packed bundles. The picture is saved as village.png in the folder
// for temporary files, for people to look at.
struct Village : ContentTest {
  Window window{{.width = 640, .height = 360, .headless = true}};

  static void LoadLevel(const std::string& name) {
    Ref<LevelLoading> loading = Levels::Load(Bundle::Find("scenes/scene_" + name + ".bundle"), name, false);
    ASSERT_TRUE(Comes([&] { return loading->IsDone(); }, [] { Scene::Frame(0.01); }) && !loading->HasFailed());
  }
};

TEST_F(Village, IsSeenAndStoodOn) {
  LoadLevel("willow_ford");
  Ref<Node> spawn = Scene::Find("Spawns/start"), wanderer = Scene::Add("wanderer");
  auto ground = Physics::Ray(spawn->Position() + Vec3(0, 1, 0), {0, -1, 0}, 10, LayerMask(LayerNumber("Terrain")));
  ASSERT_TRUE(ground);
  EXPECT_NEAR(ground->point.y, spawn->Position().y, 0.05f);
  // A player behind a tree or a stall is drawn so that one sees where.
  EXPECT_TRUE(Physics::SweepSphere(
      spawn->Position() + Vec3(0, 40, 0), 20, {0, -1, 0}, 40, LayerMask(LayerNumber("Furniture"))));

  wanderer->SetPosition(ground->point);
  wanderer->SetRotation(spawn->Rotation());
  Ref<Node> model = Load<NodeTemplate>("models/mdl_heron_boy.bundle", "heron_boy")->Copy(wanderer);
  Load<NodeTemplate>("effects/fx_weapon_sword.bundle", "weapon_sword")->Copy(model->FindBelow("weapon_R_01"));
  model->Get<Animator>()->SetBool("run", true);
  for (int i = 0; i < 20; ++i) {
    Scene::Frame(1 / 30.0);
    Animators::Step(1 / 30.0f);
  }
  Cameras::DrawAll();
  Ref<Texture> picture = GraphicsDevice::Current().Read();
  Files::Write(testing::TempDir() + "/village.png", WritePng(*picture));

  // The camera looks over the shoulder: a teal robe before a sandy square.
  Vec3 back = Camera::Main()->WorldToScreen(model->FindBelow("arm_L")->Position());
  Color robe = picture->PixelAt(int(back.x), int(back.y)), square = picture->PixelAt(int(back.x) - 60, int(back.y));
  EXPECT_GT(robe.g, robe.r * 1.5f);
  EXPECT_GT(square.r, square.b * 1.3f);
}
