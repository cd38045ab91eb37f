#include "entity/performances/virtual_manger.h"
#include "records/scenes.h"
#include "tables/scene_kind.h"
#include "ui/buttons/locked_functions.h"
#include "ui/openings/fights.h"
#include "ui/panel.h"

struct FightLostPanelManifest {
  WIDGET(Text, exitText);
  WIDGET(Text, cause);  // where it isn't plain to see
  WIDGET(TriggerListener, ridingBtn);
  WIDGET(TriggerListener, strongBtn);
  WIDGET(TriggerListener, beautyBtn);
  WIDGET(TriggerListener, continueBtn);
};

// An instance was lost. What would make the player stronger, until he is led out; the rune tower he may try again.
class FightLostPanel : public UIBase {
  HANDLER(DoClick);
  HANDLER(Continue_Click);
  FightLostPanelManifest ui;
  int event_id = 0;

  void Init() override {
    ReadManifest(ui);
    const auto leads = [this](const Ref<TriggerListener>& button, const char* function, const char* panel) {
      SetBtnClick(button, {this, [function, panel](int, Ref<Node>) {
        if (!IsLocked("CityFunctionIconUIPanel", function)) OpenPanel(panel);
      }});
    };
    leads(ui.strongBtn, "StrongBtn", "EquipSelectPanel");
    leads(ui.beautyBtn, "BeautyBtn", "BeautySelectPanel");
  }
  void OnStart() override {  // with the kind of the event, when it ends, and its id
    constexpr int ridingFrom = 17, moreFrom = 55;
    if (Ref<NetObject> player = MainPlayer()) {
      const int level = player->Get(prop::Level);
      SetActive(ui.ridingBtn, level >= ridingFrom);
      SetActive(ui.strongBtn, level >= moreFrom);
      SetActive(ui.beautyBtn, level >= moreFrom);
    }
    SetActive(ui.continueBtn, false);
    SetActive(ui.cause, false);
    StopRoutine("exit");
    SetText(ui.exitText, "");
    const auto given = Given<TellDefeat>();
    if (!given.event) return;
    event_id = *given.event;
    SetActive(ui.continueBtn, given.kind == EventDefine::RuneTower);
    const bool stillStands = MainPlayer() && MainPlayer()->Get(prop::Dead) == 0;
    SetActive(ui.cause, given.kind == EventDefine::CrossServer && stillStands);
    SetText(ui.cause, GetLanguageText("ladder_time_over"));
    StartRoutine(CountDown(), "exit");
  }
  void OnClose() override { StopRoutine("exit"); }
  Routine CountDown() {  // by the frames: the server's clock may be corrected meanwhile
    for (int left = 6; left > 0; --left) {
      SetText(ui.exitText, GameItemUtil::GetLanguageThenFormat("PanelTextTools_98", {left}));
      co_await Seconds(1);
    }
    DoClick();
  }
  void DoClick() {
    Send(LeaveInstance{});
    ClosePanel(node->name);
  }
  void Continue_Click() {
    VirtualManger::IsContinue_fuwen(true);
    Send(LeaveInstance{.event = event_id});
    ClosePanel(node->name);
  }
};
REGISTER(FightLostPanel);
