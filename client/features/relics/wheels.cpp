/*
 * Turns a pointer frame by frame until the player stops it, then sends the angle where it came to
 * rest. Starting sets two flags; the stop button clears one, and the next OnUpdate clears the
 * other and sends the angle, so a turn is reported once. The derived panels choose the wheel, add
 * their own progress and listen for its changes. ArtifactMainPanel gives way to ArtifactPanel as
 * soon as a relic record exists, and ArtifacttrainPanel closes at the highest level.
 */
#include "base/clock.h"
#include "features/relics/relic_page.h"
#include "net/network_manager.h"
#include "ui/effects/ui_effect.h"
#include "ui/red_points/red_points.h"

struct RelicWheelManifest {
  WIDGET(TriggerListener, m_Exit);
  WIDGET(Rect, m_pointer);  // turns around its centre
  WIDGET(UIModel, m_model);
  WIDGET(Text, m_name);
  WIDGET(Text, m_growNum);  // the turns left
  WIDGET(TriggerListener, m_rotationBtn);
  WIDGET(TriggerListener, m_stopBtn);
  WIDGET(Rect, m_effect);
};

// A pointer turns on a wheel until the player stops it. The server decides what the sector gives. The panel can't be
// closed while the pointer turns.
class RelicWheel : public UIBase {
 protected:
  RelicWheel(int wheel, int best) : wheel_(wheel), best_(best) {}
  // Lets a derived wheel refuse a turn. It is asked only when turns are left, and has to tell the
  // player the reason itself.
  virtual bool MayTurn() { return true; }
  static int Of(const char* property) { return MainPlayer()->GetPropInt(property); }

  void Init() override {
    ReadManifest(ui);
    FollowRedPoints(node);
    SetBtnClick(ui.m_Exit, {this, [this] { Close(); }});
    SetBtnClick(ui.m_rotationBtn, {this, [this] { DoRotate(); }});
    SetBtnClick(ui.m_stopBtn, {this, [this] {
      // Only ends the movement. isWaitStop_ stays set, which makes the next OnUpdate send the
      // angle.
      isRotate_ = false;
      ShowBtnText();
    }});
  }
  void OnStart() override {
    constexpr int first = 20224001;
    const auto relics = ConfigManager::Get<GodThingsMainCfgLoader>();
    ShowTurns();
    if (const auto relic = relics->GetConfig(first)) ShowRelic(ui.m_model, *relic);
    if (const auto all = relics->GetList(); !all.empty())
      SetText(ui.m_name, GetLanguageText("name_" + std::to_string(all[0]->ID)));
    ShowBtnText();
  }
  void Register() override { Listen(MainPlayer(), "god_count", {this, &RelicWheel::ShowTurns}); }
  void OnCloseEvent() override {
    // A close during a turn is dropped, because the angle of that turn would then not be sent.
    if (!isRotate_) UIBase::OnCloseEvent();
  }
  void OnUpdate() override {
    const Ref<Node> pointer = ui.m_pointer->node;
    const float angle = ToEuler(pointer->LocalRotation()).z;
    constexpr float rotateSpeed = 360;
    // Scaling by the frame time keeps the speed equal at any frame rate. Subtracting turns the
    // pointer clockwise, since the z angle grows the other way.
    if (isRotate_) return pointer->SetLocalEuler({0, 0, angle - FrameClock::FrameTime() * rotateSpeed});
    // Frames in which nothing turns end here. The flag is reset as it is read, so the next frame
    // doesn't send the angle again.
    if (!std::exchange(isWaitStop_, false)) return;
    // The z angle runs counter-clockwise and loses its fraction here: 90.7 becomes 90 and is sent
    // as 270. An angle of 0.4 becomes 0 and is sent as 0 and not as 360.
    const int left = int(angle), stopAngle = left > 0 ? 360 - left : 0;  // degrees clockwise from the top
    Send(StopRelicWheel{stopAngle});
    constexpr int triumph = 8000070;
    const auto sectors = ConfigManager::Get<GodThingsWheelCfgLoader>()->GetConfigList(wheel_, best_);
    // Looks at no more than two sectors and takes both of their ends as inside. This decides only
    // about the effect.
    for (size_t i = 0; i < std::min<size_t>(2, sectors.size()); ++i)
      if (sectors[i]->start <= stopAngle && stopAngle <= sectors[i]->end)
        PlayUIEffect(triumph, ui.m_effect, SortTypeEnum::FRONT, true);
  }
  RelicWheelManifest ui;

 private:
  void ShowTurns() { SetText(ui.m_growNum, std::to_string(Of("god_count")) + "/3"); }
  void DoRotate() {
    // The number of turns is tested first, so a player without turns gets that message even if
    // MayTurn would refuse too.
    if (Of("god_count") < 1) return GameItemUtil::ShowSystemMessageByLanguage("god_things_limited");
    if (!MayTurn()) return;
    // Both flags must be clear. A press after the stop but before the angle is sent starts
    // nothing, so the waiting angle isn't lost.
    if (!isRotate_ && !isWaitStop_) isRotate_ = isWaitStop_ = true;
    ShowBtnText();
  }
  void ShowBtnText() {
    // The two buttons replace each other, so this must run after each change of isRotate_.
    SetActive(ui.m_stopBtn, isRotate_);
    SetActive(ui.m_rotationBtn, !isRotate_);
  }
  const int wheel_, best_;                   // the wheel, and the value of its best sectors
  bool isRotate_ = false, isWaitStop_ = false;  // isWaitStop: the stopping angle must still be sent
};

struct ArtifactMainPanelManifest {
  WIDGET(Text, m_perfect);
  WIDGET(TriggerListener, m_unlockBtn);
};

// The wheel for the first relic while it sleeps. Each turn adds to its progress. From 35% on, the player can wake it.
class ArtifactMainPanel : public RelicWheel {
 public:
  ArtifactMainPanel() : RelicWheel(1, 10) {}

 private:
  ArtifactMainPanelManifest own_;
  void Init() override {
    RelicWheel::Init();
    ReadManifest(own_);
    SetBtnClick(own_.m_unlockBtn, {this, [this] { TryUnlock(); }});
  }
  void OnStart() override {
    // An awake relic has no use for this wheel, so the panel hands over before it draws anything.
    if (IsArtifactOpen()) return GoOn();
    RelicWheel::OnStart();
    ShowProgress();
  }
  void Register() override {
    // Skips the listeners in the case where OnStart hands over, so the hand-over isn't started
    // from here as well.
    if (IsArtifactOpen()) return;
    RelicWheel::Register();
    Listen(MainPlayer(), "god_initexp", {this, &ArtifactMainPanel::ShowProgress});
    Listen<Relics>(MainPlayer(),
        NetObject::RecordCallback{this,
            [this](Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int, int, const Variant&) {
      // The relic wakes when its record is added. Other changes to the records don't end this
      // panel.
      if (change == NetObjectRecordChangeTypes::AddRow) GoOn();
    }});
  }
  static bool IsArtifactOpen() { return Relics::Of(MainPlayer()).Count() > 0; }
  void GoOn() {
    ClosePanel(uiName);
    OpenPanel("ArtifactPanel");
  }
  bool MayTurn() override {
    // Progress of 100 is complete, so a further turn would be wasted and is refused with a
    // message.
    if (Of("god_initexp") < 100) return true;
    GameItemUtil::ShowSystemMessageByLanguage("god_things_perfect");
    return false;
  }
  void ShowProgress() { SetText(own_.m_perfect, std::to_string(Of("god_initexp")) + "%"); }
  void TryUnlock() {
    constexpr int least = 35, perfect = 100;
    // Progress decides between three ways. At 20 the player is told that it is too early, at 60 a
    // question comes first, and at 100 the request is sent without asking.
    if (Of("god_initexp") < least) return GameItemUtil::TellInWindow(GetLanguageText("god_things_unlock_1"));
    // Shared by the direct way and the question, so both send the same request.
    const Callback<void()> wake{this, [] { Send(WakeFirstRelic()); }};
    if (Of("god_initexp") >= perfect) return wake();
    GameItemUtil::CommonMessage(wake, {}, GetLanguageText("god_things_unlock_2"));
  }
};
REGISTER(ArtifactMainPanel);

struct ArtifacttrainPanelManifest {
  WIDGET(Text, m_level);
  WIDGET(Text, m_EXP);
};

// The wheel that gives the first relic experience after it has woken.
class ArtifacttrainPanel : public RelicWheel {
 public:
  ArtifacttrainPanel() : RelicWheel(2, 5) {}

 private:
  ArtifacttrainPanelManifest own_;
  void Init() override {
    RelicWheel::Init();
    ReadManifest(own_);
  }
  void OnStart() override {
    RelicWheel::OnStart();
    ShowLevelEXP();
  }
  void Register() override {
    RelicWheel::Register();
    Listen<Relics>(MainPlayer(), {this, [this] {
      // Records can change while the panel is hidden. The test keeps ShowLevelEXP, which may also
      // close the panel, from running then.
      if (node->IsActive()) ShowLevelEXP();
    }});
  }
  void ShowLevelEXP() {
    const auto relics = ConfigManager::Get<GodThingsMainCfgLoader>()->GetList();
    const Relics relic = Relics::Of(MainPlayer())[0];
    // At the highest level there is nothing left to gain. As this also runs after a record change,
    // the turn that reaches that level closes the panel.
    if (relics.empty() || relic.level >= relics[0]->MaxLevel) return ClosePanel(uiName);
    const auto level = ConfigManager::Get<GodThingsPropCfgLoader>()->GetConfig(relics[0]->FormulaID, relic.level);
    SetText(own_.m_level, std::to_string(relic.level) + GetLanguageText("god_things_level"));
    // A level without a configuration row shows 0 as the experience it needs.
    SetTextFormat(own_.m_EXP, "{0}/{1}", {relic.exp, level ? level->Exp : 0});
  }
};
REGISTER(ArtifacttrainPanel);
