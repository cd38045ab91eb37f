// For areas that players must leave after a while: shows the anger of their monsters, and ends the visit.
#include "net/network_manager.h"
#include "records/bosses.h"
#include "tables/boss_areas.h"
#include "ui/panel.h"
#include "ui/text/time_left.h"

struct XuwuFightIPanelManifest {
  WIDGET(Slider, m_Slider);   // contains a "Text"
  WIDGET(Rect, m_countdown);  // contains a text "time"
};

// Full anger starts a countdown. If it is still full at the end, the player is told to leave.
class XuwuFightIPanel : public UIBase {
  XuwuFightIPanelManifest ui;
  const BossArea* area_ = nullptr;
  int64_t finishTime_ = 0;  // 0: no countdown
  bool isOpenXuwuSettlePanel_ = false;

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    area_ = BossAreas::OfScene(NetObjectManager::Scene()->ConfigID());
    SetActive(ui.m_countdown, false);
    ShowAnger();
  }
  void Register() override {
    if (!area_) return;
    Listen(MainPlayer(), area_->anger, {this, &XuwuFightIPanel::ShowAnger});
    Listen<ForbiddenAreaIsAngry>({this, &XuwuFightIPanel::CountDown});
    Listen<LostTowerIsAngry>({this, &XuwuFightIPanel::CountDown});
    Listen<FrozenSnowIsAngry>({this, &XuwuFightIPanel::CountDown});
  }
  void CountDown() {
    constexpr int lastWords = 5;  // seconds for the message at the end
    finishTime_ = ServerTimeIn(std::max(0, area_->Setting("ExitCutDownTime") - lastWords));
    SetActive(ui.m_countdown, true);
    ShowTimeLeft({ui.m_countdown->node, "time"}, finishTime_, {.form = TimeForm::Seconds});
  }
  int Anger() const { return area_ ? MainPlayer()->GetPropInt(area_->anger) : 0; }
  int Most() const { return area_ ? area_->Setting("MaxAngerValue") : 0; }
  void ShowAnger() {
    const int anger = Anger(), most = std::max(1, Most());
    SetSlider(ui.m_Slider, float(anger) / float(most));
    SetText({ui.m_Slider->node, "Text"}, std::min(anger, most));
  }
  void OnUpdate() override {
    if (finishTime_ == 0 || isOpenXuwuSettlePanel_ || (finishTime_ - ServerTimeManager::GetServerTime()) / 1000 > 0 ||
        Anger() < Most())
      return;
    isOpenXuwuSettlePanel_ = true;
    OpenPanel("XuwuSettlePanel");
  }
};
REGISTER(XuwuFightIPanel);

struct XuwuSettlePanelManifest {
  WIDGET(TriggerListener, m_yes_button);  // contains a text "DeselectLabel"
};
class XuwuSettlePanel : public UIBase {
  XuwuSettlePanelManifest ui;
  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_yes_button, {this, [] {
      // Switching to the current scene makes the player leave it.
      NetworkManager::SendSwitchScene(NetObjectManager::Scene()->ConfigID());
      ClosePanel("XuwuSettlePanel");
    }});
  }
  void OnStart() override {
    const std::string caption = GetLanguageText("BoxOpenUIPanel_1");
    ShowTimeLeft({ui.m_yes_button->node, "DeselectLabel"}, ServerTimeIn(5),
        {.write = [caption](int64_t seconds) { return caption + Format("({0}s)", {seconds}); }});
  }
};
REGISTER(XuwuSettlePanel);
