/*
 * Takes a snapshot of the main player and the chosen server for the channel; call it only while a
 * main player exists, because its properties are read directly.
 */
#include "login/platform/role_report.h"

#include "core/texts/language.h"
#include "login/platform/platform_manager.h"
#include "net/net_object_manager.h"

SDKRoleInfo MakeRoleReport() {
  Ref<NetObject> player = MainPlayer();
  const ServerListCfg& server = User::Current().Server();
  const int profession = player->Get(prop::Prof);
  const std::string guild = player->Get(prop::GuildName);
  // createRoleTime gets the device's present time, which PlatformManager::ReportRole replaces for
  // some channels. A character without a guild is sent with "无" (none).
  return {.serverID = server.sid,
      .serverName = server.sname,
      .roleID = std::to_string(player->Get(prop::RGuid)),
      .roleName = player->Get(prop::Name),
      .roleLevel = std::to_string(player->Get(prop::Level)),
      .createRoleTime = PlatformManager::GetTimeStamp(),
      .occupationID = profession,
      .occupationName = GameItemUtil::GetLanguage("prof_" + std::to_string(profession)),
      .occupationMale = player->Get(prop::Sex) != 0 ? "男" : "女",
      .fightPower = int(player->Get(prop::FightPower)),
      .VIPLevel = player->Get(prop::VIPLevel),
      .partyName = guild.empty() ? "无" : guild};
}
