#include <benchmark/benchmark.h>

#include <filesystem>

#include "platform/assets/bundle_file.h"
#include "platform/device/files.h"
#include "platform/device/folders.h"
#include "platform/draw/camera.h"
#include "platform/text/text.h"
#include "platform/widgets/canvas.h"
#include "ui/panel.h"

// Opening a panel with 100 visible widgets, with the layout and drawing of its first frame. Aims: 5 ms the
// first time, 1 ms from the cache.

struct ShelfPanelManifest {
  WIDGET(Text, title0);
  WIDGET(Text, title24);
  WIDGETS(TriggerListener, buttons);
};
class ShelfPanel : public UIBase {
  ShelfPanelManifest ui;
  void Init() override { ReadManifest(ui); }
  void OnStart() override { for (auto& button : ui.buttons) SetCaption(button, "Take it"); }
};
REGISTER(ShelfPanel);

static NodeData Widget(std::string name, std::vector<ComponentData> components, Box2 area) {
  auto number = [](float value) { return NumberText(value); };
  components.insert(components.begin(), {"Rect", true, {"anchorMin", "0 1", "anchorMax", "0 1", "pivot", "0 1",
      "anchoredPosition", number(area.x) + " " + number(-area.y), "sizeDelta", number(area.width) + " " + number(area.height)}});
  return {.Name = std::move(name), .Components = std::move(components)};
}

static void Put(const std::string& name, std::vector<PackedAsset> assets) {
  const std::string path = Folders::Files() + "/" + std::string(Folders::Platform()) + "/" + name;
  std::filesystem::create_directories(std::filesystem::path(path).parent_path());
  BundleFile::Write(path, assets);
}

static void SetUp() {
  Folders::SetData((std::filesystem::temp_directory_path() / "panel_bench").string());
  GraphicsDevice::Current().SetSize(1280, 720);
  NodeData panel{.Name = "ShelfPanel", .Components = {{"Rect"}}};
  std::string buttons;
  for (int i = 0; i < 25; ++i) {  // 25 times a ground, a title, a button and its caption
    const std::string number = std::to_string(i);
    NodeData row = Widget("Row" + number, {{"Image"}}, {float(i % 5 * 370 + 40), float(i / 5 * 200 + 40), 340, 180});
    row.Children.push_back(Widget("Title", {{"Text", true, {"text", "The lantern of the ferry " + number}}}, {20, 20, 300, 50}));
    NodeData button = Widget("Button", {{"Image"}, {"TriggerListener"}}, {20, 90, 200, 70});
    button.Children.push_back(Widget("Text", {{"Text", true, {"text", "Take"}}}, {10, 10, 180, 50}));
    row.Children.push_back(button);
    panel.Children.push_back(row);
    buttons += std::string(i ? "," : "") + R"({"path": "Row)" + number + R"(/Button", "name": "TriggerListener"})";
  }
  panel.Components.push_back({"ShelfPanel", true, {"panelData", R"({"title0": {"path": "Row0/Title", "name": "Text"}, "title24":
      {"path": "Row24/Title", "name": "Text"}, "buttons": [)" + buttons + "]}"}});
  MsgWriter out, manifest;
  Write(out, panel);
  Put("ui/shelfpanel.bundle", {{"ShelfPanel", "NodeTemplate", out.data}});
  Write(manifest, std::vector<AssetManifest::Entry>{{"ui/shelfpanel.bundle"}});
  Put(std::string(Folders::Platform()), {{"AssetBundleManifest", "AssetManifest", manifest.data}});
}

static void Frame() {
  FrameClock::Advance(1 / 30.0);
  Scene::Update();
  Scene::StepRoutines();
  Canvases::LayOut();
  Scene::LateUpdate();
  Scene::EndLeaving();
  Canvases::LayOut();
  Cameras::DrawAll();
  Scene::FreeMemory();
}

static void OpenFirst(benchmark::State& state) {
  SetUp();
  Frame();
  for (auto _ : state) {
    PanelManager::OpenPanel("ShelfPanel");
    Frame();
    state.PauseTiming();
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
