/*
 * Brings the game up in two stages. OnCreate creates the first managers and opens the loading
 * panel; OnUpdate then asks ConfigManager each frame whether it is done. Once it is, the second
 * stage runs a single time: it creates the remaining managers, sets the frame rate and, in the
 * small client, starts the download of the sub-assets.
 */
#include "core/start/game_launcher.h"

#include "core/config/config_manager.h"
#include "core/managers.h"
#include "core/panels.h"
#include "core/start/loading.h"
#include "core/update/client_config.h"
#include "core/update/download_manager.h"
#include "core/update/game_updater.h"
#include "platform/engine/engine.h"

REGISTER(GameLauncher);

// Managers created before and after the tables load. Keep the order, because a manager may use those above it from the
// start. Names without a class are skipped.
static constexpr const char* firstManagers[] = {"LuaManager", "AssetLoadManager", "PanelManager", "ConfigManager"};
static constexpr const char* managers[] = {"InputManager", "NetworkManager", "EntityDefaultPropManager",
    "NetObjectManager", "SceneManager", "EntityManager", "EffectManager", "UIEffectManager", "TrajectoryManager",
    "AudioManager", "IconManager", "RuleProtocolProcessor", "ShakeCameraManager", "TriggerManager",
    "StateControllerManager", "PathFindingManager", "DropItemManager", "SceneDataManager", "TriggerRaiseManager",
    "CutsceneManager", "MonsterBornPlotManager", "BehaviorBufferManager", "GraphicsQualityManager", "HyperlinkManager",
    "CullingManager", "ChatModuleManager", "ServerTimeManager", "GuideManager", "ChangeStrongManager",
    "ClientModelManager", "ButtonControllerManager", "AirWallManager", "TaskCameraManager", "VoiceManager",
    "VirtualManger", "NewActivityManage", "TreasureManager", "VipInfoManager", "InvestManager", "TargetSelectManager",
    "CrossControllerManager", "DisconnectedManager", "RenderTextureManager", "CrossManager", "AdjustManager",
    "MissionEventManager", "EntranceNews", "WeddingRoad"};

void GameLauncher::OnCreate() {
  for (const char* manager : firstManagers) CreateManager(manager);
  // The loading panel needs a text before the tables are loaded, so it comes from the updater's
  // texts. If the key is absent, the panel gets an empty text.
  const UpdaterTexts texts = ReadUpdaterTexts();
  auto text = texts.find("10008");
  OpenPanel("LoadingPanel", UILAYER::HIGH, {int(LoadingEnum::Config), text == texts.end() ? "" : text->second});
}

void GameLauncher::OnUpdate() {
  if (launcherFinish_ || !ConfigManager::isDone()) return;
  // Set before the calls below, so that a failure in one of them can't start the launch again in
  // the next frame.
  launcherFinish_ = true;
  CallManager("PanelManager", "PreservePreloadPanelBundle");
  CallManager("PlatformManager", "StartLauncher");
  // As a string_view, the name is compared by its characters below; two const char pointers would
  // be compared by address.
  for (const std::string_view manager : managers) {
    CreateManager(manager);
    if (manager == "NetworkManager") CallManager(manager, "SetSyncInterval", {SyncInterval});
  }
  Engine::SetFrameRate(30);
  LogInfo(Format("is SmallClient:{0}", {GameInfoManager::IsSmallClient()}));
  if (GameInfoManager::IsSmallClient()) DownLoadManager::DownLoadSubAssets();
}
