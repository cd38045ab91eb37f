/*
 * Lists the steps of a recharge activity with their rewards and lets the player claim them or go
 * on to pay. The rows come from loader_, the player's progress from activityList_, and both are
 * matched by index. Init reads both and sizes the list; later changes only read the progress again
 * and redraw the cells. Each cell keeps the key and status it was last shown with, because its
 * button acts on them.
 */
#include "core/panels.h"
#include "services/activities/activity_time.h"
#include "services/activities/followed_activity.h"
#include "tables/activity_rewards.h"
#include "ui/items/reward_slot.h"
#include "ui/items/tips_util.h"
#include "ui/panel.h"

static constexpr int ofRecharge = 21017;

struct AccRechargeCellManifest {
  WIDGET(Rect, itemList);
  WIDGET(Text, conditionText);
  WIDGET(Text, buttonText);
  WIDGET(Rect, button);
  WIDGET(Rect, hasGet);
};
class AccRechargeCell : public CellOf<AccRechargeCellManifest> {
 public:
  void Show(const INewActvity& part, const RechargeSum& row) {
    subID_ = part.ActivityKey;
    curStatus_ = part.Status;
    // The rewards are narrowed down to this player first, so the slots and the ranks below have to
    // use this list and not the row's own.
    const std::vector<ItemInfo> rewards = ForPlayer(row.itemInfoList);
    ShowRewards(ui.itemList, rewards, FullAmountOf);
    // Slot i belongs to reward i, so the ranks can only be written after ShowRewards has laid out
    // the slots.
    for (size_t i = 0; i < rewards.size(); ++i)
      ShowRank(ui.itemList->node->Child(int(i)), FindLook(rewards[i].configid).rank);
    // A claimed step shows its mark in place of the button.
    SetActive(ui.button, curStatus_ != NewActivityStatus::Completed);
    SetActive(ui.hasGet, curStatus_ == NewActivityStatus::Completed);
    SetText(ui.buttonText,
        GameItemUtil::GetLanguage(curStatus_ == NewActivityStatus::Suc ? "MailMainUIPanel_text_2" : "Recharge_ui_03"));
    SetText(ui.conditionText,
        GameItemUtil::GetLanguageThenFormat("activity_Cumulative_01", {part.Cur_step, part.Total_step}));
  }

 private:
  static void ShowRank(const Ref<Node>& slot, int rank) {  // writes the rank as a word
    SetActive({slot, "JieNum"}, rank > 0);
    // Items without a rank have the label hidden, so no word is looked up for them. Rank 3 would
    // take the word under "public_num_3".
    if (rank <= 0) return;
    const std::string word = GameItemUtil::GetLanguage("public_num_" + std::to_string(rank));
    SetLanguageTextFormat({slot, "JieNum"}, "PanelTextTools_44", {word});
  }
  HANDLER(ClickGetButton);
  HANDLER(ClickItem);
  // One button has two uses: it claims a step that is reached, and opens the choice of payments
  // for one that isn't. In any other status it does nothing.
  void ClickGetButton() {
    if (curStatus_ == NewActivityStatus::Suc) NewActivityManage::GetNewActivityGift(ofRecharge, subID_);
    if (curStatus_ == NewActivityStatus::Init) CallPanel("RechargeSelectUIPanel", "SelectRecharge");
  }
  void ClickItem(int, Ref<Node> slot) { TipsUtil::OnlyShowTipsByID(KeyOf(slot)); }

  int subID_ = 0;
  NewActivityStatus curStatus_ = NewActivityStatus::Init;
};
REGISTER(AccRechargeCell);

struct AccumulativeRechargeUIPanelManifest {
  WIDGET(LoopVerticalScrollView, rewardsScroll, AccRechargeCell);
  WIDGET(Text, RemainTimeText);
};

// Rewards for the total of all payments. The rows of the table and of the player's record belong together in pairs.
class AccumulativeRechargeUIPanel : public UIBase {
  void Init() override {
    ReadManifest(ui);
    ui.rewardsScroll->SetHandler({this, &AccumulativeRechargeUIPanel::OnRewardShow});
    loader_ = FindActivity<activity_template_15Loader>(ofRecharge);
    // The progress has to be there before Resume, since OnRewardShow hides a row that has no
    // counterpart in it. Without a table the list isn't filled at all.
    Read();
    if (loader_) ui.rewardsScroll->Resume(int(loader_->GetActRows().size()));
  }
  void OnStart() override {
    if (loader_) ShowActivityDays(ui.RemainTimeText, *loader_);
  }
  void Register() override { followed_.Begin(ofRecharge, {this, &AccumulativeRechargeUIPanel::OnActChange}); }
  void UnRegister() override { followed_.Stop(); }

  void Read() {
    const auto parts = NewActivityManage::GetSubActivityInfoS(ofRecharge);
    // Without a record the list becomes empty, which hides all rows.
    activityList_ = parts ? *parts : NewActivityManage::Activities();
  }
  void OnActChange(ActivityUpdateType change, Ref<INewActvity>, int) {
    // Other kinds of change are ignored. Refresh is enough for these two, as the number of rows
    // comes from the table and stays the same.
    if (change != ActivityUpdateType::Update && change != ActivityUpdateType::Gift_Suc) return;
    Read();
    ui.rewardsScroll->Refresh();
  }
  void OnRewardShow(Ref<LoopViewPoolCell> cell, int index) {
    const size_t row = size_t(index);
    // With six rows in the table and four in the record, rows 4 and 5 are hidden.
    const bool isThere = loader_ && row < loader_->GetActRows().size() && row < activityList_.size();
    SetActive(cell, isThere);
    if (isThere) cell.As<AccRechargeCell>()->Show(*activityList_[row], loader_->GetActRows()[row]);
  }

  AccumulativeRechargeUIPanelManifest ui;
  Ref<activity_template_15Loader> loader_;
  NewActivityManage::Activities activityList_;
  FollowedActivity followed_;
};
REGISTER(AccumulativeRechargeUIPanel);
