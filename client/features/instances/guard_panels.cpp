// To defend the guild's statue: GuardEntrancePanel leads there, GuardSettlePanel shows how it went
#include "kits/instances/clone_text.h"
#include "records/events.h"
#include "records/instances.h"
#include "records/scenes.h"
#include "services/events/event_checks.h"
#include "tables/daily_activities.h"
#include "tables/drops.h"
#include "tables/event_prizes.h"
#include "tables/event_shows.h"
#include "ui/items/item_slot.h"
#include "ui/items/tips_util.h"
#include "ui/panel.h"
#include "ui/text/time_left.h"

struct GuardEntrancePanelManifest {
  WIDGET(Text, level, "Message/Limit/Text");
  WIDGET(Text, left, "Message/Surplus/Text");
  WIDGET(Rect, DropItem);
};
class GuardEntrancePanel : public UIBase {
  HANDLER(EntryBtnEvent);
  HANDLER(CloseBtnEvent);
  HANDLER(OnClickEvent);
  GuardEntrancePanelManifest ui;
  std::vector<int> DropArr;

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    const int event = ParseInt(ConfigManager::Get<CommonEventShowLoader>()->GetConfig("GuardEntrancePanel"));
    const Ref<RuleCfg> rule = FindRule(event);
    SetText(ui.level, rule ? std::to_string(RuleUtils::GetEventLevelLimit(*rule)) : "");
    SetText(ui.left, rule ? RuleUtils::EntriesOf(*rule).Text() : "");
    DropArr = ConfigManager::Get<DropShowLoader>()->GetDrops(event);
    if (DropArr.empty()) return;
    const bool isItem = bool(GameItemUtil::GetItemMainCfg(DropArr.front()));
    SetActive(ui.DropItem, isItem);
    if (isItem) ShowItem(ui.DropItem, DropArr.front());
  }
  void CloseBtnEvent() { Close(); }
  void OnClickEvent() {
    if (!DropArr.empty()) TipsUtil::OnlyShowTipsByID(DropArr.front());
  }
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
    SetBtnClick(ui.exitBtn, {this, [](int, Ref<Node>) { Send(LeaveInstance{}); }});
  }
  void Init(QuickVarList& args) {  // when everybody has to leave, and whether it was won
    const auto [end, hasWon] = ArgumentsAs<int64_t, bool>(args);
    SetActive(ui.success_photo, hasWon);
    SetActive(ui.fail_photo, !hasWon);
    ShowTimeLeft(ui.countText, end, {.form = TimeForm::Seconds, .text = "stringui_71"});
    SetText(ui.killNumText, std::to_string(NetObjectManager::Scene()->Get(prop::Temp0)));
    SetText(ui.expText, GainedExperience());
    const auto own = GuardRank::Find(NetObjectManager::Scene(), MainPlayer()->Get(prop::Name));
    if (own) SetText(ui.damageText, own->damage);
  }
};
REGISTER(GuardSettlePanel);
