// What the time brings that one plays: a list of all rewards, and a window for the next one.
#include "core/texts/numbers.h"
#include "services/activities/activity_page.h"
#include "tables/activity_rewards.h"
#include "ui/items/item_slot.h"
#include "ui/text/time_left.h"

// When the server will have counted enough: it tells when it has counted last, and how far it was then.
static int64_t ReachedAt(const INewActvity& part) {
  return ParseLong(part.ActivityData) + part.Total_step - part.Cur_step;
}

// The next reward: how long it takes, or that it waits. None: nothing.
static void ShowNext(WidgetOf<Text> text, const INewActvity* part) {
  StopTime(text);
  const bool isReached = part && part->Status != NewActivityStatus::Init;
  if (part && !isReached && ParseLong(part->ActivityData) > 0)  // when it has just opened, nothing has been counted
    return ShowTimeLeft(text, ReachedAt(*part), {.over = "text_ui_acitvity_5"});
  SetText(text, isReached ? GameItemUtil::GetLanguage("text_ui_acitvity_5") : "");
}
static Ref<INewActvity> NextOf(int activity) {
  if (NewActivityManage::IsActivityOpen(activity))
    for (auto& part : *NewActivityManage::GetSubActivityInfoS(activity))
      if (part->Status != NewActivityStatus::Completed) return part;
  return nullptr;
}

struct OnlineTimeRewardCellManifest {
  WIDGET(Text, desTimeText);
  WIDGET(Rect, itemlist);
  WIDGET(TriggerListener, exchangeBtn);
  WIDGET(Rect, getImage);
};
class OnlineTimeRewardCell : public CellOf<OnlineTimeRewardCellManifest> {};
REGISTER(OnlineTimeRewardCell);

class OnlineTimeRewardPanel : public ActivityPage<activity_template_50Loader, OnlineTimeRewardCell> {
  HANDLER(Claim);

  bool ComesBefore(const INewActvity& a, const INewActvity& b) const override { return WhatIsNextFirst(a, b); }
  void ShowTime() override { ShowNext(TimeText(), NextOf(Activity()).get()); }

  void ShowRow(OnlineTimeRewardCell& cell, const INewActvity& part, const OnlineReward& row) override {
    SetText(cell.ui.desTimeText,
        GameItemUtil::GetLanguageThenFormat("text_ui_acitvity_14", {GameItemUtil::FormatSecondToString(row.time)}));
    ShowItems(cell.ui.itemlist, row.item_list);
    ShowClaim(part, cell.ui.exchangeBtn, cell.ui.getImage);
  }
};
REGISTER(OnlineTimeRewardPanel);

struct OnlineRewardPanelManifest {
  WIDGET(Rect, m_item);
  WIDGET(Text, m_name);
  WIDGET(TriggerListener, m_getButton);
  WIDGET(Text, m_time);
};

// It comes by itself when a reward has been earned, and goes when it is claimed.
class OnlineRewardPanel : public UIBase {
  HANDLER(OnClickGetBUtton);
  static constexpr int activity = 20050;
  OnlineRewardPanelManifest ui;

  void Init() override { ReadManifest(ui); }
  void OnStart() override { GetActivity(); }
  void Register() override {
    NewActivityManage::RegActivityUpdateCallBack(activity, {this, &OnlineRewardPanel::OnActivity});
  }
  void UnRegister() override {
    NewActivityManage::UnRegActivityUpdateCallBack(activity, {this, &OnlineRewardPanel::OnActivity});
  }
  void OnActivity(ActivityUpdateType change, Ref<INewActvity>, int) {
    if (change != ActivityUpdateType::Gift_Suc) GetActivity();
  }

  void GetActivity() {
    const Ref<INewActvity> next = NextOf(activity);
    auto table = ConfigManager::Get<PloyMenuLoader>()->GetActivityXMLLoader(activity).As<activity_template_50Loader>();
    const auto row = next && table ? table->GetActivityRow(next->ActivityKey) : nullptr;
    const bool gives = row && !row->item_list.empty();
    SetActive(ui.m_item, gives);
    if (gives) ShowItem(ui.m_item, row->item_list.back().configid, row->item_list.back().number);
    SetText(ui.m_name, gives ? GameItemUtil::GetItemName(row->item_list.back().configid) : "");
    ShowNext(ui.m_time, next.get());
    if (next) SetGrey(ui.m_getButton, next->Status != NewActivityStatus::Suc);
  }
  void OnClickGetBUtton(int, Ref<Node>) {
    const Ref<INewActvity> next = NextOf(activity);
    if (!next || next->Status != NewActivityStatus::Suc) return;
    NewActivityManage::GetNewActivityGift(activity, next->ActivityKey);
    Close();
  }
};
REGISTER(OnlineRewardPanel);
