// What the payments of a day bring, in stages: the stages at the left, beside them what the chosen one gives.
#include "kits/activities/activity_with_details.h"
#include "tables/activity_rewards.h"
#include "ui/items/item_slot.h"
#include "ui/openings/shop.h"
#include "ui/text/time_left.h"

struct DailyRechargeCellManifest {
  WIDGET(Text, MenuName);
  WIDGET(Rect, chosen);
};
class DailyRechargeCell : public CellOf<DailyRechargeCellManifest> {};
REGISTER(DailyRechargeCell);

struct DailyRechargeManifest {
  WIDGET(Text, m_rechargeDes);
  WIDGET(Rect, m_itemList);
  WIDGET(TriggerListener, m_rechargBtn);
  WIDGET(TriggerListener, m_getBtn);
  WIDGET(Rect, m_finish);
};

template <class Loader>
class DailyRecharge : public ActivityWithDetails<Loader, DailyRechargeCell> {
  using Base = ActivityWithDetails<Loader, DailyRechargeCell>;

 protected:
  using typename Base::ActivityRow;
  virtual ActivityPos Place() const = 0;
  virtual int Amount(const ActivityRow& row) const = 0;
  virtual std::string Progress(const INewActvity& part, const ActivityRow& row) const = 0;

  HANDLER(Claim);
  HANDLER(OnClickRechargeButton);

  int Chosen() override { return NewActivityManage::FirstAt(Place()); }
  void Init() override {
    Base::Init();
    this->ReadManifest(ui_);
  }
  bool ComesBefore(const INewActvity& a, const INewActvity& b) const override { return this->WhatWaitsFirst(a, b); }
  void ShowTime() override {
    if (this->Shown().empty()) return Base::ShowTime();
    const DateTime midnight = ServerTimeManager::GetCurrDateTime().Date() + TimeSpan::FromDays(1);
    ShowTimeLeft(this->TimeText(), midnight,
        {.form = TimeForm::Parts, .text = "activity_Cumulative_05", .over = "system_91000062"});
  }

  void ShowRow(DailyRechargeCell& cell, const INewActvity& part, const ActivityRow& row) override {
    SetText(cell.ui.MenuName, GameItemUtil::GetLanguageThenFormat("text_ui_acitvity_16", {Amount(row)}));
    SetActive(cell.ui.chosen, this->IsChosen(part));
  }
  void ShowChosen(const Ref<INewActvity>& part) override {
    SetActive(ui_.m_rechargBtn, part && part->Status == NewActivityStatus::Init);
    SetActive(ui_.m_getBtn, part && part->Status == NewActivityStatus::Suc);
    SetActive(ui_.m_finish, part && part->Status == NewActivityStatus::Completed);
    SetActive(ui_.m_itemList, bool(part));
    SetText(ui_.m_rechargeDes, part ? Progress(*part, *this->RowOf(*part)) : "");
    if (part) ShowItems(ui_.m_itemList, ForPlayer(this->RowOf(*part)->itemInfoList));
  }
  void Claim(int, Ref<Node>) override {
    if (Ref<INewActvity> part = this->ChosenPart())
      NewActivityManage::GetNewActivityGift(this->Activity(), part->ActivityKey);
  }
  void OnClickRechargeButton(int, Ref<Node>) {
    OpenPanel(SeeRecharge{});
    this->Close();
  }

 private:
  DailyRechargeManifest ui_;
};

class DailyFirstRechargePanel : public DailyRecharge<activity_template_16Loader> {
  ActivityPos Place() const override { return ActivityPos::firsrRecharge; }
  // Of the stages that the server keeps for the player, the rows of the current one are marked with 0.
  bool IsListed(const FirstRecharge& row) const override {
    for (auto& part : *NewActivityManage::GetSubActivityInfoS(Activity()))
      if (auto its = RowOf(*part); its && ParseInt(part->ActivityData) == 0)
        return its->recgargeStage == row.recgargeStage;
    return false;
  }
  int Amount(const FirstRecharge& row) const override { return row.rechargeNum; }
  std::string Progress(const INewActvity& part, const FirstRecharge& row) const override {
    return GameItemUtil::GetLanguageThenFormat(
        row.rechargeType == 1 ? "chargereward_001" : "chargereward_002", {part.Cur_step, row.rechargeNum});
  }
};
REGISTER(DailyFirstRechargePanel);

class DailyRechargePanel : public DailyRecharge<activity_template_7Loader> {
  ActivityPos Place() const override { return ActivityPos::DailyRecharge; }
  int Amount(const ConditionRow& row) const override {
    const auto data = Split(row.actvityData, ',');
    return data.size() > 1 ? ParseInt(data[1]) : 0;
  }
  std::string Progress(const INewActvity& part, const ConditionRow& row) const override {
    const int whole = Amount(row);  // the server tells only whether it is reached
    return GameItemUtil::GetLanguageThenFormat("chargereward_001", {part.Cur_step == 1 ? whole : 0, whole});
  }
};
REGISTER(DailyRechargePanel);
