/*
 * Switches between scenes as a routine that runs over many frames. Leave ends what belongs to the
 * old scene and starts the routine for the new one; this loads the level, waits for the main
 * player, sets up camera and sound, and ends in Enter, which announces the scene. Events are held
 * back while a world scene's level loads. If a step fails, GiveUp leads back to the login, which
 * then shows a message.
 */
#include "world/scene/scene_manager.h"

#include "core/game_event_manager.h"
#include "core/helpers/layer.h"
#include "core/start/state_controller_manager.h"
#include "core/texts/language.h"
#include "entity/movement/movement_observer.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "login/stage/login_stage.h"
#include "net/cross_manager.h"
#include "net/disconnected_manager.h"
#include "net/net_object_manager.h"
#include "net/network_manager.h"
#include "world/cameras/main_camera_controller.h"
#include "world/scene/scene_list_cfg.h"
#include "world/sounds/audio_manager.h"

REGISTER(SceneManager);

static std::string BundleOf(const std::string& level) { return "scenes/scene_" + LowerCase(level) + ".bundle"; }

void SceneManager::ChangeScene(int scene) { Instance()->Leave(Instance()->ChangeSceneInternal(scene)); }
void SceneManager::ChangeLoginScene() { Instance()->Leave(Instance()->ChangeLoginInternal()); }

void SceneManager::Leave(Routine next) {
  // A switch that is still running is stopped first, so two of them never load levels at the same
  // time.
  StopRoutine("change");
  entered_ = -1, progress_ = 0;
  // The stopped switch may have turned events off; ExitScene is raised below and needs them.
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

void SceneManager::Advance(float speed, float limit) {
  // Progress never falls and stops at the limit. At speed 0.2 it needs 2.5 seconds from 0 to 0.5,
  // however fast the level really loads.
  progress_ = std::max(progress_, std::min(limit, progress_ + float(FrameClock::FrameTime()) * speed));
}

// ---- the level

// The old level goes first, so that two never share the memory.
Routine SceneManager::LoadLevel(std::string level) {
  Levels::LoadEmpty();
  if (level_) level_->Unload();
  level_ = AssetLoadManager::LoadLevelAsync(BundleOf(level), level, false);
  while (!level_->IsDone()) {
    Advance(0.2f, 0.5f);
    co_await NextFrame();
  }
}

Routine SceneManager::ChangeLoginInternal() {
  co_await LoadLevel("DengLuCJ");
  LoginStage::PreLoadLoginEntitys();
  PlayBGM(LOGIN_SCENE_BGM);
  Enter(0);
  // The flag is cleared as it is read, so the message appears once for each failure.
  if (std::exchange(hasGivenUp_, false)) GameItemUtil::CommonMessage({}, GameItemUtil::GetLanguage("system_91000092"));
}

// While the level loads, what the server says of its people waits in the event bus.
Routine SceneManager::ChangeSceneInternal(int scene) {
  GameEventManager::EnableEventFiring = false;
  auto row = ConfigManager::Get<SceneListCfgLoader>()->GetConfig(scene);
  if (!row) {
    GiveUp(Format("sceneCfg:{0} 为空", {scene}));
    co_return;
  }
  co_await LoadLevel(row->AssetPath);
  // LoadLevel returns when loading is done, which doesn't mean that it succeeded.
  if (!level_->IsLoaded()) {
    GiveUp("the level " + row->AssetPath + " cannot be loaded");
    co_return;
  }
  GameEventManager::EnableEventFiring = true;

  co_await WaitForMainPlayerLoading();
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  // The wait also ends when time runs out. A player who exists but isn't fully loaded by then is
  // still accepted; the switch fails just for a missing one.
  if (!player) {
    GiveUp("the server has not sent the main player");
    co_return;
  }
  SetupMainPlayer(player);
  progress_ = 1;
  // The server is told after the camera and the controller have their player.
  NetworkManager::SendReady();
  co_await NextFrame();

  PlayBGM(row->BGM);
  StateControllerManager::ChangeState(StateEnum::WORLD);
  if (!CrossManager::isCross()) NetworkManager::SendCustom(CLIENT_CUSTOMMSG_SHOW_OFFLINE_EXP);
  Enter(scene);
}

void SceneManager::Enter(int scene) {
  // Set before the event, so that listeners already find the new scene entered.
  entered_ = scene, progress_ = 1;
  PooledList args{scene};
  GameEventManager::RaiseEvent(GameEventTypes::EnterScene, args);
}

// ---- the main player

Routine SceneManager::WaitForMainPlayerLoading() {
  constexpr double Patience = 30;
  // Counts real time.
  const double end = FrameClock::RealNow() + Patience;
  do {
    co_await NextFrame();
    Advance(0.15f, 0.8f);
    Ref<PlayerEntity> player = EntityManager::MainPlayer();
    // Both are required: the figure itself and the actions of its skills. The test comes after a
    // frame has passed, so even a finished player costs one frame.
    if (player && player->Ready() && player->SkillActionLoaded()) co_return;
  } while (FrameClock::RealNow() < end);
}

void SceneManager::SetupMainPlayer(Ref<PlayerEntity> player) {
  Ref<Camera> camera = mainCamera();
  if (camera) camera->node->GetOrAdd<MainCameraController>()->ResetCullDistance();
  // GetOrAdd reuses the controller if the player's node already has one, so entering another scene
  // doesn't stack them.
  fixedThirdController_ = player->node->GetOrAdd<FreeCamThirdPersonController>();
  fixedThirdController_->SetControlTarget(player, camera);
  // A height of 0 or less keeps the controller's own value.
  if (player->lookAtHeight() > 0) fixedThirdController_->lookAtHeight = player->lookAtHeight();
  player->node->GetOrAdd<MovementObserver>();
  AudioManager::SetListener(player->node);
}

// ---- when a scene cannot be entered

// The login takes over in the next frame: the switch that gives up has to end first.
void SceneManager::GiveUp(const std::string& reason) {
  LogError(reason);
  // A switch that fails before its level is ready still has events off; left so, they would stay
  // held back.
  GameEventManager::EnableEventFiring = true;
  // Read by ChangeLoginInternal, which may run much later.
  hasGivenUp_ = true;
  CallLater(0, {this, &SceneManager::ReturnToLogin});
}

void SceneManager::ReturnToLogin() {
  // Without a connection there is nothing to end, so the state changes directly. Otherwise the
  // type is set before Disconnect, so that it is in place when the connection ends.
  if (!NetworkManager::Connected()) return void(StateControllerManager::ChangeState(StateEnum::LOGIN));
  DisconnectedManager::Instance()->DisconnectType = DisconnectedType::ChangeAccount;  // asks nothing
  NetworkManager::Disconnect();
}
