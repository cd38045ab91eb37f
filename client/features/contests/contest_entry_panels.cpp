// Pages of the arena that let players enter contests at their hour: the one around the bells, and the five fields.
#include "records/contests.h"
#include "records/events.h"
#include "services/events/event_checks.h"
#include "tables/drops.h"
#include "tables/event_shows.h"
#include "ui/items/drop_cell.h"
#include "ui/items/tips_util.h"
#include "ui/panel.h"

struct EventEntryManifest {
  WIDGET(Text, levelText);
  WIDGET(Text, fText);  // the players who are already waiting
  WIDGET(TriggerListener, startBtn);
  WIDGET(TriggerListener, exitBtn);
  WIDGET(LoopScrollView, dropView, BossHomeDropCell);
};

// Shows the event that "common_eventshow_cfg" has for the panel's name: the required level, the possible rewards, and a
// button that enters it at its hour.
class EventEntry : public UIBase {
  HANDLER(OnClickEvent);

 protected:
  EventEntryManifest page_;
  Ref<RuleCfg> ruleCfg_;
  std::vector<int> dropItems_;
  int EventID() const { return ParseInt(ConfigManager::Get<CommonEventShowLoader>()->GetConfig(uiName)); }

  void Init() override {
    ReadManifest(page_);
    page_.dropView->SetHandler({this, [this](Ref<LoopViewPoolCell> cell, int index) {
      cell->Reset();
      if (size_t(index) < dropItems_.size()) SetDropItem(cell, dropItems_[size_t(index)]);
    }});
    SetBtnClick(page_.exitBtn, {this, [this] { Close(); }});
    SetBtnClick(page_.startBtn, {this, [this] {
      if (ConfigManager::Get<RuleConfigCfgLoader>()->IsEventOutOfTime(EventID()))
        return GameItemUtil::ShowSystemMessageByLanguage("system_91000222");
      Send(JoinEvent{.event = EventID()});
    }});
  }
  void OnStart() override {
    ruleCfg_ = FindRule(EventID());
    SetLanguageTextFormat(
        page_.levelText, "EmoshenyuanPanel_11", {ruleCfg_ ? RuleUtils::GetEventLevelLimit(*ruleCfg_) : 0});
    if (const auto drops = ConfigManager::Get<DropShowLoader>()->GetDrops(EventID()); !drops.empty()) {
      dropItems_ = {drops.begin(), drops.end()};
      page_.dropView->Resume(int(dropItems_.size()));
    }
    Send(SeeWaitingPlayers{EventID()});
  }
  void Register() override {
    Listen<WaitingPlayers>({this, [this](const WaitingPlayers& there) {
      if (there.event == EventID() && there.count >= 0)
        SetLanguageTextFormat(page_.fText, "PVPshuiyuPanel_3", {there.count});
    }});
  }
  void OnClickEvent(int, Ref<Node> cell) {
    const int index = page_.dropView->GetIndex(cell);
    if (index >= 0 && size_t(index) < dropItems_.size()) TipsUtil::OnlyShowTipsByID(dropItems_[size_t(index)]);
  }
};

struct PVPshuiyuPanelManifest {
  WIDGET(Text, sText);  // how often the contest starts again
};
class PVPshuiyuPanel : public EventEntry {
  PVPshuiyuPanelManifest ui;
  void Init() override {
    EventEntry::Init();
    ReadManifest(ui);
  }
  void OnStart() override {
    EventEntry::OnStart();
    if (ruleCfg_) SetLanguageTextFormat(ui.sText, "PVPshuiyuPanel_4", {ruleCfg_->Int("PrepareInterval")});
  }
};
REGISTER(PVPshuiyuPanel);
class PVPhuenduenPanel : public EventEntry {};
REGISTER(PVPhuenduenPanel);
