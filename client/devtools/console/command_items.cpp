#include "core/panels.h"
#include "devtools/console/command_text.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "net/net_object_manager.h"
#include "net/network_manager.h"

// The commands that there are.
namespace CommandItems {

void ExecteGmCommand(std::string gmCommand) { NetworkManager::SendGMCommand(gmCommand); }
COMMAND(ExecteGmCommand, {.commandName = "gm", .help = "execute gm command"});

void StartMainEntityAI(int smartID) {
  constexpr int fights = 100001;
  if (Ref<PlayerEntity> player = EntityManager::MainPlayer()) player->RunningSmart(smartID < 1 ? fights : smartID);
}
COMMAND(StartMainEntityAI, {.commandName = "startai", .help = "start main entity ai"});

void StopMainEntityAI() {
  if (Ref<PlayerEntity> player = EntityManager::MainPlayer()) player->StopSmart();
}
COMMAND(StopMainEntityAI, {.commandName = "stopai", .help = "stop main entity ai"});

void OpenGameUI(std::string panelName) { OpenPanel(panelName); }
COMMAND(OpenGameUI, {.commandName = "openui", .help = "open ui"});

void CloseGameUI(std::string panelName) { ClosePanel(panelName); }
COMMAND(CloseGameUI, {.commandName = "closeui", .help = "close ui"});

void SeeSceneInfo() {
  const int scene = NetObjectManager::Scene()->ConfigID();
  LogInfo(scene ? "scene info, config id:" + std::to_string(scene) : "scene not find.");
}
COMMAND(SeeSceneInfo, {.commandName = "scene", .help = "see scene info"});

COMMAND(JumpCommand::OutputAllCommnd, {.commandName = "help", .help = "list all the command"}, std::string());

}  // namespace CommandItems
