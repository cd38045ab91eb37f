/*
 * Carries out the options and returns the exit code. With --pack it only makes the bundles and
 * returns before the engine starts. Otherwise it starts the engine, applies the configuration,
 * puts the opening film on the canvas and runs frames until something tells the engine to quit.
 */
#include "game/run.h"

#include "core/update/client_config.h"
#include "devtools/console/console.h"
#include "devtools/script/script_player.h"
#include "game/memory/memory.h"
#include "login/platform/channel_host.h"
#include "net/shared_clock.h"
#include "packer/pack.h"
#include "platform/assets/kinds.h"
#include "platform/assets/resources.h"
#include "platform/device/folders.h"
#include "platform/engine/engine.h"
#include "ui/panels/ui_system.h"

// Starts the opening film. It leads on to the updates, the tables and the login.
static void Begin() {
  if (Ref<NodeTemplate> opening = Resources::Load<NodeTemplate>("CGPlayControl")) {
    opening->Copy(UISystem::Get().canvas->node);
  } else {
    LogError("the game's own files are missing in " + Folders::Packaged() + "; ./play makes them");
    Engine::Quit(2);
  }
}

int RunGame(const GameOptions& options) {
  // Comes first, so that nothing uses the player's own folder before.
  if (!options.data.empty()) Folders::SetData(options.data);
  if (options.pack) return PackAll({.content = options.content, .out = options.bundles});
  PrepareMemory();
  std::optional<SharedClock> clock;
  // Made before the engine starts, because a shared clock also turns on fast frames there. The
  // pace then comes from Await in the loop.
  if (options.clock > 0) clock.emplace(options.clock);
  Engine::Start({.title = "The Long Road",
      .icon = Folders::Packaged() + "/icon.png",
      .width = options.width ? options.width : 1280,
      .height = options.height ? options.height : 720,
      .headless = options.headless,
      .fast = options.fast || clock});
  // Only --set can start scripts, even if an update server says otherwise.
  GameInfoManager::Override("lua_scripts", "0");
  // After the line above, so that --set lua_scripts=1 replaces the 0, and before Begin, because
  // the film leads on to the updates.
  for (auto& [name, value] : options.settings) GameInfoManager::Override(name, value);
  HostBridge::SetHost(New<ChannelHost>());
  Begin();
  Console::CreateInstance();
  if (!options.script.empty()) ScriptPlayer::Start(options.script, options.watch);
  while (!Engine::HasQuit()) {
    if (clock) clock->Await();
    Engine::RunFrame();
  }
  Engine::Stop();
  return Engine::ExitCode();
}
