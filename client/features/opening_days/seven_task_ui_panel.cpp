/*
 * Shows the quests of one activity by day, with the rewards for many quests above them. InitData
 * has to come first: it stores the activity, begins to follow it and loads the table that the
 * other methods read. ShowDayInfo sorts the rows of a day into rowList_, and the scroll view then
 * asks NewActivityShowHandler for cells by index. Nodes are named after row and item IDs, which
 * tap handlers read back with KeyOf. Claims only send a request; the screen changes when
 * UpdateCallBack hears of the new status.
 */
#include "services/activities/followed_activity.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/reward_slot.h"
#include "ui/items/tips_util.h"
#include "ui/panel.h"
#include "ui/text/time_left.h"
#include "ui/widgets/node_looks.h"

struct SevenTaskUICellManifest {
  WIDGET(Text, info);
  WIDGET(Rect, item);
  WIDGET(TriggerListener, reachTrans);
  WIDGET(Rect, noreachTrans);  // replaces reachTrans until the goal is reached
  WIDGET(Rect, effect);  // shown if the reward has been claimed
};
class SevenTaskUICell : public CellOf<SevenTaskUICellManifest> {};
REGISTER(SevenTaskUICell);

struct SevenTaskUIPanelManifest {
  WIDGET(LoopVerticalScrollView, ItemsScorllView, SevenTaskUICell);
  WIDGET(Text, RemainHint);
  WIDGET(TriggerListenerGroup, group);
};

// The quests of the first seven days, one day at a time. Above them are rewards for many done quests.
class SevenTaskUIPanel : public UIBase {
  FIELD(Refs<TriggerListener>, m_dayBtn);  // a button for each day, in order
  FIELD(Refs<Node>, m_nineTra);            // a slot for each of those rewards
  HANDLER(OnClickDay);
  HANDLER(OnClickExchange);
  HANDLER(ShowTips);
  HANDLER(ShowTipsNoComplete);
  OPERATION(InitData);
  OPERATION(ShowDayInfo);
  OPERATION(CanGetDay);

  SevenTaskUIPanelManifest ui;
  FollowedActivity followed_;
  Ref<activity_template_7Loader> xmlLoader_;
  int curActivityID_ = 0;
  // The rows of the day on show, in display order. The scroll view's indexes point into it, so it
  // must be complete before Resume.
  activity_template_7Loader::Rows rowList_;
  std::vector<int> canGetDayList_;
  // The table key of the day on show, kept so that an update can redraw the same day.
  std::string curSelect_;

  void Init() override {
    ReadManifest(ui);
    ui.ItemsScorllView->SetHandler({this, &SevenTaskUIPanel::NewActivityShowHandler});
  }
  void UnRegister() override { followed_.Stop(); }

  void InitData(int activity) {
    curActivityID_ = activity;
    // Following begins before the table is known to exist, which is why UpdateCallBack checks
    // xmlLoader_ itself.
    followed_.Begin(activity, {this, &SevenTaskUIPanel::UpdateCallBack});
    xmlLoader_ = FindActivity<activity_template_7Loader>(activity);
    if (!xmlLoader_) return;
    SetNineInfo();
    GetCanGetDayList();
    const auto info = INewActvity::GetOpenInfo(activity);
    if (!info) return;
    // Whole days since the start: 200000 seconds give 2, so the buttons with index 0 to 2 are open
    // and those from 3 on are locked.
    SetDayBtnState(int((ServerTimeManager::GetCurrDateTime() - info->startTime).TotalSeconds()) / 86400);
    // Status 0 shows the same text that the countdown shows when it is over.
    if (info->status == 0) SetText(ui.RemainHint, GetLanguageText("system_91000062"));
    else
      ShowTimeLeft(ui.RemainHint, info->endTime,
          {.form = TimeForm::Parts, .text = "activity_Cumulative_03", .over = "system_91000062", .ticks = true});
  }
  void SetDayBtnState(int daysSince) {  // the first day is always open
    for (size_t day = 1; day < m_dayBtn.size(); ++day) {
      m_dayBtn[day]->disabled = int(day) > daysSince;
      SetActive({m_dayBtn[day]->node, "Lock"}, int(day) > daysSince);
    }
  }
  void UpdateCallBack(ActivityUpdateType change, Ref<INewActvity>, int) {
    if (change != ActivityUpdateType::Update || !xmlLoader_) return;
    ShowDayInfo(curSelect_);
    SetNineInfo();
    GetCanGetDayList();
  }

  // A row without a sub-activity counts as Init, so its cell shows the goal as not reached.
  NewActivityStatus StatusOf(int row) const {
    const Ref<INewActvity> part = NewActivityManage::GetSubActivityInfo(curActivityID_, row);
    return part ? part->Status : NewActivityStatus::Init;
  }
  // Built anew each time, so days whose last reward was claimed drop out. It goes through the
  // whole table, so 99 gets in too when one of the rewards for many quests can be claimed.
  void GetCanGetDayList() {
    canGetDayList_.clear();
    for (auto& [day, rows] : xmlLoader_->GetSevenDic())
      if (std::ranges::any_of(rows, [&](auto& row) { return StatusOf(row->activityId) == NewActivityStatus::Suc; }))
        canGetDayList_.push_back(ParseInt(day));
  }
  bool CanGetDay(int day) { return std::ranges::count(canGetDayList_, day) > 0; }
  void Claim(int row) { NewActivityManage::GetNewActivityGift(curActivityID_, row); }

  // ---- rewards for many quests

  void SetNineInfo() {
    constexpr int glow = 8000104;
    // The key "99" isn't a day. It holds the rewards for many quests.
    const auto rows = xmlLoader_->GetSevenDic()["99"];
    AddMissing(m_nineTra, rows.size());
    for (size_t i = 0; i < rows.size() && i < m_nineTra.size(); ++i) {
      const Ref<Node>& place = m_nineTra[i];
      const NewActivityStatus status = StatusOf(rows[i]->activityId);
      const bool isClaimed = status == NewActivityStatus::Completed;
      // ShowTipsNoComplete gets the row ID back from this name when something below the place is
      // tapped.
      place->name = std::to_string(rows[i]->activityId);
      SetText({place, "Text"}, rows[i]->activityName);
      SetActive({place, "redPoint"}, status == NewActivityStatus::Suc);
      SetActive({place, "success"}, isClaimed);
      if (status == NewActivityStatus::Suc) PlayUIEffect(glow, {place, "effect"});
      if (isClaimed) StopUIEffect(glow, {place, "effect"});
      for (const char* part : {"bg", "icon"}) SetGrey({place->Child(0), part}, isClaimed);
      const auto rewards = ForPlayer(rows[i]->itemInfoList);
      // This i counts rewards, not rows: reward 0 goes to child 0 of the place, and so on. A child
      // without an "icon" is passed over together with its reward.
      for (size_t i = 0; i < rewards.size(); ++i)
        if (const Ref<Node> slot = place->Child(int(i)); slot && slot->FindChild("icon"))
          SetEquipInfo(slot, rewards[i]);
    }
    // Draws the selected day as well, once InitData has the table. Without a selected tab the
    // quest list stays as it is.
    if (const Ref<TriggerListener>& day = ui.group->selectedTrigger)
      ShowDayInfo(std::to_string(KeyOf(Ref<Node>(day->node))));
  }
  static void SetEquipInfo(const Ref<Node>& slot, const ItemInfo& item) {
    slot->name = std::to_string(item.configid);
    ShowReward(slot, item.configid, std::to_string(item.number));
  }
  // Also claims, in spite of its name. It looks for the place that contains the tapped slot and
  // claims its row if the status is Suc; otherwise it shows the item. If no place contains the
  // slot, the row is 0.
  void ShowTipsNoComplete(int, Ref<Node> slot) {
    const auto place = std::ranges::find_if(m_nineTra, [&](auto& each) { return slot->IsBelow(each.get()); });
    const int row = place == m_nineTra.end() ? 0 : KeyOf(*place);
    if (StatusOf(row) == NewActivityStatus::Suc) Claim(row);
    else TipsUtil::OnlyShowTipsByID(KeyOf(slot));
  }

  // ---- the quests of a day

  void OnClickDay(int, Ref<Node> day) { ShowDayInfo(std::to_string(KeyOf(day))); }
  void ShowDayInfo(const std::string& day) {
    if (!xmlLoader_) return;
    curSelect_ = day;
    rowList_ = xmlLoader_->GetSevenDic()[day];
    // Rewards that can be claimed come first, claimed ones last.
    std::ranges::stable_sort(rowList_, {}, [&](auto& row) {
      const NewActivityStatus status = StatusOf(row->activityId);
      // The value -2 moves Suc forward, and the others follow by their enum value. The sort is
      // stable, so rows with equal status keep the order of the table.
      return status == NewActivityStatus::Suc ? -2 : int(status);
    });
    ui.ItemsScorllView->Resume(int(rowList_.size()));
    for (auto& tab : m_dayBtn)  // other code shows a day, too, and the selection stays after a claim
      if (std::to_string(KeyOf(Ref<Node>(tab->node))) == day && !tab->Selected()) tab->DoSelect();
  }
  void NewActivityShowHandler(Ref<LoopViewPoolCell> cell, int index) {
    const ConditionRow& row = *rowList_[size_t(index)];
    const auto& its = cell.As<SevenTaskUICell>()->ui;
    const NewActivityStatus status = StatusOf(row.activityId);
    cell->node->name = std::to_string(row.activityId);
    SetText(its.info, row.activityName);
    const auto rewards = ForPlayer(row.itemInfoList);
    const auto slots = ShowChildren(Ref<Node>(its.item->node), int(rewards.size()));
    for (size_t i = 0; i < slots.size(); ++i) SetEquipInfo(slots[i], rewards[i]);
    // Suc, Init and Completed each switch on one of these three parts and switch off the other
    // two, which a reused cell may still show.
    SetActive(its.reachTrans, status == NewActivityStatus::Suc);
    SetActive(its.noreachTrans, status == NewActivityStatus::Init);
    SetActive(its.effect, status == NewActivityStatus::Completed);
    SetGrey(its.noreachTrans, true);
  }
  void OnClickExchange(int, Ref<Node> button) { Claim(KeyOf(button)); }
  void ShowTips(int, Ref<Node> slot) { TipsUtil::OnlyShowTipsByID(KeyOf(slot)); }
};
REGISTER(SevenTaskUIPanel);
