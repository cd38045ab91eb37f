#include <benchmark/benchmark.h>

#include "bench/entity/packed.h"
#include "core/config/config_manager.h"

// Loads all tables of the game on a machine without spare cores. Goal: 30 frames.
static void TablesWithoutWorkers(benchmark::State& state) {
  UsePackedContent();
  ConfigManager::UseWorkers(false);
  for (auto _ : state) {
    int frames = 0;
    for (; !ConfigManager::isDone(); ++frames) Scene::Frame(1 / 30.0);
    state.counters["frames"] = frames;
    state.PauseTiming();
    Scene::Stop();
    state.ResumeTiming();
  }
  ConfigManager::UseWorkers(true);
}
BENCHMARK(TablesWithoutWorkers)->Unit(benchmark::kMillisecond)->Iterations(5);
