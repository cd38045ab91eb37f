#pragma once  // To show a progress bar while the player works: SliderBarPanel
#include "ui/panel.h"

struct SliderBarPanelManifest {
  WIDGET(Rect, slide, "Slider");
  WIDGET(Slider, sliderBar, "scrollBar/Slider");
  WIDGET(SImage, Icon, "scrollBar/icon");
  WIDGET(Rect, SliderText, "scrollBar/text");
};

// A progress bar. It fills while the player neither moves nor fights, or shows a value that other code sets.
//
//   PanelManager::OpenPanel<SliderBarPanel>("SliderBarPanel")->StartArticel(3, {this, &Machine::OnCalled});
class SliderBarPanel : public UIBase {
 public:
  // `callback` is called once, unless the bar is stopped or replaced
  void StartArticel(float time, Callback<void(bool isComplete)> callback);
  void StopArticle();
  bool IsSliding() const { return isSliding_; }

 private:
  OPERATION(StartArticel);       // in seconds
  OPERATION(StopArticle);
  OPERATION(StartContribution);  // from 0 to 1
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
