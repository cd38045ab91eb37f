#include <benchmark/benchmark.h>

#include "bench/entity/village.h"
#include "platform/window/window.h"

// What a picture of the village costs a machine without a graphics card, where the processor's threads fill the pixels.
// Aim: less than with the commit before, see bench/compare.
static void Village(benchmark::State& state) {
  Window window({.headless = true});
  LoadVillage();
  const Vec3 start = Scene::Find("Spawns/start")->Position();
  Camera::Main()->node->SetPosition(start + Vec3(0, 5, -9));
  Camera::Main()->node->LookAt(start + Vec3(0, 1, 0));
  for (int i = 0; i < 3; ++i) Cameras::DrawAll();  // shaders come with the first frame
  const double before = NowOfAll();
  for (auto _ : state) Cameras::DrawAll();
  state.counters["all threads, ms"] = (NowOfAll() - before) / double(state.iterations());
  Scene::Stop();
}
BENCHMARK(Village)->Iterations(60)->Unit(benchmark::kMillisecond)->UseRealTime();
