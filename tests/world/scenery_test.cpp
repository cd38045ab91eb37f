// Details that make a scene lively, and the edges of its ground.
#include <gtest/gtest.h>

#include "platform/draw/terrain_tile.h"
#include "platform/scene/template.h"
#include "scenes/scenery/scenery.h"

namespace {
struct SceneryTest : testing::Test {
  ~SceneryTest() override {
    Scene::Stop();
    GraphicsDevice::Use(nullptr);
  }
  static Ref<Camera> MainCamera() {
    Ref<Node> node = Scene::Add("camera");
    node->tag = "MainCamera";
    return node->Add<Camera>();
  }
};

TEST_F(SceneryTest, WhatStandsInTheMiddleOfTheViewIsSeenThrough) {
  MainCamera();
  Ref<Node> rock = Scene::Add("rock");
  rock->Add<MeshRenderer>()->materials = {New<Material>("World/Solid")};
  rock->Add<GeometrySeeThrough>();
  const Ref<Material> material = rock->Get<MeshRenderer>()->OwnMaterial();
  EXPECT_EQ(material->shader, "World/Alternative/See Through/Solid");
  rock->TellVisible(true);
  for (auto [degrees, opacity] : {std::pair(10.0f, 0.18f), {15.5f, 0.5f}, {20.0f, 1.0f}}) {
    rock->SetPosition(FromEuler({0, degrees, 0}) * Vec3(0, 0, 10));
    Scene::Frame(0.1);
    EXPECT_NEAR(material->GetColor("_Color").a, opacity, 0.01f) << degrees;
  }
}

TEST_F(SceneryTest, CloudsBeginAnewWhenTheyHavePassed) {
  for (auto [wind, farthest] : {std::pair(1.0f, 15.0f), {-1.0f, -15.0f}}) {
    Ref<Node> cloud = Scene::Add("cloud");
    cloud->SetPosition({10, 0, 0});
    Ref<MovingShadows> shadows = cloud->Add<MovingShadows>();
    shadows->WindSpeedX = wind;
    shadows->LightCookieSize = 5;
    float reached = 10;
    for (int i = 0; i < 270; ++i) {
      Scene::Frame(0.1);
      if ((cloud->Position().x - reached) * wind > 0) reached = cloud->Position().x;
    }
    EXPECT_NEAR(reached, farthest, 0.11f);
  }
}

struct Lantern : Component {
  HANDLER(OnSeen);
  void OnSeen(bool visible) { seen += visible ? "seen " : "hidden "; }
  std::string seen;
};
REGISTER(Lantern);

TEST_F(SceneryTest, SheetsNameWhoHearsOfVisibility) {
  NodeData lantern{.Name = "lantern",
      .Components = {{.Class = "Lantern"}, {.Class = "VisibleOrInvisible", .Fields = {"ChangeEvent", "OnSeen"}}}};
  Ref<Node> node = New<Template>(lantern)->Copy();
  node->TellVisible(true);
  node->TellVisible(false);
  EXPECT_EQ(node->Get<Lantern>()->seen, "seen hidden ");
  EXPECT_FALSE(node->Get<VisibleOrInvisible>()->isVisibleCam());
}

struct CountingDevice : GraphicsDevice {
  static inline size_t items = 0;
  void Draw(View& view) override { items = view.items.size(); }
  void Present() override {}
  Ref<Texture> Read(Ref<RenderTexture>) override { return nullptr; }
};

// The ground has an edge on each side without a visible neighbour.
TEST_F(SceneryTest, GroundsMeetWithoutASeam) {
  GraphicsDevice::Use(std::make_unique<CountingDevice>());
  Ref<Mesh> square = New<Mesh>();
  square->positions = {{0, 0, 0}, {0, 0, 32}, {32, 0, 32}, {32, 0, 0}};
  square->parts = {{0, 1, 2, 0, 2, 3}};
  square->FitBounds();
  Ref<TerrainTile> left = Scene::Add("left")->Add<TerrainTile>(), right = Scene::Add("right")->Add<TerrainTile>();
  left->mesh = right->mesh = square;
  right->node->SetPosition({32, 0, 0});
  Ref<Camera> camera = MainCamera();
  camera->node->SetPosition({32, 60, 16});
  camera->node->SetEuler({90, 0, 0});
  auto drawn = [&] {
    camera->Render();
    return CountingDevice::items;
  };
  const size_t apart = drawn();
  left->SetNeighbors({nullptr, nullptr, right, nullptr});
  right->SetNeighbors({left, nullptr, nullptr, nullptr});
  EXPECT_EQ(apart, drawn() + 2);
  right->node->SetActive(false);
  EXPECT_EQ(apart, drawn() + 5);
}
}  // namespace
