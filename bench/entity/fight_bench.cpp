#include <benchmark/benchmark.h>

#include "bench/entity/fight.h"
#include "effects/effect_manager.h"
#include "platform/device/files.h"
#include "platform/draw/png.h"
#include "platform/window/window.h"

// Goals, without drawing: a frame of a fight costs less than 8 ms, even if 200 of 300 people fight and the others walk.
// If 240 people come into a fight of 60 at once, all have their names within a second, and no frame is longer than 20
// ms. After ten minutes there are no more nodes and no more memory than after one.
namespace {
void Fighting(benchmark::State& state) {
  Window window({.headless = true});
  Fight fight(int(state.range(0)));
  fight.AddWalkers(int(state.range(1)));
  fight.WaitUntilReady();
  for (int i = 0; i < 90; ++i) fight.Step();
  double longest = 0, sum = 0;
  int numbers = 0;
  for (auto _ : state) {
    const double time = fight.Step();
    longest = std::max(longest, time);
    sum += time;
    numbers = std::max(numbers, PanelManager::GetPanel("BattleDamagePanel")->GetTargetNode("content")->ChildCount());
  }
  auto count = [](auto is) {
    return double(std::ranges::count_if(EntityManager::Entities(), [&](auto& entry) { return is(*entry.second); }));
  };
  state.counters["ms of the thread"] = sum / double(state.iterations());
  state.counters["longest, ms"] = longest;
  state.counters["effects"] = EffectManager::EffectCount();
  state.counters["in a skill"] = count([](BaseEntity& entity) { return entity.SkillVaild(); });
  state.counters["walking"] = count([](BaseEntity& entity) { return entity.IsMoving(); });
  state.counters["numbers"] = numbers;
  Scene::Stop();
}
BENCHMARK(Fighting)
    ->ArgNames({"fighters", "walkers"})
    ->Args({60, 0})
    ->Args({200, 100})
    ->Iterations(900)
    ->Unit(benchmark::kMillisecond);

// The fight with drawing and the whole main screen, on a machine without a graphics card: the other processor cores
// fill the pixels while the next frame begins. Goal: 8 ms from frame to frame.
void FightDrawn(benchmark::State& state) {
  setenv("LP_NUM_THREADS", "7", true);
  Window window({.headless = true});
  Fight fight(60);
  GraphicsQualityManager::SetQuality(GraphicsQuality::Low);
  for (int i = 0; i < 90; ++i) {
    fight.Step();
    Cameras::DrawAll();
  }
  const double own = Now(), all = NowOfAll();
  for (auto _ : state) {
    fight.Step();
    Cameras::DrawAll();
  }
  state.counters["ms of the thread"] = (Now() - own) / double(state.iterations());
  state.counters["ms of all threads"] = (NowOfAll() - all) / double(state.iterations());
  // For comparing pictures.
  if (const char* file = std::getenv("PICTURE")) Files::Write(file, WritePng(*Cameras::TakePicture()));
  Scene::Stop();
}
BENCHMARK(FightDrawn)->Iterations(300)->Unit(benchmark::kMillisecond)->UseRealTime();

// A large window over the village, on a machine without a graphics card. Goal: 8 ms from frame to frame.
void WindowDrawn(benchmark::State& state) {
  setenv("LP_NUM_THREADS", "7", true);
  Window window({.headless = true});
  Fight fight(2);
  GraphicsQualityManager::SetQuality(GraphicsQuality::Low);
  PanelManager::OpenPanel("BackSelectPanel");
  auto frame = [] {
    Frame();
    Cameras::DrawAll();
  };
  for (int i = 0; i < 90; ++i) frame();
  const double all = NowOfAll();
  for (auto _ : state) frame();
  state.counters["ms of all threads"] = (NowOfAll() - all) / double(state.iterations());
  Scene::Stop();
}
BENCHMARK(WindowDrawn)->Iterations(300)->Unit(benchmark::kMillisecond)->UseRealTime();

void ComingIntoAFight(benchmark::State& state) {
  Window window({.headless = true});
  for (auto _ : state) {
    Fight fight(60);
    for (int i = 0; i < 90; ++i) fight.Step();
    double longest = 0;
    int frames = 0;
    named = 0;
    fight.Join(140);
    fight.AddWalkers(100);
    for (; named < 240; ++frames) {
      longest = std::max(longest, fight.Step());
      std::this_thread::sleep_for(std::chrono::milliseconds(30));
    }
    state.counters["seconds until all have names"] = frames / 30.0;
    for (int i = 0; i < 90; ++i) longest = std::max(longest, fight.Step());
    state.counters["longest frame, ms"] = longest;
    Scene::Stop();
  }
}
BENCHMARK(ComingIntoAFight)->Iterations(1)->Unit(benchmark::kMillisecond);

void TenMinutes(benchmark::State& state) {
  Window window({.headless = true});
  for (auto _ : state) {
    Fight fight(60);
    auto minutes = [&](int count) {
      for (int i = 0; i < count * 1800; ++i) fight.Step();
    };
    minutes(1);
    const double megabytes = Megabytes();
    const int nodes = NodesBelow(Scene::TopNodes());
    minutes(9);
    state.counters["more MB"] = Megabytes() - megabytes;
    state.counters["more nodes"] = NodesBelow(Scene::TopNodes()) - nodes;
    state.counters["nodes"] = nodes;
    Scene::Stop();
  }
}
BENCHMARK(TenMinutes)->Iterations(1)->Unit(benchmark::kSecond);
}  // namespace
