#pragma once  // To fill a bar while the player works at something: SliderBarPanel
#include "ui/panel.h"

struct SliderBarPanelManifest {
  WIDGET(Rect, slide, "Slider");
  WIDGET(Slider, sliderBar, "scrollBar/Slider");
  WIDGET(SImage, Icon, "scrollBar/icon");
  WIDGET(Rect, SliderText, "scrollBar/text");
};

// What takes a moment: a bar that fills while the player neither moves nor fights. Or one whose value somebody else
// sets, as long as that lasts.
//
//   PanelManager::OpenPanel<SliderBarPanel>("SliderBarPanel")->StartArticel(3, {this, &Machine::OnCalled});
class SliderBarPanel : public UIBase {
 public:
  // told once, unless it is stopped or replaced
  void StartArticel(float time, Callback<void(bool isComplete)> callback);
  void StopArticle();

 private:
  OPERATION(StartArticel);       // seconds
  OPERATION(StopArticle);
  OPERATION(StartContribution);  // 0 to 1
  OPERATION(SetIcon);            // the name of a picture
  void StartArticel(QuickVarList& args) {
    const auto [seconds] = ArgumentsAs<float>(args);
    StartArticel(seconds, {});
  }
  void StartContribution(float value);
  void SetIcon(const std::string& name) { SetPhoto(ui.Icon, name); }

  void Init() override { ReadManifest(ui); }
  void OnUpdate() override;
  void OnClose() override { StopArticle(); }
  void Show(bool shown) { SetActive(ui.slide, shown); }
  void Finish(bool isComplete);

  SliderBarPanelManifest ui;
  Callback<void(bool)> callback_;
  float sliderTime_ = 0, curTime_ = 0;
  bool isSliding_ = false;
};
