#include "effects/effect_manager.h"
#include "effects/models/model_manger.h"
#include "effects/quality/culling_manager.h"
#include "effects/quality/graphics_quality_manager.h"
#include "platform/device/preferences.h"
#include "tests/entity/world.h"

TEST(QualityTest, TheDeviceDecidesUntilThePlayerDoes) {
  using enum GraphicsQuality;
  struct Case {
    GraphicsQualityManager::DeviceAbility device;
    GraphicsQuality level;
  };
  for (auto& [device, level] :
      std::vector<Case>{{{1500, 4, 4000, 2000, 50, "", ""}, Low}, {{1600, 4, 1300, 600, 40, "", ""}, Medium},
          {{1600, 2, 1300, 600, 40, "", ""}, Low}, {{1800, 8, 2600, 1000, 50, "", ""}, High},
          {{2100, 8, 1500, 510, 50, "", ""}, High}, {{1000, 1, 500, 100, 20, "", "ARM VMH"}, High},
          {{2290, 8, 4000, 1024, 50, "", ""}, SkyHigh}, {{2200, 8, 4000, 2000, 50, "HUAWEI P9", ""}, Medium},
          {{2300, 8, 4000, 2000, 50, "HUAWEI P20", ""}, SkyHigh}})
    EXPECT_EQ(GraphicsQualityManager::GetDefaultQuality(device), level) << device.processorMhz << device.model;
}

struct LimitsTest : EntityTest {};

TEST_F(LimitsTest, AQualitySetsWhatMayBeSeen) {
  GraphicsQualityManager::SetQuality(GraphicsQuality::Low);
  EXPECT_EQ(EffectManager::MAX_EFFECT_COUNT(), 15);
  EXPECT_EQ(GraphicsQualityManager::VisualRange(), 20);
  GraphicsQualityManager::SaveSettings();
  GraphicsQualityManager::SetLoginSceneHighQuality();
  EXPECT_EQ(GraphicsQualityManager::VisualRange(), 30);
  EXPECT_TRUE(GraphicsQualityManager::ForceHighQuality());
  GraphicsQualityManager::RestoreSettings();
  EXPECT_EQ(GraphicsQualityManager::Quality(), GraphicsQuality::Low);
  Preferences::Delete("GraphicsQuality");
}

TEST_F(LimitsTest, ThingsOutOfSightRestAndTheLastFillsAGap) {
  std::vector<Ref<ManualCullingObject>> objects;
  for (int i = 0; i < 51; ++i) objects.push_back(Scene::Add("thing")->Add<ManualCullingObject>());
  EXPECT_EQ(objects[50]->index, -1);
  EXPECT_EQ(CullingManager::Count(), 50);
  Scene::DestroyNow(objects[3]->node);
  EXPECT_EQ(objects[49]->index, 3);
  EXPECT_EQ(CullingManager::Count(), 49);
  Ref<ManualCullingObject> late = Scene::Add("thing")->Add<ManualCullingObject>();
  EXPECT_EQ(late->index, 49);
}

TEST_F(LimitsTest, AModelFollowsItsEntityAndServesItAgain) {
  Ref<Node> root = Scene::Add("root"), hand = Scene::Add("hand", root);
  Ref<Component> one = root->Add<ManualCullingObject>(), other = hand->Add<ManualCullingObject>();
  Ref<ModelObject> first = ModelManger::SetModelTransform(one, root, "hand", "plain");
  Until([&] { return bool(first->Model()); });
  Ref<Node> copy = first->Model();
  root->SetPosition({3, 0, 0});
  Frame();
  EXPECT_EQ(copy->Position(), Vec3(3, 0, 0));
  Ref<ModelObject> second = ModelManger::SetModelTransform(one, root, "hand", "monster_ridgewolf");
  EXPECT_EQ(first->state, ModelState::Expired);
  Frame();
  EXPECT_EQ(ModelManger::PoolCount(), 1);
  EXPECT_NE(ModelManger::SetModelTransform(other, root, "hand", "plain")->Model(), copy);
  EXPECT_EQ(ModelManger::SetModelTransform(one, root, "hand", "plain")->Model(), copy);
  ModelManger::SetMaxAcitveCount(ModelManger::ActiveCount());
  EXPECT_FALSE(ModelManger::SetModelPosition(one, {}, Quat(1, 0, 0, 0), "plain"));
}
