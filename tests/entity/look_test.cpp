#include "effects/quality/graphics_quality_manager.h"
#include "platform/draw/camera.h"
#include "platform/physics/physics.h"
#include "tests/entity/world.h"

// Takes pictures of figures in the village for people to look at: entity_*.png in the folder for temporary files.
struct EntityLookTest : EntityTest {
  Window window{{.width = 960, .height = 540, .headless = true}};
  Ref<Texture> Picture(const std::string& name, Vec3 from, Vec3 at) {
    Camera::Main()->node->SetPosition(from);
    Camera::Main()->node->LookAt(at);
    Cameras::DrawAll();
    Ref<Texture> picture = GraphicsDevice::Current().Read();
    Files::Write(testing::TempDir() + "/entity_" + name + ".png", WritePng(*picture));
    return picture;
  }
  static float HeightAboveGround(const Ref<BaseEntity>& entity) {
    const Vec3 at = entity->Position();
    auto ground = Physics::Ray(at + Vec3(0, 1, 0), {0, -1, 0}, 10, LayerMask(LayerNumber("Terrain")));
    return ground ? at.y - ground->point.y : 100;
  }
};

TEST_F(EntityLookTest, PeopleAndBeastsStandOnTheGround) {
  LoadVillage();
  const Vec3 start = Scene::Find("Spawns/start")->Position();
  Ref<PlayerEntity> player = AddPlayer(7, start, {{"Weapon", 20000011}});
  Ref<BaseEntity> aunt = Add(8, 5002, start + Vec3(2, 0, 0)), wolf = Add(9, 6001, start + Vec3(-2, 0, 0));
  Until([&] { return player->Ready() && aunt->Ready() && wolf->Ready(); });
  Run(1);
  Picture("village", start + Vec3(1, 2, 5), start + Vec3(0, 1, 0));
  for (auto& [id, entity] : EntityManager::Entities()) EXPECT_NEAR(HeightAboveGround(entity), 0, 0.05) << id;
}

// Only some of a crowd cast real shadows, even if all appear at once. The others have a soft spot below them.
TEST_F(EntityLookTest, ACrowdCastsAsManyRealShadowsAsThereIsRoomFor) {
  GraphicsQualityManager::SetQuality(GraphicsQuality::SkyHigh);
  LoadVillage();
  const Vec3 start = Scene::Find("Spawns/start")->Position();
  std::vector<Ref<BaseEntity>> crowd;
  for (int i = 0; i < 40; ++i) crowd.push_back(Add(100 + i, 6001, start + Vec3(float(i % 8), 0, float(i / 8))));
  Until([&] { return std::ranges::all_of(crowd, [](auto& wolf) { return wolf->Ready(); }); });
  EXPECT_EQ(std::ranges::count(crowd, EntityShadowMode::High, [](auto& wolf) { return wolf->ShadowMode(); }), 35);
}
