/*
 * Measures what the main screen costs per frame, in total and for each panel, by hiding panels and
 * comparing. The setup follows the order of a real start: tables, level, connection, input,
 * player, panels. Frames run during each wait, because loading and the network move on with them.
 * The benchmark works with differences between calls of Cost, so the world's own share drops out.
 */
#include <benchmark/benchmark.h>

#include <thread>

#include "bench/clock.h"
#include "bench/entity/packed.h"
#include "core/config/panel_tables.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "net/network_manager.h"
#include "platform/assets/level.h"
#include "platform/widgets/canvas.h"
#include "platform/window/window.h"
#include "play/input/input_manager.h"
#include "tests/net/test_server.h"
#include "ui/panels/panel_manager.h"

// The whole main screen while the player is in the world. Goal, without drawing: 0.5 ms a frame while nothing changes.
// The counters show the share of each panel, in ms.

static void Frame() {
  // Leaves out the drawing, so Cost does not contain it.
  Scene::Frame(1 / 30.0);
  Canvases::LayOut();
}

static void OpenHud() {
  Ref<NetObject> player = New<NetObject>(1, 0);
  for (auto& [name, value] : {std::pair<const char*, Variant>{"Name", "Li"}, {"RoleKey", 1}, {"Sex", 1},
           {"Faction", 1001}, {"Level", 300}, {"HP", 900}, {"MaxHP", 1000}, {"MP", 90}, {"MaxMP", 100},
           {"PlayerExp", 10}, {"PlayerUpgradeExp", 100}, {"FightPower", 1234567}})
    player->SetProperty(name, value);
  // Set before the entity is created, as the loop below waits for the main player.
  NetObjectManager::SetMainPlayerID(1);
  const Ref<Object> figure = NetworkManager::World()->CreateEntity(player);
  NetObjectManager::AddSceneObject(player);
  NetworkManager::World()->PlaceEntity(figure, player, Scene::Find("Spawns/start")->Position(), 0);
  // The first test protects the second while there is no main player yet.
  while (!EntityManager::MainPlayer() || !EntityManager::MainPlayer()->Ready()) {
    Frame();
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  PanelManager::CreateInstance();
  for (auto& [name, row] : ConfigManager::Get<PreloadPanelCfgLoader>()->GetData())
    PanelManager::OpenPanel(name, UILAYER::LOW);
  // Raised after the panels are open, so that they can answer it.
  GameEventManager::RaiseEvent(GameEventTypes::MainUIReady);
}

// Milliseconds for a frame: the best average of ten runs with thirty frames.
static double Cost() {
  // Starts above any real value. The best run counts because disturbances by other programs only
  // add time. Thirty frames in 12 ms give 0.4.
  double best = 1e9;
  for (int i = 0; i < 10; ++i) {
    const double begin = Now();
    for (int frame = 0; frame < 30; ++frame) Frame();
    best = std::min(best, (Now() - begin) / 30);
  }
  return best;
}

static void WhileNothingChanges(benchmark::State& state) {
  Window window({.width = 1920, .height = 1080, .headless = true});
  UsePackedContent();
  while (!ConfigManager::isDone()) {
    Frame();
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  EntityManager::CreateInstance();
  Ref<AssetBundleLoadLevelOperation> level =
      AssetLoadManager::LoadLevelAsync("scenes/scene_willow_ford.bundle", "willow_ford", false);
  while (!level->IsDone()) {
    Frame();
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  GameEventManager::RaiseEvent(GameEventTypes::EnterScene);
  // Has to outlive the connection, so it stays until the end of the function.
  TestServer server;
  NetworkManager::Connect("localhost", server.port);
  server.Accept();
  while (!NetworkManager::Connected()) Frame();
  InputManager::CreateInstance();
  OpenHud();
  // until pictures are loaded and effects have ended
  for (int i = 0; i < 300; ++i) {
    Frame();
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }

  for (auto _ : state) {
    const double with = Cost();
    auto panels = PanelManager::OpenPanels();
    for (auto& panel : panels)
      state.counters[panel->uiName] = [&] {
        // Measured again for each panel, right before it is hidden, so that slow drifts of the
        // machine hardly matter. With 0.42 ms for all and 0.35 ms without it, the panel's share is
        // 0.07 ms.
        const double all = Cost();
        panel->node->SetActive(false);
        const double without = Cost();
        // Shown again, so that the next panel is compared with the full screen.
        panel->node->SetActive(true);
        return all - without;
      }();
    for (auto& panel : panels) panel->node->SetActive(false);
    // What remains with all panels hidden is the cost of the world. The library takes seconds,
    // hence the division.
    state.SetIterationTime((with - Cost()) / 1e3);
  }
  Scene::Stop();
}
// One iteration, because the panels stay hidden after it.
BENCHMARK(WhileNothingChanges)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(1);
