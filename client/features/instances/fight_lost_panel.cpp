#include "entity/performances/virtual_manger.h"
#include "tables/scene_kind.h"
#include "ui/buttons/locked_functions.h"
#include "ui/buttons/panel_buttons.h"
#include "ui/panel.h"
#include "ui/text/time_left.h"

struct FightLostPanelManifest {
  WIDGET(Text, exitText);
  WIDGET(TriggerListener, backpackBtn);
  WIDGET(TriggerListener, roleBtn);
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
    OpenOnClick(ui.backpackBtn, "BackSelectPanel");
    OpenOnClick(ui.roleBtn, "SkillSelectPanel");
    OpenOnClick(ui.ridingBtn, "RidingSelectPanel");
    for (auto [button, function, panel] : {std::tuple(ui.strongBtn, "StrongBtn", "EquipSelectPanel"), {ui.beautyBtn, "BeautyBtn", "BeautySelectPanel"}})
      SetBtnClick(button, {this, [function, panel](int, Ref<Node>) { if (!IsLocked("CityFunctionIconUIPanel", function)) OpenPanel(panel); }});
  }
  void OnStart() override {  // with the kind of the event, when it ends, and its id
    constexpr int ridingFrom = 17, moreFrom = 55;
    constexpr double Stay = 6;
    if (Ref<NetObject> player = MainPlayer()) {
      const int level = player->GetPropInt("Level");
      SetActive(ui.ridingBtn, level >= ridingFrom), SetActive(ui.strongBtn, level >= moreFrom), SetActive(ui.beautyBtn, level >= moreFrom);
    }
    SetActive(ui.continueBtn, false);
    StopTime(ui.exitText), SetText(ui.exitText, "");
    if (Data().Count() != 3) return;
    event_id = Data().GetInt(2);
    SetActive(ui.continueBtn, EventDefine(Data().GetInt(0)) == EventDefine::RuneTower);
    ShowTimeLeft(ui.exitText, ServerTimeIn(Stay), {.form = TimeForm::Seconds, .text = "PanelTextTools_98", .onOver = {this, [this] { if (node->IsActive()) DoClick(); }}});
  }
  void DoClick() {
    NetworkManager::SendCustom(CLIENT_CUSTOMMSG_CLONE_QUIT);
    ClosePanel(node->name);
  }
  void Continue_Click() {
    VirtualManger::IsContinue_fuwen(true);
    NetworkManager::SendCustom(CLIENT_CUSTOMMSG_CLONE_QUIT, {event_id});
    ClosePanel(node->name);
  }
};
REGISTER(FightLostPanel);
