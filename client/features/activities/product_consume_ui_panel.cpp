/*
 * Lists the rewards for spending gold with their goals, progress and claim buttons.
 * GetActivityList fills the rows through the ActivityRows base and then writes the activity's
 * time; ShowRow combines a part's progress with its table row, and clicks go on to Claim.
 */
#include "features/activities/product_day_ui_cell.h"
#include "services/activities/activity_rows.h"
#include "tables/activity_rewards.h"
#include "ui/items/reward_slot.h"
#include "ui/items/tips_util.h"

struct ProductConsumeUIPanelManifest {
  WIDGET(Text, m_time);
  WIDGET(LoopVerticalScrollView, m_loopVertical, ProductDayUICell);
};

// Rewards for spending gold.
class ProductConsumeUIPanel : public ActivityRows<activity_template_4Loader> {
  OPERATION(GetActivityList);
  HANDLER(OnClickExchange);
  HANDLER(ClickItemShowTips);

  void Init() override {
    ReadManifest(ui);
    UseRows(ui.m_loopVertical);
  }
  void GetActivityList(int activity) {
    ShowRowsOf(activity);
    ShowActivityTime(ui.m_time, activity);
    ShowMenu();
  }
  void ShowRow(const Ref<LoopViewPoolCell>& cell, const INewActvity& part, const ConsumeReward& row) override {
    const auto& its = cell.As<ProductDayUICell>()->ui;
    ShowRewards(its.item, ForPlayer(row.itemInfoList));
    SetText(its.desText, row.consumeDescription);
    // Here desTime2 holds the progress of the whole goal, so 300 of 500 reads "300/500". The
    // cell's desTime1 and gotoBtn are not set by this panel.
    SetText(its.desTime2, Format("{0}/{1}", {part.Cur_step, part.Total_step}));
    ShowClaim(part, its.exchangeBtn, its.reachTrans);
  }
  void OnClickExchange(int, Ref<Node> button) { Claim(button); }
  void ClickItemShowTips(int, Ref<Node> slot) { TipsUtil::OnlyShowTipsByID(KeyOf(slot)); }

  ProductConsumeUIPanelManifest ui;
};
REGISTER(ProductConsumeUIPanel);
