#include "login/attribution/adjust_manager.h"

#include "login/platform/platform_manager.h"
#include "tables/login.h"

REGISTER(AdjustManager);

void AdjustManager::AdjustTrackEvent(AdjustEventType event) {
  Row<adjust_cfg> row = ConfigManager::Get<AdjustCfgLoader>()->GetConfig(int(event));
  if (!row) return;
  const bool isGoogle = PlatformManager::Instance()->platformId == "google";
  HostBridge::Call("AdjustEvent", {isGoogle ? row->Google_token : row->Onestore_token});
}

static void TrackByName(const std::string& name) {
  auto event = ValueOf<AdjustEventType>(name);
  if (event) AdjustManager::AdjustTrackEvent(*event);
  else LogError("there is no attribution event " + name);
}

void AdjustManager::AdjustTrackPurchaseEvent(std::string_view productId) {
  TrackByName("Purchase_" + std::string(Split(productId, '.').back()));
}

void AdjustManager::AdjustTrackLevelEvent(int level) {
  if (level <= 100 && level % 10 == 0) TrackByName("Level_" + std::to_string(level));
}
