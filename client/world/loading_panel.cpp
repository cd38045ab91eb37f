#include "core/start/loading.h"

#include "core/config/panel_tables.h"
#include "platform/engine/engine.h"
#include "ui/panel.h"
#include "world/scene_manager.h"

struct LoadingPanelManifest {
  WIDGET(Image, bg);
  WIDGET(Slider, slider_progress1);  // the bar for the first half; the other one is for the second
  WIDGET(Slider, slider_progress2);
  WIDGET(Rect, sliderHandle1);       // the mark at the end of the moving bar
  WIDGET(Rect, sliderHandle2);
  WIDGET(Text, text_progress);
  WIDGET(Text, prompt_label);        // a tip
  WIDGET(Text, msg);
};

// Covers the screen while the tables load and while the scene changes. Its arguments are a LoadingEnum and a message.
class LoadingPanel : public UIBase {
  LoadingPanelManifest ui;
  LoadingEnum loads_ = LoadingEnum::None;
  std::string bundle_;  // the bundle of the picture

  void Init() override { ReadManifest(ui); }
  void OnClose() override {
    DropPicture();
    Engine::Hurry(false);
  }
  void Destroy() override {
    DropPicture();
    Engine::Hurry(false);
  }
  void OnStart() override {
    Engine::Hurry(true);
    const auto [loads, message] = Given<LoadingEnum, std::string>();
    loads_ = loads;
    SetText(ui.msg, message);
    SetText(ui.prompt_label, LoadingTip());
    if (loads_ != LoadingEnum::None) ShowPicture(LoadingBackground());
    if (Row<LoadingMessageCfg> captions = ConfigManager::Get<LoadingMessageCfgLoader>()->GetRandomCfg()) {
      ShowCaption(ui.slider_progress1, captions->Message1);
      ShowCaption(ui.slider_progress2, captions->Message2);
    }
    ShowProgress();
  }

  static void ShowCaption(WidgetOf<Node> bar, const std::string& caption) {
    SetText({bar, "Text"}, caption);
    SetText({bar, "Text/Fill Area/Fill/Text"}, caption);
  }

  // Uses the name of the bundle, because the table of pictures may not be loaded yet.
  void ShowPicture(const std::string& name) {
    DropPicture();
    bundle_ = "ui/texture/" + LowerCase(name) + ".bundle";
    if (!ui.bg) return;
    ui.bg->sprite = AssetLoadManager::LoadAsset<Sprite>(bundle_, name);
  }
  void DropPicture() {
    if (!bundle_.empty()) AssetLoadManager::UnLoadAssetBundle(std::exchange(bundle_, ""));
  }

  float Progress() const {
    if (loads_ == LoadingEnum::Config) return ConfigManager::progress();
    return SceneManager::Existing() ? SceneManager::progress() : 0;
  }
  void OnLateUpdate() override { ShowProgress(); }
  void ShowProgress() {
    if (loads_ == LoadingEnum::None) return;
    const LoadingProgress progress = ShareOut(Progress());
    SetSlider(ui.slider_progress1, progress.first);
    SetSlider(ui.slider_progress2, progress.second);
    SetActive(ui.sliderHandle1, !progress.inSecond);
    SetActive(ui.sliderHandle2, progress.inSecond);
    SetText(ui.text_progress, progress.percent);
  }
};
REGISTER(LoadingPanel);
