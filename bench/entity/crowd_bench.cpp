#include <benchmark/benchmark.h>

#include <cmath>

#include "bench/entity/village.h"
#include "platform/device/files.h"
#include "platform/draw/png.h"
#include "platform/window/window.h"
#include "ui/panels/panel_manager.h"

// The village full of people. Goals, without drawing: 300 people walking around the player cost 8 ms a frame. When all
// come at once, everybody has a name within a second, and no frame is longer than 20 ms. 200 people take 200 draw calls
// and 100,000 triangles, and their names cost 1 ms. Nothing remains of people who have left.

// Players, villagers and wolves by turns; the first is the main player. A few come each frame, as the server sends
// them.
struct Coming {
  double longest = 0;  // longest frame, in ms
  int frames = 0;  // frames until all were there, with their names
};
static Coming Gather(int count) {
  const Vec3 start = Scene::Find("Spawns/start")->Position();
  NetObjectManager::SetMainPlayerID(1);
  Coming coming;
  named = 0;
  auto frame = [&] {
    coming.longest = std::max(coming.longest, Frame());
    ++coming.frames;
  };
  for (int i = 0; i < count; ++i) {
    const float angle = float(i) * 2.4f, distance = std::sqrt(float(i)) * 1.6f;
    Add(1 + i, std::array{0, 5002, 6001, 0}[size_t(i % 4)],
        start + Vec3(std::cos(angle), 0, std::sin(angle)) * distance);
    if (i % 32 == 31) frame();
  }
  auto ready = [](auto& entry) { return entry.second->Ready() && entry.second->SkillActionLoaded(); };
  // waits, so that workers have as much time as in the game
  while (named < count) {
    frame();
    std::this_thread::sleep_for(std::chrono::milliseconds(30));
  }
  const int frames = coming.frames;
  while (!std::ranges::all_of(EntityManager::Entities(), ready)) {
    frame();
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  coming.frames = frames;
  return coming;
}

static GraphicsDevice::Work Drawn() {  // of one frame, once levels of detail have adapted to the crowd
  for (int i = 0; i < 60; ++i) Cameras::DrawAll();
  const GraphicsDevice::Work before = GraphicsDevice::Current().work;
  Cameras::DrawAll();
  const GraphicsDevice::Work after = GraphicsDevice::Current().work;
  return {after.calls - before.calls, after.triangles - before.triangles};
}

static void Crowd(benchmark::State& state) {
  Window window({.headless = true});
  LoadVillage();
  Camera::Main()->node->SetPosition(Scene::Find("Spawns/start")->Position() + Vec3(0, 6, -12));
  Camera::Main()->node->LookAt(Scene::Find("Spawns/start")->Position());
  const GraphicsDevice::Work village = Drawn();
  PanelManager::CreateInstance();
  PanelManager::OpenPanel("ModelTopPanel", UILAYER::LOW);
  const Coming coming = Gather(int(state.range(0)));
  state.counters["longest frame of their coming, ms"] = coming.longest;
  state.counters["seconds until all have names"] = coming.frames / 30.0;
  int frame = 0;
  for (auto _ : state) {
    state.PauseTiming();
    if (frame++ % 15 == 0)
      for (auto& [id, entity] : EntityManager::Entities()) {
        const float angle = float(id) * 2.4f + float(frame / 45 % 2) * 3.14f;
        entity->DisableAnimationCulling();  // nothing is drawn in this benchmark
        entity->MoveTo(entity->Position() + Vec3(std::cos(angle), 0, std::sin(angle)) * 6.0f);
      }
    state.ResumeTiming();
    Frame();
  }
  state.counters["walking"] =
      double(std::ranges::count_if(EntityManager::Entities(), [](auto& entry) { return entry.second->IsMoving(); }));
  if (const char* file = std::getenv("PICTURE"))  // for comparing pictures
    Files::Write(file, WritePng(*Cameras::TakePicture()));
  double plates = 0, drawing = 0;  // for all heads in view, while everybody walks
  constexpr int frames = 30;
  for (int i = 0; i < frames; ++i) {
    Frame();
    const double begin = Now();
    Canvases::Shown();
    plates += Now() - begin;
    const double before = NowOfAll();
    Cameras::DrawAll();
    drawing += NowOfAll() - before;
  }
  state.counters["name plates, ms"] = plates / frames;
  state.counters["drawing, ms of all threads"] = drawing / frames;
  const GraphicsDevice::Work all = Drawn();
  state.counters["calls for them"] = double(all.calls - village.calls);
  state.counters["triangles of them"] = double(all.triangles - village.triangles);
  Scene::Stop();
}
BENCHMARK(Crowd)->Arg(50)->Arg(200)->Arg(300)->Iterations(300)->Unit(benchmark::kMillisecond);

// Crowds that come and go with their scenes.
static void SceneChanges(benchmark::State& state) {
  LoadVillage();
  double before = 0;
  int nodes = 0, changes = 0;
  for (auto _ : state) {
    Gather(100);
    GameEventManager::RaiseEvent(GameEventTypes::ExitScene);
    for (int i = 1; i <= 100; ++i) NetObjectManager::RemoveSceneObject(i);
    for (int i = 0; i < 5; ++i) Frame();
    if (++changes == 3) {
      before = Megabytes();
      nodes = NodesBelow(Scene::TopNodes());
    }
    GameEventManager::RaiseEvent(GameEventTypes::EnterScene);
  }
  state.counters["more MB"] = Megabytes() - before;
  state.counters["more nodes"] = NodesBelow(Scene::TopNodes()) - nodes;
  Scene::Stop();
}
BENCHMARK(SceneChanges)->Iterations(20)->Unit(benchmark::kMillisecond);
