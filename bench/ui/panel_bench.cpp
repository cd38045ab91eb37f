/*
 * Measures how long panels take to appear: built anew, shown again after closing, and with a big
 * picture to load. SetUp writes its own small bundles, two panels, a picture and the manifest, so
 * the game's content is not needed. The benchmarks then open these panels by name and run frames.
 */
#include <benchmark/benchmark.h>

#include <filesystem>
#include <random>
#include <thread>

#include "bench/clock.h"
#include "bench/ui/frame.h"
#include "platform/assets/bundle_file.h"
#include "platform/device/files.h"
#include "platform/device/folders.h"
#include "platform/draw/camera.h"
#include "platform/text/text.h"
#include "platform/widgets/canvas.h"
#include "platform/window/window.h"
#include "ui/panel.h"

// Opening a panel with 100 visible widgets, with layout and drawing of its first frame. Goals: 5 ms the first time,
// even with new pictures, and 1 ms from the cache.

struct ShelfPanelManifest {
  // The names of these fields are the keys in the panelData text that SetUp writes.
  WIDGET(Text, title0);
  WIDGET(Text, title24);
  WIDGETS(TriggerListener, buttons);
};
// ReadManifest fills the fields in Init, and OnStart relies on them when it replaces the caption
// "Take" by "Claim".
class ShelfPanel : public UIBase {
  ShelfPanelManifest ui;
  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    for (auto& button : ui.buttons) SetCaption(button, "Claim");
  }
};
REGISTER(ShelfPanel);

// Puts a Rect in front of the given components, anchored to the upper left corner. Its properties
// are texts, names and values in turn; a box at {20, 90} gets the position "20 -90".
static NodeData Widget(std::string name, std::vector<ComponentData> components, Box2 area) {
  auto number = [](float value) { return NumberText(value); };
  components.insert(components.begin(),
      {"Rect", true,
          {"anchorMin", "0 1", "anchorMax", "0 1", "pivot", "0 1", "anchoredPosition",
              number(area.x) + " " + number(-area.y), "sizeDelta", number(area.width) + " " + number(area.height)}});
  return {.Name = std::move(name), .Components = std::move(components)};
}

static void Put(const std::string& name, std::vector<PackedAsset> assets) {
  const std::string path = Folders::Files() + "/" + std::string(Folders::Platform()) + "/" + name;
  // The name may contain folders, which have to exist before the file is written.
  std::filesystem::create_directories(std::filesystem::path(path).parent_path());
  BundleFile::Write(path, assets);
}

static void SetUp() {
  Folders::SetData((std::filesystem::temp_directory_path() / "panel_bench").string());
  GraphicsDevice::Current().SetSize(1280, 720);
  NodeData panel{.Name = "ShelfPanel", .Components = {{"Rect"}}};
  std::string buttons;
  for (int i = 0; i < 25; ++i) {  // 25 times: a background, a title, a button and its caption
    const std::string number = std::to_string(i);
    NodeData row = Widget("Row" + number, {{"Image"}}, {float(i % 5 * 370 + 40), float(i / 5 * 200 + 40), 340, 180});
    row.Children.push_back(
        Widget("Title", {{"Text", true, {"text", "The lantern of the ferry " + number}}}, {20, 20, 300, 50}));
    NodeData button = Widget("Button", {{"Image"}, {"TriggerListener"}}, {20, 90, 200, 70});
    button.Children.push_back(Widget("Text", {{"Text", true, {"text", "Take"}}}, {10, 10, 180, 50}));
    // A copy goes into the row, so the button needs its caption before this. The same holds for
    // the row and the panel.
    row.Children.push_back(button);
    panel.Children.push_back(row);
    // Adds an entry such as {"path": "Row7/Button", "name": "TriggerListener"}, with a comma
    // before all but the first.
    buttons += std::string(i ? "," : "") + R"({"path": "Row)" + number + R"(/Button", "name": "TriggerListener"})";
  }
  // Added after the loop, because it needs the finished list of buttons.
  panel.Components.push_back({"ShelfPanel", true,
      {"panelData",
          R"({"title0": {"path": "Row0/Title", "name": "Text"}, "title24":
      {"path": "Row24/Title", "name": "Text"}, "buttons": [)" +
              buttons + "]}"}});
  MsgWriter out, manifest;
  Write(out, panel);
  Put("ui/shelfpanel.bundle", {{"ShelfPanel", "NodeTemplate", out.data}});
  NodeData album =
      Widget("AlbumPanel", {{"Image", true, {"sprite", "ui/texture/album.bundle|album"}}}, {0, 0, 900, 900});
  Ref<Texture> picture = Texture::Make(1024, 1024);
  // The fixed seed gives the same picture in each run.
  std::mt19937 random(1);
  // Every fourth byte is opaque alpha. The others grow by one every 16,384 bytes, plus noise from
  // 0 to 15: byte 1,638,400 gets 100 to 115.
  for (size_t i = 0; i < picture->pixels.size(); ++i)
    picture->pixels[i] = i % 4 == 3 ? 255 : uint8_t(i / 16384 + random() % 16);
  // The writer is used again, so the bytes of the panel before have to go.
  out.data.clear();
  Write(out, album);
  Put("ui/albumpanel.bundle", {{"AlbumPanel", "NodeTemplate", out.data}});
  out.data.clear();
  Write(out, SpriteData{"album"});
  Put("ui/texture/album.bundle", {{"album", "Texture", Texture::Save(*picture)}, {"album", "Sprite", out.data}});
  // Names the picture's bundle as a dependency of the album panel.
  Write(manifest,
      std::vector<AssetManifest::Entry>{{"ui/albumpanel.bundle", {"ui/texture/album.bundle"}}, {"ui/shelfpanel.bundle"},
          {"ui/texture/album.bundle"}});
  Put(std::string(Folders::Platform()), {{"AssetBundleManifest", "AssetManifest", manifest.data}});
}


static void OpenFirst(benchmark::State& state) {
  SetUp();
  Frame();
  for (auto _ : state) {
    PanelManager::OpenPanel("ShelfPanel");
    Frame();
    state.PauseTiming();
    // Destroys the panel, so that the next round has to build it again; OpenFromCache closes it
    // instead.
    PanelManager::DestroyPanel("ShelfPanel");
    Frame();
    state.ResumeTiming();
  }
  Scene::Stop();
}
BENCHMARK(OpenFirst)->Unit(benchmark::kMillisecond);

static void OpenFromCache(benchmark::State& state) {
  SetUp();
  for (auto _ : state) {
    PanelManager::OpenPanel("ShelfPanel");
    Frame();
    state.PauseTiming();
    PanelManager::ClosePanel("ShelfPanel");
    Frame();
    state.ResumeTiming();
  }
  Scene::Stop();
}
BENCHMARK(OpenFromCache)->Unit(benchmark::kMillisecond);

// The longest frame of the main thread until a new picture of 1024 x 1024 appears.
static void OpenWithNewPicture(benchmark::State& state) {
  SetUp();
  Window window({.headless = true});
  // Applies to the whole program, so it is set back at the end for the benchmarks that follow.
  Texture::decodesLater = true;
  Frame();
  for (auto _ : state) {
    double longest = 0;
    for (int frame = 0; frame < 8; ++frame) {
      const double begin = Now();
      // Opening belongs to the first of the eight frames and counts in its time.
      if (frame == 0) PanelManager::OpenPanel("AlbumPanel");
      Frame();
      longest = std::max(longest, Now() - begin);
      // Gives the decoding time to go on between frames; the pause is outside the measured span.
      std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    state.SetIterationTime(longest / 1e3);
    PanelManager::DestroyPanel("AlbumPanel");
    Frame();
  }
  Texture::decodesLater = false;
  Scene::Stop();
}
BENCHMARK(OpenWithNewPicture)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(20);
