#include "services/activities/activity_page.h"
#include "ui/items/item_slot.h"

struct LevelRewardCellManifest {
  WIDGET(Text, LevelText);
  WIDGET(Text, RemainText);
  WIDGET(Rect, RewardItemList);
  WIDGET(TriggerListener, ReciveButton);
  WIDGET(Rect, Success);  // claimed,
  WIDGET(Rect, Fail);     // the level is still to come,
  WIDGET(Rect, Miss);     // or others have taken them all
};
class LevelRewardCell : public CellOf<LevelRewardCellManifest> {};
REGISTER(LevelRewardCell);

// Rewards for levels. Of some there are only so many for the whole server.
class LevelRawardUIPanel : public ActivityPage<activity_template_57Loader, LevelRewardCell> {
  HANDLER(Claim);

  bool ComesBefore(const INewActvity& a, const INewActvity& b) const override { return WhatIsNextFirst(a, b); }

  // "1:3,10;0": three of ten have been taken. Without it everybody gets one.
  static std::optional<int> Left(const INewActvity& part) {
    const auto entries = Split(part.ActivityData, ';');
    const auto halves = Split(entries[0], ':');
    const auto counts = Split(halves.back(), ',');
    return halves.size() == 2 && counts.size() == 2 ? std::optional(ParseInt(counts[1]) - ParseInt(counts[0]))
                                                    : std::nullopt;
  }

  void ShowRow(LevelRewardCell& cell, const INewActvity& part, const LevelRewardRow& level) override {
    auto& row = cell.ui;
    const std::optional<int> left = Left(part);
    SetText(row.LevelText, ParseInt(level.actvityData));
    SetActive(row.RemainText, left.has_value());
    if (left) SetText(row.RemainText, GameItemUtil::GetLanguageThenFormat("LevelRawardUIPanel_1", {*left}));
    ShowItems(row.RewardItemList, ForPlayer(level.itemInfoList));
    const bool areThere = left.value_or(1) > 0;
    SetActive(row.Success, part.Status == NewActivityStatus::Completed);
    SetActive(row.Fail, part.Status == NewActivityStatus::Init && areThere);
    SetActive(row.ReciveButton, part.Status == NewActivityStatus::Suc && areThere);
    SetActive(row.Miss, part.Status != NewActivityStatus::Completed && left == 0);
  }
};
REGISTER(LevelRawardUIPanel);
