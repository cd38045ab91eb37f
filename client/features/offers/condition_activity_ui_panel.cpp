#include "features/offers/condition_activity_cell.h"
#include "services/activities/activity_page.h"
#include "ui/items/item_slot.h"
#include "ui/openings/bag.h"

REGISTER(ConditionActivityCell);

// Goals: what can be claimed comes first, what has been claimed last. Some rewards are a choice.
class ConditionActivityUIPanel : public ActivityPage<activity_template_7Loader, ConditionActivityCell> {
  HANDLER(Claim);
  HANDLER(OnClickGoTo);
  static constexpr int special = 10702;

  bool ComesBefore(const INewActvity& a, const INewActvity& b) const override { return WhatWaitsFirst(a, b); }

  static bool ShowsSteps(const ConditionRow& goal) {
    static constexpr int counted[] = {2, 3, 5, 6, 22, 30};
    return std::ranges::count(counted, ParseInt(Split(goal.actvityData, ',')[0])) > 0;
  }
  void ShowRow(ConditionActivityCell& cell, const INewActvity& part, const ConditionRow& goal) override {
    auto& its = cell.ui;
    SetText(its.desText, goal.activityName);
    SetText(its.stepText, ShowsSteps(goal) ? Format("{0}/{1}", {part.Cur_step, part.Total_step}) : "");
    const auto rewards = ForPlayer(goal.itemInfoList);
    ShowItems(its.item, rewards);
    SetActive(its.effect, Activity() == special && !rewards.empty());

    const bool leads =
        part.Status == NewActivityStatus::Init && goal.ShowButtonList.size() > 1 && !INewActvity::IsOver(Activity());
    ShowClaim(part, its.exchangeBtn, its.reachTrans);
    if (leads) {
      SetActive(its.exchangeBtn, false);
      SetCaption(its.gotoBtn, GetLanguageText(goal.ShowButtonList[0]));
    }
    SetActive(its.gotoBtn, leads);
  }

  void Claim(int, Ref<Node> button) override {
    Ref<INewActvity> part = PartOf(button);
    const auto goal = part && part->Status == NewActivityStatus::Suc ? RowOf(*part) : nullptr;
    if (goal && goal->ItemSelect != 0) {
      OpenPanel(ChoosePrizes{.goal = New<Box<Row<ConditionRow>>>(goal)});
      return;
    }
    ClaimRow(button);
  }
  void OnClickGoTo(int, Ref<Node> button) {
    Ref<INewActvity> part = PartOf(button);
    const auto goal = part ? RowOf(*part) : nullptr;
    if (goal && goal->ShowButtonList.size() > 1) Follow(goal->ShowButtonList[1]);
  }
};
REGISTER(ConditionActivityUIPanel);
