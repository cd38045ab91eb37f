#pragma once
#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>

#include "platform/assets/resources.h"
#include "platform/device/files.h"
#include "platform/device/folders.h"
#include "platform/device/frame_time.h"
#include "platform/draw/png.h"
#include "platform/text/font.h"
#include "platform/window/window.h"
#include "tests/packed.h"
#include "tests/until.h"
#include "tests/widgets/screen.h"
#include "ui/panel.h"
#include "ui/panels/ui_system.h"

// The game's look and pictures, with some sheets, packed once for all tests. Panels open as in the game, and are drawn
// in memory.
struct ScreensTest : testing::Test {
  static inline std::string folder;
  static inline const char* panels = "tests/sheets/panels";  // the folder of the sheets

  static void SetUpTestSuite() {
    namespace fs = std::filesystem;
    folder = testing::TempDir() + "/screens";
    fs::create_directories(folder + "/content");
    auto link = [](const fs::path& what, const std::string& as) {
      fs::remove(folder + as);
      if (fs::exists(what)) fs::create_directory_symlink(fs::absolute(what), folder + as);
    };
    for (const char* part : {"look", "films", "pictures", "fonts", "texts", "documents", "sandbox"})
      link("content/" + std::string(part), "/content/" + std::string(part));
    fs::remove_all(folder + "/content/tables");  // left over from an earlier run
    fs::copy("content/tables", folder + "/content/tables", fs::copy_options::recursive);
    // These tables name buttons of the game's panels.
    if (panels != std::string("content/panels")) fs::remove_all(folder + "/content/tables/functions");
    link(panels, "/content/panels");
    link("node_modules", "/node_modules");
    ResetLogCounts();
    Folders::SetData(folder + "/data");
    ASSERT_EQ(PackForTest(folder + "/content", Folders::Files()), 0) << CountedLogs().lastError;
  }

  std::unique_ptr<Window> window;
  void Open(int width, int height) {
    Scene::Stop();
    window.reset();
    ASSERT_TRUE(Resources::Load<Font>("display"));  // the game also opens this bundle first
    window = std::make_unique<Window>(WindowOptions{.width = width, .height = height, .headless = true, .samples = 1});
    Ref<Node> canvas = UISystem::Get().canvas->node;
    auto backdrop = Scene::AddRect("Backdrop", canvas)->Add<Image>();  // instead of the world
    backdrop->sprite = AssetLoadManager::LoadAsset<Sprite>("ui/texture/loading_2.bundle", "Loading_2");
    backdrop->node->SetLayerOfAll(canvas->layer);
    Frame();
    CoverScreen(*backdrop);
    ASSERT_TRUE(Comes(ConfigManager::isDone, [] { Frame(); }));
  }
  void TearDown() override { Scene::Stop(); }
  static void Frame(int frames = 1) {
    while (frames-- > 0) ScreenTest::Frame();
  }

  // Takes a picture. Saves it in the folder $PICTURES, if set, for people to look at.
  static Ref<Texture> Take(const std::string& name) {
    // Waits for pictures that are still loading.
    for (int i = 0; i < 20; ++i) {
      Frame();
      FrameTime::AwaitWorkers();
    }
    Ref<Texture> picture = GraphicsDevice::Current().Read();
    if (const char* pictures = std::getenv("PICTURES"))
      Files::Write(std::string(pictures) + "/" + name + ".png", WritePng(*picture));
    return picture;
  }
};
