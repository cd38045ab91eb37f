#include "platform/physics/physics.h"

#include <gtest/gtest.h>

#include "platform/scene/layers.h"
#include "tests/trace.h"

struct PhysicsTest : testing::Test {
  void SetUp() override { trace.clear(); }
  void TearDown() override { Scene::Stop(); }
  static Ref<BoxCollider> Wall(Vec3 at, const char* layer = "Default") {
    Ref<Node> node = Scene::Add("wall");
    node->SetPosition(at);
    node->layer = LayerNumber(layer);
    Ref<BoxCollider> box = node->Add<BoxCollider>();
    box->SetBox(Vec3(0), {1, 4, 4});
    return box;
  }
};

TEST_F(PhysicsTest, RaysFindTheNearestOnTheirLayers) {
  auto near = Wall({5, 0, 0}), far = Wall({9, 0, 0}, "Terrain"), trigger = Wall({2, 0, 0});
  trigger->SetTrigger(true);
  auto hit = Physics::Ray(Vec3(0), {1, 0, 0}, 20);
  ASSERT_TRUE(hit);
  EXPECT_EQ(hit->collider, near);
  EXPECT_NEAR(hit->distance, 4.5f, 1e-4);
  EXPECT_NEAR(hit->normal.x, -1, 1e-4);
  EXPECT_EQ(Physics::Ray(Vec3(0), {1, 0, 0}, 20, LayerMask(LayerNumber("Terrain")))->collider, far);
  EXPECT_EQ(Physics::RayAll(Vec3(0), {1, 0, 0}, 20, ~0u, Physics::Triggers::Hit).size(), 3u);
  EXPECT_FALSE(Physics::Ray(Vec3(0), {1, 0, 0}, 4));
  EXPECT_FALSE(Physics::Ray(near->node->Position(), {0, 0, 1}, 9));  // starts inside the collider

  near->node->SetPosition({5, 0, 50});  // the next call already uses the new position
  EXPECT_EQ(Physics::Ray(Vec3(0), {1, 0, 0}, 20)->collider, far);
  far->node->SetActive(false);
  EXPECT_FALSE(Physics::Ray(Vec3(0), {1, 0, 0}, 20));
}

TEST_F(PhysicsTest, SweepsAndScaledMeshes) {
  auto ground = New<Mesh>();
  ground->positions = {{-1, 0, -1}, {-1, 0, 1}, {1, 0, 1}, {1, 0, -1}};
  ground->parts = {{0, 1, 2, 0, 2, 3}};
  Ref<Node> node = Scene::Add("ground");
  node->SetLocalScale({10, 1, 10});
  node->Add<MeshCollider>()->SetMesh(ground);
  auto hit = Physics::SweepSphere({8, 5, 8}, 0.5f, {0, -1, 0}, 10);
  ASSERT_TRUE(hit);
  EXPECT_NEAR(hit->distance, 4.5f, 0.05);
}

struct Shaper : Component {
  void OnCreate() override { node->Get<BoxCollider>()->SetBox(Vec3(0), Vec3(2)); }
};

TEST_F(PhysicsTest, AColliderIsThereOnceThoughItGetsItsMeasuresBeforeItIsShown) {
  Ref<Node> node = Scene::Add("box");
  node->SetActive(false);
  node->Add<Shaper>();
  node->Add<BoxCollider>();
  node->SetActive(true);
  EXPECT_EQ(Physics::RayAll({0, 0, -5}, {0, 0, 1}, 20).size(), 1u);
  Scene::DestroyNow(node);
  EXPECT_TRUE(Physics::RayAll({0, 0, -5}, {0, 0, 1}, 20).empty());
}

struct Watcher : Component, TriggerReceiver {
  void OnTriggerEnter(Ref<Collider> other) override { trace += "+" + other->node->name; }
  void OnTriggerStay(Ref<Collider> other) override { trace += "=" + other->node->name; }
  void OnTriggerExit(Ref<Collider> other) override { trace += "-" + (other ? other->node->name : "gone"); }
};

TEST_F(PhysicsTest, TriggersNoticeWhoMovesInAndOut) {
  Ref<Node> zone = Scene::Add("zone"), hero = Scene::Add("hero");
  auto sphere = zone->Add<SphereCollider>();
  sphere->SetTrigger(true);
  sphere->SetRadius(2);
  zone->Add<Watcher>();
  Wall({0, 0, 10});
  hero->Add<CapsuleCollider>();
  auto step = [&](float x) {
    hero->SetPosition({x, 0, 0});
    Physics::Step();
    return Trace();
  };
  EXPECT_EQ(step(5), "");
  EXPECT_EQ(step(2.2f), "+hero");
  EXPECT_EQ(step(1), "=hero");
  EXPECT_EQ(step(2.6f), "-hero");
  sphere->SetRadius(3);
  EXPECT_EQ(step(2.6f), "+hero");
  Scene::DestroyNow(hero);
  Physics::Step();
  EXPECT_EQ(Trace(), "-gone");
}
