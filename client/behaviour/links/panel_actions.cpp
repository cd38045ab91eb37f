// Links that open a panel or take a moment.
#include "behaviour/links/link_action.h"
#include "behaviour/links/slider_bar_panel.h"
#include "behaviour/links/task_talk.h"

namespace {
// Opens a panel with arguments. "TaskReceivePanel" and a person open the talk about that person's quest.
struct OpenTargetPanel : IHEventBase {
  OpenTargetPanel() : IHEventBase(HEventEnum::OPEN_PANEL, 1) {}
  void Begin() override {
    if (Word(0) != "TaskReceivePanel") {
      PooledList words;
      for (size_t i = 1; i < args_.size(); ++i) words->AddString(Word(i));
      OpenPanel(Word(0), UILAYER::NORMAL, words);
    } else if (args_.size() > 1) {
      TalkOfTask(Number(1), "TaskChatPanel");
    }
    Done();
  }
};
REGISTER(OpenTargetPanel);

struct SliderBar : IHEventBase {
  SliderBar() : IHEventBase(HEventEnum::SLIDER_BAR, 0) {}
  void Begin() override {
    if (auto slider = PanelManager::OpenPanel<SliderBarPanel>("SliderBarPanel"))
      slider->StartArticel(3, {this, &SliderBar::OnSliderBarCallback});
  }
  void OnSliderBarCallback(bool isComplete) {
    if (isComplete) Done();
  }
  void End() override { CallPanel("SliderBarPanel", "StopArticle"); }
};
REGISTER(SliderBar);
}  // namespace
