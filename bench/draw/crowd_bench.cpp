/*
 * Measures layout and drawing of skinned figures, with or without an interface over them. The
 * figures share one mesh and one material, but each has its own chain of bones. Everything is
 * built and drawn once before the clock starts; then each round bends the bones, lays out the
 * canvases and draws.
 */
#include <benchmark/benchmark.h>

#include "bench/clock.h"
#include "platform/draw/renderer.h"
#include "platform/text/text.h"
#include "platform/widgets/canvas.h"
#include "platform/widgets/image.h"
#include "platform/window/window.h"

// A crowd before the camera with an interface over it, at 1280 x 720. Goal without a graphics card: 60 figures with
// 2,500 triangles, 300 pictures and 200 texts take at most three quarters of the time of commit d9f8e72, see
// bench/compare.

static constexpr int bones = 26, rings = 50, sides = 25;

// A body of flat facets. Two neighbouring bones bend each of its rings.
static Ref<Mesh> MakeFigure() {
  Ref<Mesh> mesh = New<Mesh>();
  // Side 25 lands on side 0 again, which closes the ring. The radius is about 0.14 at the bottom,
  // 0.35 a little below the middle and 0.08 at the top.
  auto Point = [](int ring, int side) {
    float angle = glm::radians(360.0f * float(side) / sides), high = float(ring) / rings;
    float wide = 0.35f * std::sin(0.4f + high * 2.5f);
    return Vec3(std::cos(angle) * wide, high * 1.9f, std::sin(angle) * wide);
  };
  // Each triangle gets three vertices of its own, because corners shared with its neighbours
  // couldn't keep a flat normal for each facet.
  auto Add = [&](std::array<std::pair<int, int>, 3> corners) {
    Vec3 points[3];
    for (int i = 0; i < 3; ++i) points[i] = Point(corners[i].first, corners[i].second);
    Vec3 normal = glm::normalize(glm::cross(points[1] - points[0], points[2] - points[0]));
    for (int i = 0; i < 3; ++i) {
      // Ring 25 gets bones 13 and 14. Ring 50 would get 26, so the limit of 24 keeps the second
      // bone within the 26 that exist.
      int bone = std::min(bones - 2, corners[i].first * bones / rings);
      mesh->parts[0].push_back(uint32_t(mesh->positions.size()));
      mesh->positions.push_back(points[i]);
      mesh->normals.push_back(normal);
      mesh->colors.push_back(PackColor({0.2f + 0.02f * float(corners[0].second), 0.5f, 0.4f, 1}));
      // One byte for each index: bones 13 and 14 give 13 + 14 * 256 = 3597. The two upper bytes
      // stay zero and have no weight.
      mesh->bones.push_back(uint32_t(bone) | uint32_t(bone + 1) << 8);
      mesh->weights.push_back({0.5f, 0.5f, 0, 0});
    }
  };
  // 50 rings of 25 sides with two triangles each make the 2,500 triangles.
  for (int ring = 0; ring < rings; ++ring)
    for (int side = 0; side < sides; ++side) {
      Add({{{ring, side}, {ring + 1, side}, {ring + 1, side + 1}}});
      Add({{{ring, side}, {ring + 1, side + 1}, {ring, side + 1}}});
    }
  // Takes a bone's height at rest away from the points, 0.95 for bone 13. It must match the steps
  // of 1.9 / bones in AddFigure, or the body would be distorted even at rest.
  for (int bone = 0; bone < bones; ++bone)
    mesh->bindPoses.push_back(Placement({0, -1.9f * float(bone) / bones, 0}, Quat(1, 0, 0, 0), Vec3(1)));
  mesh->FitBounds();
  Ref<Mesh> packed = New<Mesh>();
  // Goes through the saved form, so what is drawn is what Load makes of it and not the arrays
  // filled above.
  packed->Load(Mesh::Save(*mesh));
  return packed;
}

static void AddFigure(const Ref<Mesh>& mesh, const Ref<Material>& material, Vec3 at) {
  Ref<SkinnedRenderer> figure = Scene::Add("figure")->Add<SkinnedRenderer>();
  figure->mesh = mesh;
  figure->materials = {material};
  figure->node->SetPosition(at);
  Ref<Node> above = figure->node;
  for (int bone = 0; bone < bones; ++bone) {
    above = Scene::Add("bone", above);
    if (bone) above->SetLocalPosition({0, 1.9f / bones, 0});
    // The order must be that of the bone indices in the mesh, from the bottom up.
    figure->bones.push_back(above);
  }
}

// An interface of 300 pictures with eight textures, and 200 short texts.
static void AddScreen() {
  Ref<Node> screen = Scene::AddRect("screen", nullptr);
  screen->layer = 5;
  screen->Add<Canvas>();
  std::vector<Ref<Sprite>> sprites;
  for (int i = 0; i < 8; ++i)
    sprites.push_back(Sprite::Make(Texture::Make(64, 64, {0.1f * float(i), 0.5f, 0.6f, 0.8f})));
  auto add = [&](int column, int row, Vec2 size) {
    Ref<Node> node = Scene::AddRect("part", screen);
    node->GetRect()->SetAnchoredPosition({float(column) * 75 - 900, float(row) * 85 - 480});
    node->GetRect()->SetSize(size);
    return node;
  };
  // 25 columns and 12 rows. Neighbours in a row have different textures.
  for (int i = 0; i < 300; ++i) add(i % 25, i / 25, {66, 66})->Add<Image>()->sprite = sprites[i % 8];
  // The texts use the same grid, 20 columns by 10 rows, and so lie over the pictures.
  for (int i = 0; i < 200; ++i)
    add(i % 20, i / 20, {90, 30})->Add<Text>()->text = i % 2 ? "Wolf " + std::to_string(i) : "长剑 +7";
}

static void Crowd(benchmark::State& state) {
  Window window({.headless = true});
  Ref<Camera> camera = Scene::Add("camera")->Add<Camera>();
  camera->node->SetPosition({0, 3.5f, -8});
  camera->node->SetEuler({12, 0, 0});
  camera->cullingMask = LayerMask(0);
  Ref<Mesh> mesh = MakeFigure();
  Ref<Material> material = New<Material>("Rivi03/Player");
  for (int i = 0; i < state.range(0); ++i)
    AddFigure(mesh, material, {float(i % 10) * 1.2f - 5.4f, 0, float(i / 10) * 2});
  if (state.range(1)) AddScreen();
  std::vector<Ref<SkinnedRenderer>> figures;
  // The figures were added without a parent, so they are found among the top nodes.
  for (auto& node : Scene::TopNodes())
    if (auto figure = node->Get<SkinnedRenderer>()) figures.push_back(figure);
  Canvases::LayOut();
  Cameras::DrawAll();  // loads shaders and pictures
  float turn = 0;
  // Taken after the first drawing, so that loading doesn't count.
  const double before = NowOfAll();
  for (auto _ : state) {
    turn += 3;
    // The bones get equal angles, but each hangs from the one before, so the bends add up along
    // the chain.
    for (auto& figure : figures)
      for (auto& bone : figure->bones) bone->SetLocalEuler({std::sin(turn * 0.02f), 0, std::cos(turn * 0.03f)});
    Canvases::LayOut();
    Cameras::DrawAll();  // the driver's threads fill the pixels while the next frame begins
  }
  state.counters["all threads, ms"] = (NowOfAll() - before) / double(state.iterations());
  Scene::Stop();
}
// Four runs. The one without figures and screen shows the cost of an empty picture, to compare the
// others with.
BENCHMARK(Crowd)
    ->ArgNames({"figures", "screen"})
    ->ArgsProduct({{0, 60}, {0, 1}})
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime();
