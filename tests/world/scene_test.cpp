// Changes between scenes, with disturbances.
#include <cstdlib>

#include <malloc.h>

#include "core/assets/asset_load_manager.h"
#include "core/update/client_config.h"
#include "core/update/download_manager.h"
#include "effects/sounds/audio_manager.h"
#include "net/disconnected_manager.h"
#include "net/network_manager.h"
#include "platform/widgets/pointer.h"
#include "play/cameras/free_cam_third_person_controller.h"
#include "tables/scenes.h"
#include "tests/world/game.h"
#include "ui/panels/panel_manager.h"

namespace {
int entered;  // the number of scenes entered since the test has reset it
struct SceneTest : GameTest {
  SceneTest() {
    Do("login Wen");
    entered = 0;
    GameEventManager::RegisterEvent(
        GameEventTypes::EnterScene, {&*GameEventManager::Instance(), [](GameEventTypes, QuickVarList&) { ++entered; }});
  }
};

TEST_F(SceneTest, ASwitchTakesThePlaceOfTheOneBefore) {
  server.Say("scene 1002");
  Until([] { return SceneManager::enteredScene() == -1; });
  server.Say("scene 2001");
  server.Say("scene 1001");
  Until([] { return SceneManager::enteredScene() == 1001; });
  Run(1);
  EXPECT_EQ(entered, 1);
  EXPECT_TRUE(Levels::IsLoaded("willow_ford") && !Levels::IsLoaded("heron_meadow") && !Levels::IsLoaded("bl"));
  EXPECT_TRUE(EntityManager::MainPlayer()->Ready());
  EXPECT_TRUE(FreeCamThirdPersonController::OfMainPlayer());
}

TEST_F(SceneTest, ALevelThatIsMissingLeadsBackToTheLogin) {
  const std::string level = Folders::Files() + "/Windows/scenes/scene_heron_meadow.bundle";
  std::filesystem::rename(level, level + ".away");
  server.Say("scene 1002");
  Until([] { return SceneManager::enteredScene() == 0; });
  std::filesystem::rename(level + ".away", level);
  EXPECT_TRUE(GetPanel("CommonMessagePanel"));
  EXPECT_TRUE(GameEventManager::EnableEventFiring);
  Do("login Li");  // another character, in the village
  EXPECT_EQ(SceneManager::enteredScene(), 1001);
}

TEST_F(SceneTest, WhoSignsOutLeavesHisSceneOnce) {
  int left = 0;
  GameEventManager::RegisterEvent(
      GameEventTypes::ExitScene, {&*GameEventManager::Instance(), [&](GameEventTypes, QuickVarList&) { ++left; }});
  GameInfoManager::Override("sdk_id", "zorb");  // a channel that answers at once
  PlatformManager::Instance()->StartLauncher();
  Do("open SystemSettingPanel");
  Pointers::Click(PanelManager::GetPanelTransform("SystemSettingPanel")->FindBelow("changeAccountBtn"));
  Do("wait panel LoginPanel");
  EXPECT_EQ(left, 1);
}

TEST_F(SceneTest, AConnectionLostOnTheWayIsAskedAboutOnceTheSceneStands) {
  server.Say("scene 1002");
  Until([] { return SceneManager::enteredScene() == -1; });
  Frame();
  server.Say("drop");
  Until([] { return GetPanel("CommonMessagePanel") != nullptr; });
  EXPECT_EQ(SceneManager::enteredScene(), 1002);
}

TEST_F(SceneTest, AMoveToAnotherServerTakesThePlaceOfASwitch) {
  server.Say("scene 1002");
  Until([] { return SceneManager::enteredScene() == -1; });
  server.Say("scene 3001");
  Until([] { return SceneManager::enteredScene() == 3001; });
  EXPECT_FALSE(DisconnectedManager::IsRunning());
}

TEST_F(SceneTest, EveryPlaceHasItsMusicAlone) {
  const int village = ConfigManager::Get<SceneListCfgLoader>()->GetConfig(1001)->BGM,
            meadow = ConfigManager::Get<SceneListCfgLoader>()->GetConfig(1002)->BGM;
  ASSERT_NE(village, meadow);
  EXPECT_TRUE(AudioManager::Find(village));
  Enter(1002);
  EXPECT_TRUE(AudioManager::Find(meadow) && !AudioManager::Find(village));
}

// Returns the number of uses of each bundle. Ignores those that the interface keeps open.
std::map<std::string, int> BundleUses() {
  std::map<std::string, int> uses;
  const std::string folder = Folders::Files() + "/Windows/";
  for (auto& file : std::filesystem::recursive_directory_iterator(folder)) {
    const std::string name = file.path().string().substr(folder.size());
    std::string error;
    if (name.starts_with("ui/") || name == "font.bundle") continue;
    if (auto open = AssetLoadManager::GetLoadedAssetBundle(name, error)) uses[name] = open->referencedCount;
  }
  return uses;
}

// Waits until nothing is loading any more, then returns the same.
std::map<std::string, int> SettledUses() {
  std::map<std::string, int> uses;
  while (true) {
    SceneTest::Settle();
    for (int i = 0; i < 100; ++i) {
      SceneTest::Frame();
      std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
    if (auto now = BundleUses(); now == uses) return uses;
    else uses = std::move(now);
  }
}

TEST_F(SceneTest, NothingIsLeftOfFormerScenes) {
  const char* more = std::getenv("SCENE_CHANGES");
  const int changes = more ? std::atoi(more) : 8;
  auto visit = [&] {
    Enter(1002);
    Run(0.5);
    Enter(1001);
    Run(0.5);
  };
  for (int i = 0; i < 3; ++i) visit();
  const auto uses = SettledUses();
  const size_t memory = mallinfo2().uordblks;
  for (int i = 0; i < changes; i += 2) visit();
  for (auto& [bundle, count] : SettledUses()) EXPECT_EQ(count, uses.contains(bundle) ? uses.at(bundle) : 0) << bundle;
  EXPECT_LT(mallinfo2().uordblks, memory + 2'000'000);
}
}  // namespace
