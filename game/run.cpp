#include "game/run.h"

#include "core/update/client_config.h"
#include "devtools/console/console.h"
#include "devtools/script/script_player.h"
#include "game/start_scene.h"
#include "login/platform/channel_host.h"
#include "packer/pack.h"
#include "platform/device/folders.h"
#include "platform/engine/engine.h"

int RunGame(const GameOptions& options) {
  if (!options.data.empty()) Folders::SetData(options.data);
  Folders::SetPackaged("build/packaged");
  if (options.pack) return PackAll({.content = options.content, .out = options.bundles});
  Engine::Start({.title = "长路", .width = options.width ? options.width : 1280, .height = options.height ? options.height : 720,
                 .headless = options.headless, .fast = options.fast});
  for (auto& [name, value] : options.settings) GameInfoManager::Override(name, value);
  HostBridge::SetHost(New<ChannelHost>());
  OpenStartScene();
  Console::CreateInstance();
  if (!options.script.empty()) ScriptPlayer::Start(options.script);
  while (!Engine::HasQuit()) Engine::RunFrame();
  int exitCode = Engine::ExitCode();
  Engine::Stop();
  return exitCode;
}
