#include "ui/panel.h"

struct PlayIntroducePanelManifest {
  WIDGET(Rect, main);       // the explanation
  WIDGET(Rect, beginTime);  // the countdown, with its text inside
  WIDGET(TriggerListener, exitBtn);
  WIDGET(TriggerListener, knownBtn);
};

// Explains an instance, and counts down to its start. Each part can be shown alone. The panel closes when both are
// gone.
class PlayIntroducePanel : public UIBase {
  OPERATION(ShowIntroduction);
  OPERATION(InitCountDownTime);
  OPERATION(GetLastTime);
  PlayIntroducePanelManifest ui;
  int countdownTime_ = 0;
  float passTime_ = 0, lastTime_ = 0;

  void Init() override {
    ReadManifest(ui);
    for (auto& button : {ui.exitBtn, ui.knownBtn}) SetBtnClick(button, {this, [this] { Exit(); }});
  }
  bool IsCounting() const { return ui.beginTime->node->IsActive(); }
  void ShowIntroduction() { SetActive(ui.main, true); }
  void InitCountDownTime(int time) {
    SetActive(ui.beginTime, true);
    countdownTime_ = time;
    passTime_ = 0;
    lastTime_ = float(time);
  }
  int GetLastTime() const { return int(std::ceil(lastTime_)); }
  void OnClose() override { countdownTime_ = 0; }

  void OnUpdate() override {
    if (!IsCounting()) return;
    passTime_ += FrameClock::FrameTime();
    lastTime_ = float(countdownTime_) - passTime_;
    if (lastTime_ <= 0) {
      passTime_ = float(countdownTime_);
      lastTime_ = 0;
      if (!ui.main->node->IsActive()) return DestroyPanel(node->name);
      SetActive(ui.beginTime, false);
    }
    SetText(Ref<Node>(ui.beginTime->node), std::to_string(int(lastTime_)) + GetLanguageText("system_91000173"));
  }
  void Exit() {
    if (IsCounting()) SetActive(ui.main, false);
    else DestroyPanel(node->name);
  }
};
REGISTER(PlayIntroducePanel);

// The same panel for matches of the guild league.
class LeagueLntroductionPanel : public PlayIntroducePanel {};
REGISTER(LeagueLntroductionPanel);
