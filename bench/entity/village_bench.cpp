#include <benchmark/benchmark.h>

#include "bench/entity/village.h"
#include "platform/window/window.h"
#include "scenes/streaming/scene_trunk_mgr.h"

// Drawing the village on a machine without a graphics card, where the processor fills the pixels; and the meadow with
// all its plants. Goal: faster than the commit before, see bench/compare.
static void DrawFrom(benchmark::State& state, const std::string& place, const std::string& spawn, bool growing) {
  Window window({.headless = true});
  LoadVillage(place);
  const Vec3 start = Scene::Find("Spawns/" + spawn)->Position();
  Camera::Main()->node->SetPosition(start + Vec3(0, 5, -9));
  Camera::Main()->node->LookAt(start + Vec3(0, 1, 0));
  if (growing) Scene::Find("Cells")->Get<SceneTrunkMgr>()->SetAgent(Scene::Find("Spawns/" + spawn));
  for (int i = 0; growing && i < 300; ++i) {
    Frame();
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  for (int i = 0; i < 3; ++i) Cameras::DrawAll();  // loads the shaders
  const double before = NowOfAll(), shapes = double(GraphicsDevice::Current().work.triangles);
  for (auto _ : state) Cameras::DrawAll();
  state.counters["all threads, ms"] = (NowOfAll() - before) / double(state.iterations());
  state.counters["triangles"] =
      (double(GraphicsDevice::Current().work.triangles) - shapes) / double(state.iterations());
  Scene::Stop();
}
static void Village(benchmark::State& state) { DrawFrom(state, "willow_ford", "start", false); }
static void Meadow(benchmark::State& state) { DrawFrom(state, "heron_meadow", "farm", true); }
BENCHMARK(Village)->Iterations(60)->Unit(benchmark::kMillisecond)->UseRealTime();
BENCHMARK(Meadow)->Iterations(60)->Unit(benchmark::kMillisecond)->UseRealTime();
