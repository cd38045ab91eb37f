#include "world/scene_manager.h"

#include "core/game_event_manager.h"
#include "core/helpers/layer.h"
#include "core/panels.h"
#include "core/start/state_controller_manager.h"
#include "core/texts/language.h"
#include "effects/sounds/audio_manager.h"
#include "entity/movement/movement_observer.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "login/platform/platform_manager.h"
#include "login/stage/login_stage.h"
#include "net/cross_manager.h"
#include "net/disconnected_manager.h"
#include "net/net_object_manager.h"
#include "net/network_manager.h"
#include "play/cameras/free_cam_third_person_controller.h"
#include "play/cameras/main_camera_controller.h"
#include "records/gains.h"
#include "scenes/main_view.h"
#include "scenes/scene_ground.h"
#include "scenes/streaming/scene_goods_manager.h"
#include "scenes/streaming/scene_trunk_mgr.h"
#include "services/chat/voice_manager.h"
#include "tables/named.h"
#include "tables/scenes.h"
#include "world/skill_effect_preload.h"

REGISTER(SceneManager);

static std::string BundleOf(const std::string& level) { return "scenes/scene_" + LowerCase(level) + ".bundle"; }

void SceneManager::InitManager() { SceneGoodsManager::CreateInstance(); }

void SceneManager::ChangeScene(int scene) {
  Instance()->Leave(Instance()->Change(Instance()->ChangeSceneInternal(scene)));
}
void SceneManager::ChangeLoginScene() { Leave(ChangeLoginInternal()); }

void SceneManager::Leave(Routine next) {
  StopRoutine("change");
  entered_ = -1;
  progress_ = 0;
  GameEventManager::EnableEventFiring = true;
  LoginStage::ClearPreLoadLoginEntity();
  AssetLoadManager::OnDispose();
  GameEventManager::RaiseEvent(GameEventTypes::ExitScene);
  StartRoutine(std::move(next), "change");
}

void SceneManager::PlayBGM(int sound) {
  if (Ref<Camera> camera = Camera::Main()) AudioManager::PlayAudio(sound, camera->node);
}

bool SceneManager::VerifySceneResExists(int scene) {
  auto row = ConfigManager::Get<SceneListCfgLoader>()->GetConfig(scene);
  return row && AssetLoadManager::AssetBundleFileExists(BundleOf(row->AssetPath));
}

void SceneManager::Advance(float speed, float limit) {
  progress_ = std::max(progress_, std::min(limit, progress_ + float(FrameClock::FrameTime()) * speed));
}

// ---- loading the level

// Removes the old level first, so that the two are never in memory together.
Routine SceneManager::LoadLevel(std::string level, bool isLogin) {
  Levels::LoadEmpty();
  if (level_) level_->Unload();
  level_ = AssetLoadManager::LoadLevelAsync(BundleOf(level), level, false);
  while (!level_->IsDone()) {
    if (isLogin) progress_ = level_->Progress();
    else Advance(0.2f, 0.5f);
    co_await NextFrame();
  }
  SceneGround::Build();
}

Routine SceneManager::ChangeLoginInternal() {
  co_await LoadLevel("DengLuCJ", true);
  LoginStage::PreLoadLoginEntitys();
  while (!LoginStage::PreLoadisDone()) {
    Advance(0.01f, 1);
    if (progress_ > 0.9f) progress_ = 1;
    co_await NextFrame();
  }
  PlayBGM(LOGIN_SCENE_BGM);
  Enter(0);
  if (!std::exchange(hasGivenUp_, false)) co_return;
  GameItemUtil::TellInWindow(GameItemUtil::GetLanguage("scene_given_up"));
}

// If anything fails on the way into the world, the game returns to the login.
Routine SceneManager::Change(Routine steps) {
  std::string failure;
  try {
    co_await std::move(steps);
  } catch (const std::exception& error) { failure = error.what(); }
  if (!failure.empty()) GiveUp(failure);
}

// While the level loads, the server's messages about characters wait in the event bus.
Routine SceneManager::ChangeSceneInternal(int scene) {
  GameEventManager::EnableEventFiring = false;
  auto row = ConfigManager::Get<SceneListCfgLoader>()->GetConfig(scene);
  if (!row) throw std::runtime_error(Format("sceneCfg:{0} 为空", {scene}));
  co_await LoadLevel(row->AssetPath);
  if (!level_->IsLoaded()) throw std::runtime_error("the level " + row->AssetPath + " cannot be loaded");
  GameEventManager::EnableEventFiring = true;

  co_await WaitForMainPlayerLoading();
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  progress_ = 0.9f;
  co_await PreloadEffects(player);
  if (!VoiceManager::IsLoginVocice())
    VoiceManager::LoginBindingWithJQ(
        {std::to_string(player->ID()), player->netObject->Get(prop::Name)}, User::Current().Server().sid);
  SetupMainPlayer(player);
  progress_ = 1;
  NetworkManager::SendReady();
  co_await NextFrame();

  PlayBGM(row->BGM);
  StateControllerManager::ChangeState(StateEnum::WORLD);
  if (!CrossManager::isCross()) Send(AskWhatWasLearned{});
  Enter(scene);
  if (scene == Named::RoleMaking)
    for (int style : {1001, 1002}) SkillEffectPreload::PrePlaySkillEffect(style);
  TellChannel(*player->netObject);
}

void SceneManager::TellChannel(NetObject& player) {
  Ref<PlatformManager> platform = PlatformManager::Instance();
  if (platform->koreaPlatform == KoreaPlatform::platform_Naver)
    platform->user.account = player.Get(prop::Account, platform->user.account);
  if (player.Get(prop::ClientPushIsClose)) {
    PlatformManager::StopMessageService();
  } else {
    PlatformManager::StartMessageService();
  }
  if (std::exchange(platform->CanOpenNaverCafe, false)) HostBridge::Call("ShowNaverCafe", {platform->user.account});
}

void SceneManager::Enter(int scene) {
  entered_ = scene;
  progress_ = 1;
  PooledList args{scene};
  GameEventManager::RaiseEvent(GameEventTypes::EnterScene, args);
}

// ---- waiting for the main player

// Waits without a limit, because a lost connection leads back to the login.
Routine SceneManager::WaitForMainPlayerLoading() {
  const auto stands = [](const Ref<PlayerEntity>& player) {
    return player && player->Ready() && player->SkillActionLoaded();
  };
  do {
    co_await NextFrame();
    Advance(0.15f, 0.8f);
  } while (!stands(EntityManager::MainPlayer()));
}

Routine SceneManager::PreloadEffects(Ref<PlayerEntity> player) {
  Ref<SkillEffectPreload> effects = New<SkillEffectPreload>(player);
  do {
    co_await NextFrame();
    Advance(0.15f, 1);
  } while (!effects->IsDone());
}

void SceneManager::SetupMainPlayer(Ref<PlayerEntity> player) {
  Ref<Camera> camera = Camera::Main();
  if (camera) camera->node->GetOrAdd<MainCameraController>()->ResetCullDistance();
  MainViewLayers::Show(MainView::World);
  auto view = player->node->GetOrAdd<FreeCamThirdPersonController>();
  view->SetControlTarget(player, camera);
  if (player->lookAtHeight() > 0) view->lookAtHeight = player->lookAtHeight();
  player->node->GetOrAdd<MovementObserver>();
  AudioManager::SetListener(player->node);
  SceneGoodsManager::Instance()->SetAgent(player->node);
  if (Ref<Node> cells = Scene::FindByTag(SceneTrunkMgr::Tag)) cells->Get<SceneTrunkMgr>()->SetAgent(player->node);
}

// ---- when a scene can't be entered

// The login takes over after the routines of this frame, because the failed scene change must end first.
void SceneManager::GiveUp(const std::string& reason) {
  LogError(reason);
  GameEventManager::EnableEventFiring = true;
  hasGivenUp_ = true;
  CallLater(0, {this, &SceneManager::ReturnToLogin});
}

void SceneManager::ReturnToLogin() {
  DisconnectedManager::LeaveCurDisconnected();
  if (!NetworkManager::Connected()) return DisconnectedManager::Instance()->stages->ReturnToLogin();
  DestroyPanel("LoadingPanel");  // behind this panel, the dialog about the lost connection would wait for the scene
  DisconnectedManager::Instance()->DisconnectType = DisconnectedType::ChangeAccount;  // this type asks no question
  NetworkManager::Disconnect();
}
