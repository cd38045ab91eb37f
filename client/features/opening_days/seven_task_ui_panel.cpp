#include "features/opening_days/seven_days.h"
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
  WIDGET(Rect, days);   // seven buttons
};

// What the first seven days ask for, one day at a time, and above it what many of these tasks together give. Whoever
// opens it with a day has buttons for them; else they stand here.
class SevenTaskUIPanel : public ActivityPage<activity_template_7Loader, SevenTaskUICell> {
  HANDLER(Claim);
  HANDLER(ClickGrand);
  HANDLER(OnClickDay);
  static constexpr const char* grandRewards = "99";
  SevenTaskUIPanelManifest ui;
  int day_ = 1;

  void Init() override {
    ActivityPage::Init();
    ReadManifest(ui);
  }
  void OnStart() override {
    const auto [activity, day] = Given<int, int>();
    day_ = std::max(1, day);
    SetActive(ui.days, Data().Count() < 2);
    ActivityPage::OnStart();
  }
  void ShowTime() override {
    const auto info = INewActvity::GetOpenInfo(Activity());
    if (!info) return ShowActivityTime(TimeText(), Activity());
    if (info->status == 0) {
      StopTime(TimeText());
      return SetText(TimeText(), GetLanguageText("system_91000062"));
    }
    ShowTimeLeft(TimeText(), info->endTime,
        {.form = TimeForm::Parts, .text = "activity_Cumulative_03", .over = "system_91000062"});
  }

  bool IsListed(const ConditionRow& row) const override { return ParseInt(row.dayTime) == day_; }
  bool ComesBefore(const INewActvity& a, const INewActvity& b) const override { return WhatWaitsFirst(a, b); }
  void ShowRow(SevenTaskUICell& cell, const INewActvity& part, const ConditionRow& row) override {
    SetText(cell.ui.info, row.activityName);
    SetText(cell.ui.progress,
        GameItemUtil::GetLanguageThenFormat("activity_Cumulative_01", {part.Cur_step, part.Total_step}));
    ShowItems(cell.ui.item, ForPlayer(row.itemInfoList));
    ShowClaim(part, cell.ui.reachTrans, cell.ui.effect);
  }

  activity_template_7Loader::Rows Grand() const {
    return Table() && NewActivityManage::IsActivityOpen(Activity()) ? Table()->GetSevenDic()[grandRewards]
                                                                    : activity_template_7Loader::Rows();
  }
  static constexpr int glow = 8000104;
  void ShowMore() override {
    ShowDays();
    const auto rows = Grand();
    const auto places = ShowChildren(ui.grand->node, int(rows.size()));
    for (size_t i = 0; i < rows.size(); ++i) {
      const Ref<Node>& place = places[i];
      const Ref<INewActvity> part = NewActivityManage::GetSubActivityInfo(Activity(), rows[i]->activityId);
      const bool isReached = part && part->Status == NewActivityStatus::Suc,
                 isTaken = part && part->Status == NewActivityStatus::Completed;
      const auto things = ForPlayer(rows[i]->itemInfoList);
      SetText({place, "name"}, rows[i]->activityName);
      ShowItems({place, "things"}, things);
      SetActive({place, "success"}, isTaken);
      SetActive({place, "redPoint"}, isReached);
      SetGrey({place, "things"}, isTaken);
      if (isReached) {
        PlayUIEffect(glow, place->Find("effect"));
      } else {
        StopUIEffect(glow, place->Find("effect"));
      }
    }
  }
  void ShowDays() {
    if (!Menu() || !ui.days->node->IsActiveSelf()) return;
    const auto days = DaysOf(Menu());
    const auto buttons = ShowChildren(ui.days->node, int(days.size()));
    for (size_t i = 0; i < days.size(); ++i) {
      SetCaption(buttons[i], GameItemUtil::GetLanguageThenFormat("seventask_day_1", {int(i) + 1}));
      SetGrey(buttons[i], days[i].isLocked);
      SetActive({buttons[i], "redPoint"}, days[i].hasNews);
      SetActive({buttons[i], "here"}, int(i) + 1 == day_);
    }
  }
  void OnClickDay(int, Ref<Node> button) {
    if (!IsGrey(button)) {
      day_ = int(button->SiblingIndex()) + 1;
      ShowRows();
    }
  }
  void ClickGrand(int, Ref<Node> place) {
    const auto rows = Grand();
    const size_t index = size_t(place->SiblingIndex());
    if (index >= rows.size()) return;
    const Ref<INewActvity> part = NewActivityManage::GetSubActivityInfo(Activity(), rows[index]->activityId);
    if (part && part->Status == NewActivityStatus::Suc)
      return NewActivityManage::GetNewActivityGift(Activity(), part->ActivityKey);
    if (const auto things = ForPlayer(rows[index]->itemInfoList); !things.empty())
      TipsUtil::OnlyShowTipsByID(things[0].configid);
  }
};
REGISTER(SevenTaskUIPanel);
