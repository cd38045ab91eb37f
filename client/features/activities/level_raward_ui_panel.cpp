/*
 * Lists the rewards for levels with the number still left, and passes clicks on the claim button
 * to the ActivityRows base. GetActivityList starts the rows for an activity, Arrange gives their
 * order and ShowRow fills a cell from a part and its table row. Each update makes the base show
 * the rows again, since a claim can change both the order and the marks.
 */
#include "services/activities/activity_rows.h"
#include "services/activities/level_reward_cell.h"
#include "services/activities/limited_offer.h"
#include "ui/items/reward_slot.h"
#include "ui/items/tips_util.h"

REGISTER(LevelRewardCell);

// One of the rewards, on a node that is named after the item.
class LevelRewardItemCell : public LoopViewPoolCell {
  HANDLER(ClickReward);
  void ClickReward(int, Ref<Node> slot) { TipsUtil::OnlyShowTipsByID(KeyOf(slot)); }  // wings have their own tips
};
REGISTER(LevelRewardItemCell);

struct LevelRawardUIPanelManifest {
  WIDGET(LoopVerticalScrollView, m_NewActivityLVSV, "arrange/VerticalScrollView", LevelRewardCell);
};

// Rewards for levels. Some are limited for the whole server. Claimed ones come last.
class LevelRawardUIPanel : public ActivityRows<activity_template_57Loader> {
  OPERATION(GetActivityList);
  HANDLER(OnClickGetAward);

  void Init() override {
    ReadManifest(ui);
    UseRows(ui.m_NewActivityLVSV);
  }
  void GetActivityList(int activity) { ShowRowsOf(activity); }
  void OnUpdated(int) override { ShowRowsAgain(); }
  void Arrange(NewActivityManage::Activities& parts) const override {
    // False sorts before true, so completed parts go last, and within each group the lower key
    // comes first. Keys 3 (completed), 5 and 4 become 4, 5, 3.
    std::ranges::sort(parts, {}, [](const Ref<INewActvity>& part) {
      return std::pair(part->Status == NewActivityStatus::Completed, part->ActivityKey);
    });
  }

  void ShowRow(const Ref<LoopViewPoolCell>& cell, const INewActvity& part, const LevelRewardRow& level) override {
    const auto& row = cell.As<LevelRewardCell>()->ui;
    const std::optional<int> quota = LeftForAll(part);
    // A reward without a quota counts as 999 left, so it passes the checks for left > 0 and never
    // shows as missed. Its remaining text stays empty.
    const int left = quota.value_or(999);
    ShowRewards(row.RewardItemList, ForPlayer(level.itemInfoList), FullAmountOf);
    SetText(row.LevelText, ParseInt(level.actvityData));
    SetText(row.RemainText, quota ? GameItemUtil::GetLanguageThenFormat("LevelRawardUIPanel_1", {left}) : "");
    // For these three statuses and a left of 0 or more, exactly one of the four marks is shown.
    // With none left, an unclaimed reward shows Miss even if its level was reached, while a
    // completed one still shows Success.
    SetActive(row.Success, part.Status == NewActivityStatus::Completed);
    SetActive(row.Fail, part.Status == NewActivityStatus::Init && left > 0);
    SetActive(row.ReciveButton, part.Status == NewActivityStatus::Suc && left > 0);
    SetActive(row.Miss, part.Status != NewActivityStatus::Completed && left == 0);
  }
  void OnClickGetAward(int, Ref<Node> button) { Claim(button); }

  LevelRawardUIPanelManifest ui;
};
REGISTER(LevelRawardUIPanel);
