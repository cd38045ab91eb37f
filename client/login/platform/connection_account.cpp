#include "login/platform/platform_manager.h"
#include "net/surroundings.h"
#include "services/chat/voice_manager.h"

// Gives the connection the player's account, channel and server.
class ConnectionAccount : public NetAccount {
  ChannelInfo Info() override {
    Ref<PlatformManager> platform = PlatformManager::Instance();
    const ServerListCfg& server = platform->user.Server();
    return {.platformId = platform->platformId,
        .regionId = platform->regionId,
        .serverId = server.sid,
        .serverHost = server.s_ip,
        .serverPort = server.s_port,
        .iosAccount = platform->m_account.As<IOSAccount>() != nullptr,
        .hurnLogin = int(platform->hurnPlatfrom),
        .koreanLogin = int(platform->koreaPlatform)};
  }
  void Logout() override { PlatformManager::Logout(); }
  void LoginVoice(const RoleInfo& role) override {
    VoiceManager::LoginBindingWithJQ({std::to_string(role.RoleGuid), role.RoleName}, Info().serverId);
  }
  void LogoutVoice() override { VoiceManager::Logout(); }
};
REGISTER(ConnectionAccount);
