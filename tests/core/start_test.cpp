#include <filesystem>

#include "core/start/cg_play_control.h"
#include "core/start/game_launcher.h"
#include "core/start/loading.h"
#include "core/start/state_controller_manager.h"
#include "platform/device/folders.h"
#include "platform/device/preferences.h"
#include "tests/core/panels.h"
#include "tests/core/tables.h"
#include "tests/trace.h"

// Replaces two managers and the login state, which belong to other libraries.
struct EffectManager : ManagerTemplate<EffectManager> {
  void InitManager() override { trace += "effects "; }
};
struct SceneManager : ManagerTemplate<SceneManager> {
  void InitManager() override { trace += "scenes "; }
};
struct LoginState : IState {
  void Enter() override { trace += "login "; }
  void Exit() override { trace += "bye "; }
  void OnConnected() override { trace += "sign in "; }
};
struct CityPanel : Component {};
REGISTER(EffectManager);
REGISTER(SceneManager);
REGISTER(LoginState);
REGISTER(CityPanel);

TEST(Start, LoadsTheTablesThenTheManagersThenGoesToTheLogin) {
  Tables tables;
  TestPanels panels;
  tables.Add("preload_panel_cfg", "Name\tMaxDepth\nCityPanel\t-1\nMapPanel\t2\nChatPanel\t1\n");
  Trace();
  Scene::Add("launcher")->Add<GameLauncher>();
  EXPECT_EQ(std::exchange(panels.opened, ""), "LoadingPanel:HIGH ");
  EXPECT_EQ(Trace(), "");
  Tables::Load();
  Scene::Frame(0.01);
  Scene::Frame(0.01);
  EXPECT_EQ(Trace(), "scenes effects login ");
  EXPECT_TRUE(StateControllerManager::IsIn(StateEnum::LOGIN));
  GameEventManager::RaiseEvent(GameEventTypes::ConnectedToServer);
  EXPECT_EQ(Trace(), "sign in ");

  for (int scene = 0; scene < 2; ++scene) {  // the state is entered again for each scene
    StateControllerManager::ChangeState(StateEnum::WORLD);
    GameEventManager::RaiseEvent(GameEventTypes::EnterScene);
  }
  EXPECT_EQ(panels.opened, "CityPanel:LOW MapPanel:NORMAL ChatPanel:HIGH MapPanel:NORMAL ChatPanel:HIGH ");
  EXPECT_EQ(Trace(), "bye ");
}

TEST(Start, ShowsTheOpeningFilmOnceAndThenUpdates) {
  const std::string folder = testing::TempDir() + "opening" + std::to_string(getpid());
  Folders::SetData(folder);
  Preferences::Reload();
  for (bool first : {true, false}) {
    Ref<Node> updater = Scene::Add("updater"), screen = Scene::AddRect("screen", nullptr), top = Scene::Add("film");
    updater->SetActive(false);
    top->SetActive(false);
    Ref<CGPlayControl> control = top->Add<CGPlayControl>();
    control->video = screen->Add<RawImage>();
    control->gameUpdater = updater;
    control->SkipButton = Scene::Add("skip", screen);
    control->mediaPlayer = screen->Add<VideoPlayer>();
    control->mediaPlayer->startsByItself = false;
    top->SetActive(true);
    Scene::Frame(0.01);
    EXPECT_EQ(updater->IsActive(), !first);
    control->StopCGPlay();
    EXPECT_TRUE(updater->IsActive());
    EXPECT_FALSE(screen->IsActive());
    Scene::Stop();
  }
  std::filesystem::remove_all(folder);
}

TEST(Loading, FillsTwoBarsOneAfterTheOther) {
  LoadingProgress half = ShareOut(0.5f), more = ShareOut(0.51f);
  EXPECT_TRUE(half.first == 1 && half.second == 0 && !half.inSecond);
  EXPECT_TRUE(more.first == 1 && more.inSecond);
  EXPECT_NEAR(more.second, 0.02f, 1e-5);
  EXPECT_EQ(more.percent, "51%");
  EXPECT_EQ(LoadingBackground(), "Loading_3");
  EXPECT_FALSE(StateControllerManager::Existing());  // the call must not start the game
  Scene::Stop();
}
