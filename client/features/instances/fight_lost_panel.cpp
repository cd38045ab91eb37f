/*
 * Offers a defeated player shortcuts to other panels and asks the server to let him out. OnStart
 * chooses the buttons by level and kind of event and sets the end of the countdown. OnUpdate
 * counts down to it and then leaves through DoClick, as a click does. finishTime_ joins the two:
 * while it is 0, nothing counts.
 */
#include "entity/performances/virtual_manger.h"
#include "net/server_time_manager.h"
#include "records/scenes.h"
#include "tables/scene_kind.h"
#include "ui/buttons/locked_functions.h"
#include "ui/openings/fights.h"
#include "ui/panel.h"

struct FightLostPanelManifest {
  WIDGET(TriggerListener, backpackBtn, "Content/backpackBtn");
  WIDGET(TriggerListener, roleBtn, "Content/roleBtn");
  WIDGET(TriggerListener, ridingBtn, "Content/ridingBtn");
  WIDGET(TriggerListener, strongBtn, "Content/strongBtn");
  WIDGET(TriggerListener, beautyBtn, "Content/beautyBtn");
  WIDGET(TriggerListener, continueBtn);
};

// Shown after a lost instance: ways to become stronger, until the player is led out. In the rune tower the player can
// try again.
class FightLostPanel : public UIBase {
  FIELD(Ref<Text>, exitText);
  HANDLER(DoClick);
  HANDLER(Continue_Click);
  FightLostPanelManifest ui;
  int event_id_ = 0;
  int64_t finishTime_ = 0;  // when the player is led out; 0: never

  void Init() override {
    ReadManifest(ui);
    // A null function means that the panel opens without a lock check. The lock is asked at each
    // click, not when the button is bound. The pointers are kept, so pass string literals.
    const auto leads = [this](const Ref<TriggerListener>& button, const char* function, const char* panel) {
      SetBtnClick(button, {this, [function, panel] {
        if (!function || !IsLocked("CityFunctionIconUIPanel", function)) OpenPanel(panel);
      }});
    };
    leads(ui.backpackBtn, nullptr, "BackSelectPanel");
    leads(ui.roleBtn, nullptr, "SkillSelectPanel");
    leads(ui.ridingBtn, nullptr, "RidingSelectPanel");
    leads(ui.strongBtn, "StrongBtn", "EquipSelectPanel");
    leads(ui.beautyBtn, "BeautyBtn", "BeautySelectPanel");
  }
  void OnStart() override {  // opened with the kind of the event, its end and its ID
    constexpr int ridingFrom = 17, moreFrom = 55;
    if (Ref<NetObject> player = MainPlayer()) {
      const int level = player->Get(prop::Level);
      SetActive(ui.ridingBtn, level >= ridingFrom);
      SetActive(ui.strongBtn, level >= moreFrom);
      SetActive(ui.beautyBtn, level >= moreFrom);
    }
    constexpr int breath = 6000;
    const auto given = Given<TellDefeat>();
    SetActive(ui.continueBtn, given.kind == EventDefine::RuneTower);
    // Without all three arguments no countdown is started.
    if (Data().Count() != 3) return;
    finishTime_ = ServerTimeManager::GetServerTime() + breath;
    event_id_ = *given.event;
  }
  void OnUpdate() override {
    if (finishTime_ < 1) return;
    // Milliseconds become whole seconds, cut off: 5999 shows 5, and anything under 1000 is 0. So
    // the 6000 end a little after five seconds.
    const int64_t left = std::max<int64_t>(0, (finishTime_ - ServerTimeManager::GetServerTime()) / 1000);
    SetText(exitText, GameItemUtil::GetLanguageThenFormat("PanelTextTools_98", {left}));
    if (left > 0) return;
    // Cleared first, so that later frames do not ask to leave again.
    finishTime_ = 0;
    DoClick();
  }
  void DoClick() {
    Send(LeaveInstance{});
    ClosePanel(node->name);
  }
  // The flag is set before the request, which here names the event.
  void Continue_Click() {
    VirtualManger::IsContinue_fuwen(true);
    Send(LeaveInstance{.event = event_id_});
  }
};
REGISTER(FightLostPanel);
