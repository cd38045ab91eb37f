#include "login/platform/role_report.h"

#include "core/texts/language.h"
#include "login/platform/platform_manager.h"
#include "net/net_object_manager.h"

SDKRoleInfo MakeRoleReport() {
  Ref<NetObject> player = MainPlayer();
  const ServerListCfg& server = User::Current().Server();
  const int profession = player->GetPropInt("Prof");
  const std::string guild = player->GetPropString("GuildName");
  return {.serverID = server.sid, .serverName = server.sname, .roleID = std::to_string(player->GetPropLong("RGuid")),
          .roleName = player->GetPropString("Name"), .roleLevel = std::to_string(player->GetPropInt("Level")),
          .createRoleTime = PlatformManager::GetTimeStamp(), .occupationID = profession,
          .occupationName = GameItemUtil::GetLanguage("prof_" + std::to_string(profession)),
          .occupationMale = player->GetPropInt("Sex") != 0 ? "男" : "女",
          .fightPower = int(player->GetPropLong("FightPower")), .VIPLevel = player->GetPropInt("VIPLevel"),
          .partyName = guild.empty() ? "无" : guild};
}
