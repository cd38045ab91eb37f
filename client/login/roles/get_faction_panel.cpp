/*
 * Show switches between the styles: it updates the preview, replaces the running StyleShow and
 * fills in the introduction. The player's button or the end of the countdown leads to SendInfo,
 * which records the choice, sends a request if the second style was taken, and closes the panel.
 * Closing then frees the preview and the show, and on the map for new players lets the story go
 * on.
 */
#include "core/config/system_cfg.h"
#include "core/managers.h"
#include "core/timers/object_life.h"
#include "entity/looks/player_preview.h"
#include "entity/registry/entity_manager.h"
#include "login/roles/style_introduction.h"
#include "login/roles/style_show.h"
#include "net/network_manager.h"
#include "platform/device/preferences.h"
#include "play/state/scene_data_manager.h"
#include "records/events.h"
#include "records/fights.h"
#include "records/scenes.h"
#include "tables/roles.h"
#include "tables/rules.h"
#include "ui/panel.h"

// Lets a new player choose one of two fighting styles. The player's character shows them. After some time, the first
// one is chosen automatically.

struct GetFactionPanelManifest : StyleIntroduction {
  WIDGET(TriggerListener, trigger);   // the first style
  WIDGET(TriggerListener, trigger1);  // the second style
  WIDGET(TriggerListener, click);
};

class GetFactionPanel : public UIBase {
  static constexpr float m_allTime = 20;
  // Indexed by shownStyle_: 0 belongs to the first button and 1 to the second.
  static constexpr int Styles[] = {1001, 1002};

  FIELD(Ref<Text>, m_timeText);
  GetFactionPanelManifest ui;
  int shownStyle_ = -1;  // the style that is shown
  Ref<ObjectLife> life_ = ObjectLife::CreateLeft();
  std::optional<PlayerPreview> preview_;
  Ref<StyleShow> show_;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.trigger, {this, [this] { Show(0); }});
    SetBtnClick(ui.trigger1, {this, [this] { Show(1); }});
    SetBtnClick(ui.click, {this, [this] { SendInfo(); }});
    life_->Set(1, m_allTime, true, {this, &GetFactionPanel::CloseFinish}, {this, &GetFactionPanel::CloseRun}, false,
        nullptr, true);
  }
  void OnStart() override {
    preview_.emplace(!SceneDataManager::IsCreateRole());  // ends an earlier preview first
    // Without this reset, Show(0) would return at once if the first style was the last one shown
    // before.
    shownStyle_ = -1;
    Show(0);
  }

  void Show(int index) {
    if (index == shownStyle_) return;
    shownStyle_ = index;
    preview_->Show(Styles[index]);
    // The routine runs inside the StyleShow object, so it must stop before show_ is replaced.
    // Releasing the old object also stops its effects.
    StopAllRoutines();
    show_ = New<StyleShow>(EntityManager::MainPlayer());
    StartRoutine(show_->Perform(Styles[index]));
    for (auto& [button, style] : {std::pair(ui.trigger, 0), {ui.trigger1, 1}}) {
      if (style == index) {
        button->DoSelectDontExcute();
      } else {
        button->DoDeselect();
      }
    }
    // The texts come from the rows with keys 1 and 2, so index 0 reads row 1.
    if (auto role = ConfigManager::Get<RoleKeyCfgLoader>()->GetConfig(index + 1)) ui.Show(*role);
  }

  // Keeps the player in place.
  void OnUpdate() override {
    if (Ref<PlayerEntity> player = EntityManager::MainPlayer()) player->StopMove();
  }

  void CloseRun(QuickVarList&, float time, float) {
    // Both numbers are cut to whole seconds before subtracting: at 7.6 seconds the text shows 20 -
    // 7 = 13.
    SetLanguageTextFormat(m_timeText, "guide_free_03", {int(m_allTime) - int(time)});
  }
  void CloseFinish(QuickVarList&, float) {
    // When time runs out, the first style counts even if the second is on show, so no request is
    // sent.
    shownStyle_ = 0;
    SendInfo();
  }

  void SendInfo() {
    // Replaces the 0 that was stored when the character was created. The key begins with the
    // character's name, so each name has its own mark.
    if (Ref<NetObject> player = MainPlayer()) Preferences::SetInt(player->Get(prop::Name) + "SelectFaction", 1);
    // a new character already has the first style, so only the second is requested
    if (shownStyle_ == 1) {
      Send(ChooseFirstStyle{.style = Styles[1]});
      // Must come before Close, because End destroys the preview.
      preview_->Keep();
    }
    Close();
  }

  void OnCloseEvent() override {
    UIBase::OnCloseEvent();
    CallPanel("DualTouchPanel", "ShowSkillUI");
    if (SceneDataManager::IsCreateRole()) GoOnWithStory();
    CallPanel("CloneCommonPanel", "SetBtnsActiveOrHide", {true});
    CallManager("HyperlinkManager", "NoClickState", {false});
  }
  void OnClose() override {
    End();
    if (Ref<PlayerEntity> player = SceneDataManager::IsCreateRole() ? EntityManager::MainPlayer() : nullptr)
      player->SetOrient(-2.4f, false);
  }
  void Destroy() override { End(); }
  // Called from both OnClose and Destroy, so it has to work a second time when everything is
  // already released. The routines stop first, because they use show_.
  void End() {
    StopAllRoutines();
    show_ = nullptr;
    preview_.reset();
    life_->Pause();
  }

  // On the map for new players, the server waits for the choice.
  void GoOnWithStory() {
    auto rules = ConfigManager::Get<RuleConfigCfgLoader>();
    Ref<RuleCfg> group = rules->GetRuleCfgByID(ParseInt(SystemValue("StartGroup", "ruleid")));
    Ref<RuleCfg> begin = rules->GetRuleCfgByName("2019726_134");
    // The event needs both rules. If one is missing it isn't sent, but the joystick call below
    // still happens.
    if (group && begin)
      Send(RaiseEvent{.event = group->ID, .step = begin->ID, .who = NetObjectManager::MainPlayerID()});
    CallPanel("DualTouchPanel", "ChangeJoyStick", {true});
  }
};
REGISTER(GetFactionPanel);
