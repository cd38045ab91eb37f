#include "features/wardrobe/fitting_stage.h"

#include "play/input/input_manager.h"
#include "properties/wardrobe.h"
#include "tests/entity/world.h"

struct FittingStageTest : EntityTest {};

TEST_F(FittingStageTest, GivesTheWorldBack) {
  InputManager::CreateInstance();
  LoadVillage();
  NetObjectManager::SetMainPlayerID(7);
  Ref<PlayerEntity> player = AddPlayer(7, Scene::Find("Spawns")->Children().front()->Position());
  Until([&] { return player->Ready(); });
  Ref<Camera> camera = Camera::Main();
  auto view = player->node->Add<FreeCamThirdPersonController>();
  view->SetControlTarget(player, camera);
  view->targetDistance = 9.7f;
  view->targetYRotation = 100.4f;
  view->targetXRotation = 30;
  Run(4);
  const unsigned seen = unsigned(camera->cullingMask);
  const Vec3 eye = camera->node->Position();
  for (const bool rides : {false, true}) {
    {
      FittingStage stage;
      stage.Look()->Set(prop::FashionCloth, 20016007);
      stage.Ride(rides ? 20401001 : 0);
      stage.Hold(20016104);
      stage.Frame();
      Run(2);
      stage.Near(true);
      Run(2);
      EXPECT_NE(unsigned(camera->cullingMask), seen);
      EXPECT_GT(glm::distance(camera->node->Position(), eye), 3);
    }
    EXPECT_EQ(unsigned(camera->cullingMask), seen);
    EXPECT_EQ(view->targetDistance, 9) << "whole metres";
    EXPECT_EQ(view->minDistance, 2);
    EXPECT_EQ(view->maxDistance, 15);
    EXPECT_EQ(view->targetYRotation, 100);
    Run(3);
    EXPECT_LT(glm::distance(camera->node->Position(), eye), 1);
    for (const char* tried : {"FashionCloth", "FashionWeapon", "MountFacadeState"})
      EXPECT_EQ(player->netObject->GetPropInt(tried), 0) << tried;
  }
}
