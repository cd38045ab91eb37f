#include <benchmark/benchmark.h>

#include "platform/draw/renderer.h"
#include "platform/window/window.h"

// A crowd before the camera and an interface over it, at 1280 x 720. Aim without a graphics card:
// 60 figures of 2,500 triangles and 300 pictures in 60 ms.

static constexpr int bones = 26, rings = 50, sides = 25;

// A body of flat facets, each ring of it bent by two neighbouring bones.
static Ref<Mesh> MakeFigure() {
  Ref<Mesh> mesh = New<Mesh>();
  auto Point = [](int ring, int side) {
    float angle = glm::radians(360.0f * float(side) / sides), high = float(ring) / rings;
    float wide = 0.35f * std::sin(0.4f + high * 2.5f);
    return Vec3(std::cos(angle) * wide, high * 1.9f, std::sin(angle) * wide);
  };
  auto Add = [&](std::array<std::pair<int, int>, 3> corners) {
    Vec3 points[3];
    for (int i = 0; i < 3; ++i) points[i] = Point(corners[i].first, corners[i].second);
    Vec3 normal = glm::normalize(glm::cross(points[1] - points[0], points[2] - points[0]));
    for (int i = 0; i < 3; ++i) {
      int bone = std::min(bones - 2, corners[i].first * bones / rings);
      mesh->parts[0].push_back(uint32_t(mesh->positions.size()));
      mesh->positions.push_back(points[i]), mesh->normals.push_back(normal);
      mesh->colors.push_back(PackColor({0.2f + 0.02f * float(corners[i].second), 0.5f, 0.4f, 1}));
      mesh->bones.push_back(uint32_t(bone) | uint32_t(bone + 1) << 8);
      mesh->weights.push_back({0.5f, 0.5f, 0, 0});
    }
  };
  for (int ring = 0; ring < rings; ++ring)
    for (int side = 0; side < sides; ++side) {
      Add({{{ring, side}, {ring + 1, side}, {ring + 1, side + 1}}});
      Add({{{ring, side}, {ring + 1, side + 1}, {ring, side + 1}}});
    }
  for (int bone = 0; bone < bones; ++bone)
    mesh->bindPoses.push_back(Placement({0, -1.9f * float(bone) / bones, 0}, Quat(1, 0, 0, 0), Vec3(1)));
  mesh->FitBounds();
  return mesh;
}

static void AddFigure(const Ref<Mesh>& mesh, const Ref<Material>& material, Vec3 at) {
  Ref<SkinnedRenderer> figure = Scene::Add("figure")->Add<SkinnedRenderer>();
  figure->mesh = mesh, figure->materials = {material};
  figure->node->SetPosition(at);
  Ref<Node> above = figure->node;
  for (int bone = 0; bone < bones; ++bone) {
    above = Scene::Add("bone", above);
    if (bone) above->SetLocalPosition({0, 1.9f / bones, 0});
    figure->bones.push_back(above);
  }
}

// Pictures of eight textures, one after the other.
struct Pictures : DrawSource {
  Ref<Mesh> mesh = New<Mesh>();
  Ref<Material> material = New<Material>("UI/DefaultETC1-Gray");
  std::vector<Ref<Texture>> textures;

  void OnCreate() override {
    for (int i = 0; i < 8; ++i) textures.push_back(Texture::Make(64, 64, {0.1f * float(i), 0.5f, 0.6f, 0.8f}));
    for (int i = 0; i < 300; ++i) {
      uint32_t first = uint32_t(mesh->positions.size());
      float x = float(i % 25) * 50, y = float(i / 25) * 58;
      for (Vec2 corner : {Vec2(0, 0), Vec2(0, 1), Vec2(1, 1), Vec2(1, 0)}) {
        mesh->positions.push_back({x + corner.x * 44, y + corner.y * 44, 0});
        mesh->uvs.push_back(corner);
      }
      for (uint32_t corner : {0, 1, 2, 0, 2, 3}) mesh->parts[0].push_back(first + corner);
    }
  }
  void Collect(const Camera&, std::vector<DrawItem>& items) override {
    for (int i = 0; i < 300; ++i)
      items.push_back({.mesh = mesh.get(), .first = i * 6, .count = 6, .material = material.get(), .texture = textures[i % 8].get()});
  }
};

static void Crowd(benchmark::State& state) {
  Window window({.headless = true});
  Ref<Camera> camera = Scene::Add("camera")->Add<Camera>();
  camera->node->SetPosition({0, 3.5f, -8});
  camera->node->SetEuler({12, 0, 0});
  camera->cullingMask = LayerMask(0);
  Ref<Mesh> mesh = MakeFigure();
  Ref<Material> material = New<Material>("Rivi03/Player");
  for (int i = 0; i < state.range(0); ++i) AddFigure(mesh, material, {float(i % 10) * 1.2f - 5.4f, 0, float(i / 10) * 2});
  if (state.range(1)) {
    Ref<Camera> flat = Scene::Add("flat")->Add<Camera>();
    flat->orthographic = true, flat->orthographicSize = 360, flat->depth = 1, flat->clear = CameraClear::Depth;
    flat->cullingMask = LayerMask(5);
    flat->node->SetPosition({640, 360, -1});
    Scene::Add("pictures")->Add<Pictures>()->node->layer = 5;
  }
  std::vector<Ref<SkinnedRenderer>> figures;
  for (auto& node : Scene::TopNodes()) if (auto figure = node->Get<SkinnedRenderer>()) figures.push_back(figure);
  float turn = 0;
  for (auto _ : state) {
    turn += 3;
    for (auto& figure : figures)
      for (auto& bone : figure->bones) bone->SetLocalEuler({std::sin(turn * 0.02f), 0, std::cos(turn * 0.03f)});
    Cameras::DrawAll();  // the driver's threads fill pixels while the next frame begins
  }
  Scene::Stop();
}
BENCHMARK(Crowd)->ArgNames({"figures", "pictures"})->ArgsProduct({{0, 60}, {0, 1}})->Unit(benchmark::kMillisecond)->UseRealTime();
