#include "records/events.h"
#include "records/vip.h"
#include "services/events/event_checks.h"
#include "tables/drops.h"
#include "tables/event_shows.h"
#include "tables/souls.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/openings/instances.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

struct PaoxiaoClonePanelManifest {
  WIDGET(Rect, dropView);  // contains a slot for each soul, with "icon", "frame" and "bg1"
  WIDGET(Text, levelText);
  WIDGET(Text, compeleteText);  // today's entries
};

// Lets the player enter the hall of souls alone, or skip it with a sweep.
class PaoxiaoClonePanel : public UIBase {
  HANDLER(DoStart);
  HANDLER(DoSweep);
  HANDLER(DoPlus);
  HANDLER(DoSelect);
  HANDLER(DoExit);
  HANDLER(OnClickEvent);
  HANDLER(DoShowInfoPanel);
  FIELD(Ref<Node>, m_tar);  // while visible, missing items for a sweep are bought
  PaoxiaoClonePanelManifest ui;
  Ref<RuleCfg> event_;
  std::vector<int> DropArr_;
  int endCount_ = 0;

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    event_ = FindRule(ParseInt(ConfigManager::Get<CommonEventShowLoader>()->GetConfig(uiName)));
    if (!event_) return;
    SetText(ui.levelText, RuleUtils::GetEventLevelLimit(*event_));
    ShowEntries();
    const auto drops = ConfigManager::Get<DropShowLoader>()->GetDrops(event_->ID);
    DropArr_.assign(drops.begin(), drops.end());
    for (size_t i = 0; auto& slot : ShowChildren(ui.dropView->node, int(DropArr_.size())))
      ShowSoul(slot, DropArr_[i++]);
  }
  void Register() override {
    Listen<VipLimits>(MainPlayer(), {this, &PaoxiaoClonePanel::ShowEntries});
    Listen<EventCounts>(MainPlayer(), {this, &PaoxiaoClonePanel::ShowEntries});
  }
  void ShowEntries() {
    if (!event_) return;
    constexpr int madeUpFor = 8001005;
    const int done = RuleUtils::GetEventFinishCount(event_->ID);
    endCount_ = event_->Int("CompletedCount") + RuleUtils::BoughtEntries(ActionType::VIP_TYPE_CLONE_SOUL) +
        RuleUtils::GetActivityCount(madeUpFor) - done;
    SetTextFormat(ui.compeleteText, "{0}/{1}", {endCount_, done + endCount_});
  }
  static void ShowSoul(const Ref<Node>& slot, int soul) {
    slot->SetActive(bool(ConfigManager::Get<SoulMainCfgLoader>()->GetConfig(soul)));
    FillSlot({slot, "icon", "bg1", "frame"}, soul);
  }
  void OnClickEvent(int, Ref<Node> picture) {
    const auto place = size_t(PlaceInRow(ui.dropView, picture));
    if (place < DropArr_.size()) TipsUtil::OnlyShowTipsByID(DropArr_[place]);
  }

  void DoStart() {  // EventChallenge shows why the player can't enter. But a player with entries left enters anyway.
    if (!event_ || (!RuleUtils::EventChallenge(*event_) && endCount_ < 1)) return;
    Send(JoinEvent{.event = event_->ID});
    DoExit();
  }
  void DoSweep() {
    const bool buysMissing = m_tar && m_tar->IsActiveSelf();
    if (event_ && RuleUtils::EventSweepCheck(*event_, buysMissing))
      OpenPanel(OfferSweep{.event = event_->ID, .hasGoldBosses = true, .buysMissing = buysMissing});
  }
  void DoPlus() {
    if (event_) OpenPanel(BuyEntries{.kind = ActionType::VIP_TYPE_CLONE_SOUL, .event = event_->ID});
  }
  void DoSelect() {
    if (m_tar) m_tar->SetActive(!m_tar->IsActiveSelf());
  }
  void DoExit() { ClosePanel("PaoxiaoClonePanel"); }
  void DoShowInfoPanel() {}  // does nothing, but some sheets have the button
};
REGISTER(PaoxiaoClonePanel);
