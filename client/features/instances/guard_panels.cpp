// To defend the guild's statue: GuardEntrancePanel leads there, GuardSettlePanel shows the result
#include "kits/instances/clone_text.h"
#include "kits/instances/single_trial.h"
#include "records/events.h"
#include "records/instances.h"
#include "records/scenes.h"
#include "tables/daily_activities.h"
#include "ui/panel.h"
#include "ui/text/time_left.h"

class GuardEntrancePanel : public SingleTrial {
  HANDLER(EntryBtnEvent);
  HANDLER(CloseBtnEvent);
  HANDLER(OnClickEvent);
  void CloseBtnEvent() { Close(); }
  // Asks to join as a guild and leaves the panel open. Without a row for this daily event a click
  // does nothing.
  void EntryBtnEvent() {
    constexpr int guard = 8001063;
    if (auto row = FindDailyEvent(guard)) Send(JoinEvent{.event = row->EventID, .company = JoinEvent::AsGuild});
  }
};
REGISTER(GuardEntrancePanel);

struct GuardSettlePanelManifest {
  WIDGET(Rect, fail_photo);
  WIDGET(Rect, success_photo);
  WIDGET(Text, killNumText);
  WIDGET(Text, expText);
  WIDGET(Text, damageText);
  WIDGET(TriggerListener, exitBtn);
  WIDGET(Text, countText);
};
class GuardSettlePanel : public UIBase {
  OPERATION(Init);
  GuardSettlePanelManifest ui;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.exitBtn, {this, [] { Send(LeaveInstance{}); }});
  }
  // The Init without arguments must have run before, since it binds the widgets that are filled
  // here. An end of 0 or less starts no countdown.
  void Init(QuickVarList& args) {  // arguments: the time when all players must leave, and 1 for a victory
    const auto [end, success] = ArgumentsAs<int64_t, int>(args);
    SetActive(ui.success_photo, success > 0);
    SetActive(ui.fail_photo, success <= 0);
    if (end > 0) ShowTimeLeft(ui.countText, end, {.form = TimeForm::Seconds, .text = "stringui_71"});
    // The scene counts the kills in Temp0, the same property that GuildSculptureUIPanel follows
    // during the defence.
    SetText(ui.killNumText, std::to_string(NetObjectManager::Scene()->Get(prop::Temp0)));
    SetText(ui.expText, GainedExperience());
    // The ranking is searched by the player's name. Whoever is not in it has no damage to show,
    // and the text stays as it was.
    const auto own = GuardRank::Find(NetObjectManager::Scene(), MainPlayer()->Get(prop::Name));
    if (own) SetText(ui.damageText, own->damage);
  }
};
REGISTER(GuardSettlePanel);
