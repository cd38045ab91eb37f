#include "services/activities/activity_page.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/item_slot.h"
#include "ui/items/tips_util.h"
#include "ui/text/time_left.h"
#include "ui/widgets/node_looks.h"

struct SevenTaskUICellManifest {
  WIDGET(Text, info);
  WIDGET(Text, progress);
  WIDGET(Rect, item);
  WIDGET(TriggerListener, reachTrans);
  WIDGET(Rect, effect);  // it is claimed
};
class SevenTaskUICell : public CellOf<SevenTaskUICellManifest> {};
REGISTER(SevenTaskUICell);

struct SevenTaskUIPanelManifest {
  WIDGET(Rect, grand);  // a place for each reward for many tasks
};

// What the first seven days ask for, one day at a time, and above it what many of these tasks together give.
class SevenTaskUIPanel : public ActivityPage<activity_template_7Loader, SevenTaskUICell> {
  HANDLER(Claim);
  HANDLER(ClickGrand);
  static constexpr const char* grandRewards = "99";
  SevenTaskUIPanelManifest ui;
  int day_ = 1;

  void Init() override {
    ActivityPage::Init();
    ReadManifest(ui);
  }
  void OnStart() override {
    day_ = std::max(1, Data().GetInt(1));
    ActivityPage::OnStart();
  }
  void ShowTime() override {
    const auto info = INewActvity::GetOpenInfo(Activity());
    if (!info || info->status == 0) return ShowActivityTime(TimeText(), Activity());
    ShowTimeLeft(TimeText(), info->endTime, {.form = TimeForm::Parts, .text = "activity_Cumulative_03", .over = "system_91000062"});
  }

  bool IsListed(const ConditionRow& row) const override { return ParseInt(row.dayTime) == day_; }
  bool ComesBefore(const INewActvity& a, const INewActvity& b) const override { return WhatWaitsFirst(a, b); }
  void ShowRow(SevenTaskUICell& cell, const INewActvity& part, const ConditionRow& row) override {
    SetText(cell.ui.info, row.activityName);
    SetText(cell.ui.progress, GameItemUtil::GetLanguageThenFormat("activity_Cumulative_01", {part.Cur_step, part.Total_step}));
    ShowItems(cell.ui.item, ForPlayer(row.itemInfoList));
    ShowClaim(part, cell.ui.reachTrans, cell.ui.effect);
  }

  activity_template_7Loader::Rows Grand() const {
    return Table() && NewActivityManage::IsActivityOpen(Activity()) ? Table()->GetSevenDic()[grandRewards] : activity_template_7Loader::Rows();
  }
  static constexpr int glow = 8000104;
  void ShowMore() override {
    const auto rows = Grand();
    const auto places = ShowChildren(ui.grand->node, int(rows.size()));
    for (size_t i = 0; i < rows.size(); ++i) {
      const Ref<Node>& place = places[i];
      const Ref<INewActvity> part = NewActivityManage::GetSubActivityInfo(Activity(), rows[i]->activityId);
      const bool isReached = part && part->Status == NewActivityStatus::Suc, isTaken = part && part->Status == NewActivityStatus::Completed;
      const auto things = ForPlayer(rows[i]->itemInfoList);
      SetText({place, "name"}, rows[i]->activityName);
      SetActive({place, "slot"}, !things.empty());
      if (!things.empty()) ShowItem({place, "slot"}, things[0].configid, things[0].number);
      SetActive({place, "success"}, isTaken);
      SetActive({place, "redPoint"}, isReached);
      SetGrey({place, "slot"}, isTaken);
      isReached ? PlayUIEffect(glow, place->Find("effect")) : StopUIEffect(glow, place->Find("effect"));
    }
  }
  void ClickGrand(int, Ref<Node> place) {
    const auto rows = Grand();
    const size_t index = size_t(place->SiblingIndex());
    if (index >= rows.size()) return;
    const Ref<INewActvity> part = NewActivityManage::GetSubActivityInfo(Activity(), rows[index]->activityId);
    if (part && part->Status == NewActivityStatus::Suc) return NewActivityManage::GetNewActivityGift(Activity(), part->ActivityKey);
    if (const auto things = ForPlayer(rows[index]->itemInfoList); !things.empty()) TipsUtil::OnlyShowTipsByID(things[0].configid);
  }
};
REGISTER(SevenTaskUIPanel);
