#pragma once
#include <filesystem>

#include "core/panels.h"
#include "core/start/game_launcher.h"
#include "devtools/script/command.h"
#include "login/platform/platform_manager.h"
#include "sandbox/server/sandbox_server.h"
#include "scenes/streaming/scene_trunk_mgr.h"
#include "tests/entity/world.h"
#include "world/scene_manager.h"

// A server that is in the server list before the game reads it.
struct OwnServer {
  sandbox::SandboxServer server{{.games = 1}};
  OwnServer() {
    Files::Write(Folders::Files() + "/server_list.json",
        R"([{"sid": "1", "sname": "here", "idx": "1", "open_status": "1", "s_ip": "127.0.0.1", "s_port": ")" +
            std::to_string(server.Port()) + "\"}]");
  }
};

// The whole game in the village, without drawing.
struct GameTest : OwnServer, EntityTest {
  SharedClock shared{server.ClockPort()};
  ~GameTest() override { clock = nullptr; }
  GameTest() {
    clock = &shared;
    PlatformManager::CreateInstance();
    Ref<Node> launcher = Scene::Add("GameLauncher");
    launcher->survivesLevels = true;
    launcher->Add<GameLauncher>();
    Until([] { return SceneManager::Existing() && SceneManager::enteredScene() == 0; });
  }

  // Waits until the ground and all entities around the player are loaded.
  static void Settle() {
    Until([] {
      Ref<Node> cells = Scene::FindByTag(SceneTrunkMgr::Tag);
      auto& people = EntityManager::Entities();
      return (!cells || !cells->Get<SceneTrunkMgr>()->HasLoadingTrunk()) &&
          std::ranges::all_of(people, [](auto& entry) { return entry.second->Ready(); });
    });
  }

  // Runs any command of a played script until it ends.
  void Do(const std::string& line) {
    Ref<ScriptCommand> command = MakeByName<ScriptCommand>("script " + line.substr(0, line.find(' ')));
    command->line = line;
    for (std::string_view word : Split(line, ' ')) command->words.emplace_back(word);
    bool done = false;
    SceneManager::Instance()->StartRoutine(RunCommand(command, done));
    Until([&] { return done; });
  }
  static Routine RunCommand(Ref<ScriptCommand> command, bool& done) {
    try {
      co_await command->Run();
    } catch (const std::exception& error) { ADD_FAILURE() << command->line << ": " << error.what(); }
    done = true;
  }
  void Enter(int scene) {
    server.Say("scene " + std::to_string(scene));
    Until([&] { return SceneManager::enteredScene() == scene; });
  }
};
