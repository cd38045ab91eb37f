/*
 * Fills in the login message from the account's channel and the device, and works out where a
 * small client's role starts. The login type comes from the channel's platform, for some platforms
 * together with the login chosen there.
 */
#include "net/login.h"

#include "base/text.h"
#include "core/update/client_config.h"
#include "net/network_manager.h"
#include "platform/device/device.h"

int LoginTypeOf(const ChannelInfo& channel) {
  const std::string& platform = channel.platformId;
  if (platform == "Vek") return LOGIN_VEKORA;
  if (platform == "iOS") return LOGIN_TAIWAN_TALVORY;
  if (platform == "tarn") return LOGIN_TARN;
  if (platform == "zorb") return channel.iosAccount ? LOGIN_DRAVELIN_IOS : LOGIN_ANDROID;
  if (platform == "NPzorb") return LOGIN_DRAVELIN_IOS;
  // The platform alone doesn't decide here: a login other than 1 or 2 gives 0, as for an unknown
  // platform.
  if (platform == "hurn")
    return channel.hurnLogin == 1 ? LOGIN_HURN_QQ : channel.hurnLogin == 2 ? LOGIN_HURN_WECHAT : 0;
  if (platform == "google" || platform == "onestore") {
    return channel.koreanLogin == 1 ? LOGIN_GOOGLE : channel.koreanLogin == 2 ? LOGIN_KOREA_NAVER : 0;
  }
  return 0;
}

LoginRequest MakeLoginRequest(const std::string& account, const std::string& password, const std::string& loginString) {
  ChannelInfo channel = NetworkManager::Account()->Info();
  return {.account = account,
      .password = password,
      .loginString = loginString,
      .loginType = LoginTypeOf(channel),
      .deviceId = Device::UniqueId(),
      .platformId = channel.platformId,
      .serverId = channel.serverId,
      .regionId = channel.regionId,
      .deviceModel = Device::Model()};
}

int RoleParam(const RoleInfo& role, int key, int fallback) {
  for (std::string_view entry : Split(role.RoleParams, ',')) {
    auto parts = Split(entry, ':');
    // The first entry with the key wins, and entries without a colon are skipped.
    if (parts.size() > 1 && ParseInt(parts[0]) == key) return ParseInt(parts[1]);
  }
  return fallback;
}

std::string StartLocationOf(const RoleInfo& role) {
  constexpr int RoleKey = 3;
  if (!GameInfoManager::IsSmallClient()) return "";
  // A role without key 3 gets birth place 1. For a scene "a_b_town" with location 4, the result is
  // "town,4".
  auto [scene, location] = NetworkManager::World()->FindBirthPlace(RoleParam(role, RoleKey, 1));
  return Format("{0},{1}", {Split(scene, '_').back(), location});
}
