/*
 * Each function here becomes a command through the CONSOLE_COMMAND line after it, and its
 * parameters decide which words a typed line needs. The macro only stores the function while the
 * program starts. JumpCommand later builds the command list from these entries and calls the
 * function with converted arguments.
 */
#include "core/panels.h"
#include "devtools/console/command_text.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "net/net_object_manager.h"
#include "net/network_manager.h"

// All commands for developers.
namespace CommandItems {

void ExecteGmCommand(std::string gmCommand) { NetworkManager::SendGMCommand(gmCommand); }
CONSOLE_COMMAND(ExecteGmCommand, {.commandName = "gm", .help = "execute gm command"});

void StartMainEntityAI(int smartID) {
  constexpr int fights = 100001;
  // An id below 1 picks the default, so "startai 0" runs 100001 while "startai 7" runs 7. Without
  // a main player nothing happens.
  if (Ref<PlayerEntity> player = EntityManager::MainPlayer()) player->RunningSmart(smartID < 1 ? fights : smartID);
}
CONSOLE_COMMAND(StartMainEntityAI, {.commandName = "startai", .help = "start main entity ai"});

void StopMainEntityAI() {
  if (Ref<PlayerEntity> player = EntityManager::MainPlayer()) player->StopSmart();
}
CONSOLE_COMMAND(StopMainEntityAI, {.commandName = "stopai", .help = "stop main entity ai"});

void OpenGameUI(std::string panelName) { OpenPanel(panelName); }
CONSOLE_COMMAND(OpenGameUI, {.commandName = "openui", .help = "open ui"});

void CloseGameUI(std::string panelName) { ClosePanel(panelName); }
CONSOLE_COMMAND(CloseGameUI, {.commandName = "closeui", .help = "close ui"});

void SeeSceneInfo() {
  const int scene = NetObjectManager::Scene()->ConfigID();
  LogInfo(scene ? "scene info, config id:" + std::to_string(scene) : "scene not find.");
}
CONSOLE_COMMAND(SeeSceneInfo, {.commandName = "scene", .help = "see scene info"});

// The last argument is the default for `prefix`, so "help" works alone, while "help st" lists
// startai and stopai.
CONSOLE_COMMAND(JumpCommand::OutputAllCommnd, {.commandName = "help", .help = "list all the command"}, std::string());

}  // namespace CommandItems
