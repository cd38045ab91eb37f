#include "base/clock.h"
#include "figures/show_models.h"
#include "net/network_manager.h"
#include "records/relics.h"
#include "tables/relics.h"
#include "tables/roles.h"
#include "ui/effects/ui_effect.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"

struct RelicWheelManifest {
  WIDGET(Rect, m_pointer);              // turns round its middle
  WIDGET(RenderRotation, m_model);
  WIDGET(Text, m_name);
  WIDGET(Text, m_growNum);              // turns left
  WIDGET(Text, progress);
  WIDGET(TriggerListener, m_rotationBtn);
  WIDGET(TriggerListener, m_stopBtn);
  WIDGET(Rect, m_effect);
};

// A pointer goes round a wheel until the player stops it; the server says what the sector brings. Nobody leaves while
// it turns.
class RelicWheel : public UIBase {
 protected:
  explicit RelicWheel(int wheel) : wheel_(wheel) {}
  virtual bool MayTurn() { return true; }
  virtual void ShowProgress() = 0;
  static int Of(const char* property) { return MainPlayer()->GetPropInt(property); }

  void Init() override {
    ReadManifest(ui);
    FollowRedPoints(node);
    SetBtnClick(ui.m_rotationBtn, {this, [this](int, Ref<Node>) { Turn(); }});
    SetBtnClick(ui.m_stopBtn, {this, [this](int, Ref<Node>) {
      isTurning_ = false;
      ShowButtons();
    }});
  }
  void OnStart() override {
    Show();
    const auto relics = ConfigManager::Get<GodThingsMainCfgLoader>()->GetList();
    if (relics.empty()) return;
    ShowModel(ui.m_model, int(ShowKind::Model), relics[0]->ModelName, uiName, Seen::Whole);
    SetText(ui.m_name, GetLanguageText("name_" + std::to_string(relics[0]->ID)));
  }
  void Register() override {
    for (const char* property : {"god_count", "god_initexp"})
      Listen(MainPlayer(), property, {this, [this] {
        if (node->IsActive()) Show();
      }});
  }
  void OnCloseEvent() override {
    if (isTurning_) {
      GameItemUtil::ShowSystemMessageByLanguage("relic_stop_first");
    } else {
      UIBase::OnCloseEvent();
    }
  }
  void OnUpdate() override {
    if (isTurning_) {
      constexpr float aSecond = 360;
      angle_ = std::fmod(angle_ + FrameClock::FrameTime() * aSecond, 360.0f);
      return ui.m_pointer->node->SetLocalEuler({0, 0, -angle_});
    }
    if (!std::exchange(waits_, false)) return;
    const int angle = int(angle_);
    Send(StopRelicWheel{angle});
    constexpr int triumph = 8000070;
    auto sectors = ConfigManager::Get<GodThingsWheelCfgLoader>();
    if (sectors->ValueAt(wheel_, angle) == sectors->Best(wheel_))
      PlayUIEffect(triumph, ui.m_effect, SortTypeEnum::FRONT, true);
  }
  void Show() {
    SetLanguageTextFormat(ui.m_growNum, "relic_turns", {std::to_string(Of("god_count")) + "/3"});
    ShowButtons();
    ShowProgress();
  }
  RelicWheelManifest ui;

 private:
  void Turn() {
    if (Of("god_count") < 1) return GameItemUtil::ShowSystemMessageByLanguage("god_things_limited");
    if (!MayTurn() || isTurning_ || waits_) return;
    isTurning_ = waits_ = true;
    ShowButtons();
  }
  void ShowButtons() {
    SetActive(ui.m_stopBtn, isTurning_);
    SetActive(ui.m_rotationBtn, !isTurning_);
  }
  const int wheel_;
  bool isTurning_ = false, waits_ = false;  // for the angle to be sent
  float angle_ = 0;                         // clockwise, from the top
};

struct ArtifactMainPanelManifest {
  WIDGET(TriggerListener, m_unlockBtn);
};

// The first relic sleeps: the wheel brings it closer to waking. It may be woken early.
class ArtifactMainPanel : public RelicWheel {
 public:
  ArtifactMainPanel() : RelicWheel(1) {}

 private:
  ArtifactMainPanelManifest own;
  void Init() override {
    RelicWheel::Init();
    ReadManifest(own);
    SetBtnClick(own.m_unlockBtn, {this, [this](int, Ref<Node>) { TryUnlock(); }});
  }
  void OnStart() override {
    if (IsAwake()) {
      GoOn();
    } else {
      RelicWheel::OnStart();
    }
  }
  void Register() override {
    RelicWheel::Register();
    Listen<Relics>(MainPlayer(), {this, [this] {
      if (node->IsActive() && IsAwake()) GoOn();
    }});
  }
  static bool IsAwake() { return Relics::Of(MainPlayer()).Count() > 0; }
  void GoOn() {
    Close();
    OpenPanel("ArtifactPanel");
  }
  bool MayTurn() override {
    if (Of("god_initexp") < 100) return true;
    GameItemUtil::ShowSystemMessageByLanguage("god_things_perfect");
    return false;
  }
  void ShowProgress() override { SetText(ui.progress, std::to_string(Of("god_initexp")) + "%"); }
  void TryUnlock() {
    constexpr int least = 35, perfect = 100;
    if (Of("god_initexp") < least) return GameItemUtil::TellInWindow(GetLanguageText("god_things_unlock_1"));
    const Callback<void()> wake{this, [] { Send(WakeFirstRelic()); }};
    if (Of("god_initexp") >= perfect) return wake();
    GameItemUtil::CommonMessage(wake, {}, GetLanguageText("god_things_unlock_2"));
  }
};
REGISTER(ArtifactMainPanel);

// The first relic grows by a wheel of its own.
class ArtifacttrainPanel : public RelicWheel {
 public:
  ArtifacttrainPanel() : RelicWheel(2) {}

 private:
  void Register() override {
    RelicWheel::Register();
    Listen<Relics>(MainPlayer(), {this, [this] {
      if (node->IsActive()) ShowProgress();
    }});
  }
  void ShowProgress() override {
    const auto relics = ConfigManager::Get<GodThingsMainCfgLoader>()->GetList();
    const Relics relic = Relics::Of(MainPlayer())[0];
    if (relics.empty() || relic.level >= relics[0]->MaxLevel) return Close();
    auto level = ConfigManager::Get<GodThingsPropCfgLoader>()->GetConfig(relics[0]->FormulaID, relic.level);
    SetText(ui.progress,
        Format(
            "{0}{1}   {2}/{3}", {relic.level, GetLanguageText("god_things_level"), relic.exp, level ? level->Exp : 0}));
  }
};
REGISTER(ArtifacttrainPanel);
