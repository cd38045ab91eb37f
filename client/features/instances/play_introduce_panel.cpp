#include "ui/panel.h"

struct PlayIntroducePanelManifest {
  WIDGET(Rect, main);       // how it is played
  WIDGET(Rect, beginTime);  // how long until it begins, in the text in it
  WIDGET(TriggerListener, exitBtn);
  WIDGET(TriggerListener, knownBtn);
};

// How an instance is played, and a countdown to its start. Either may be there without the other; when neither is
// left, the panel ends.
class PlayIntroducePanel : public UIBase {
  OPERATION(ShowIntroduction);
  OPERATION(InitCountDownTime);
  OPERATION(GetLastTime);
  PlayIntroducePanelManifest ui;
  int countdownTime = 0;
  float passTime = 0, lastTime = 0;

  void Init() override {
    ReadManifest(ui);
    for (auto& button : {ui.exitBtn, ui.knownBtn}) SetBtnClick(button, {this, [this] { Exit(); }});
  }
  bool IsCounting() const { return ui.beginTime->node->IsActive(); }
  void ShowIntroduction() { SetActive(ui.main, true); }
  void InitCountDownTime(int time) {
    SetActive(ui.beginTime, true);
    countdownTime = time;
    passTime = 0;
    lastTime = float(time);
  }
  int GetLastTime() const { return int(std::ceil(lastTime)); }
  void OnClose() override { countdownTime = 0; }

  void OnUpdate() override {
    if (!IsCounting()) return;
    passTime += FrameClock::FrameTime();
    lastTime = float(countdownTime) - passTime;
    if (lastTime <= 0) {
      passTime = float(countdownTime);
      lastTime = 0;
      if (!ui.main->node->IsActive()) return DestroyPanel(node->name);
      SetActive(ui.beginTime, false);
    }
    SetText(Ref<Node>(ui.beginTime->node), std::to_string(int(lastTime)) + GetLanguageText("system_91000173"));
  }
  void Exit() {
    if (IsCounting()) SetActive(ui.main, false);
    else DestroyPanel(node->name);
  }
};
REGISTER(PlayIntroducePanel);

// The same before guilds of the league meet.
class LeagueLntroductionPanel : public PlayIntroducePanel {};
REGISTER(LeagueLntroductionPanel);
