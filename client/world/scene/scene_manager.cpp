#include "world/scene/scene_manager.h"

#include "core/game_event_manager.h"
#include "core/start/state_controller_manager.h"
#include "login/stage/login_stage.h"
#include "net/cross_manager.h"
#include "net/net_object_manager.h"
#include "net/network_manager.h"
#include "world/scene/scene_list_cfg.h"
#include "world/sounds/audio_manager.h"

REGISTER(SceneManager);

static std::string BundleOf(const std::string& level) { return "scenes/scene_" + LowerCase(level) + ".bundle"; }

void SceneManager::ChangeScene(int scene) { Instance()->Leave(Instance()->ChangeSceneInternal(scene)); }
void SceneManager::ChangeLoginScene() { Instance()->Leave(Instance()->ChangeLoginInternal()); }

void SceneManager::Leave(Routine next) {
  StopRoutine("change");
  GameEventManager::EnableEventFiring = true;
  LoginStage::ClearPreLoadLoginEntity();
  AssetLoadManager::OnDispose();
  GameEventManager::RaiseEvent(GameEventTypes::ExitScene);
  StartRoutine(std::move(next), "change");
}

Ref<Camera> SceneManager::mainCamera() { return Camera::Main(); }
void SceneManager::PlayBGM(int sound) { if (Ref<Camera> camera = mainCamera()) AudioManager::PlayAudio(sound, camera->node); }

bool SceneManager::VerifySceneResExists(int scene) {
  auto row = ConfigManager::Get<SceneListCfgLoader>()->GetConfig(scene);
  return row && AssetLoadManager::AssetBundleFileExists(BundleOf(row->AssetPath));
}

// The old level goes first, so that two never share the memory.
Routine SceneManager::LoadLevel(std::string level) {
  Scene::DestroyLevel();
  if (level_) level_->Unload();
  level_ = AssetLoadManager::LoadLevelAsync(BundleOf(level), level, false);
  progress_ = 0;
  while (!level_->IsDone()) {
    progress_ = std::max(progress_, level_->Progress() * 0.5f);
    co_await NextFrame();
  }
}

Routine SceneManager::ChangeLoginInternal() {
  co_await LoadLevel("DengLuCJ");
  LoginStage::PreLoadLoginEntitys();
  progress_ = 1;
  PlayBGM(LOGIN_SCENE_BGM);
  PooledList login{0};
  GameEventManager::RaiseEvent(GameEventTypes::EnterScene, login);
}

// While the level loads, what the server says of its people waits in the event bus.
Routine SceneManager::ChangeSceneInternal(int scene) {
  GameEventManager::EnableEventFiring = false;
  auto row = ConfigManager::Get<SceneListCfgLoader>()->GetConfig(scene);
  if (row) co_await LoadLevel(row->AssetPath);
  else LogError(Format("sceneCfg:{0} 为空", {scene}));
  GameEventManager::EnableEventFiring = true;

  while (!MainPlayer()) co_await NextFrame();
  progress_ = 1;
  NetworkManager::SendReady();
  co_await NextFrame();
  if (row) PlayBGM(row->BGM);
  StateControllerManager::ChangeState(StateEnum::WORLD);
  if (!CrossManager::isCross()) NetworkManager::SendCustom(CLIENT_CUSTOMMSG_SHOW_OFFLINE_EXP);
  PooledList entered{scene};
  GameEventManager::RaiseEvent(GameEventTypes::EnterScene, entered);
}
