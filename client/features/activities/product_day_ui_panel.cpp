/*
 * Lists the rewards for days with a payment, with the progress in days and, where the part carries
 * it, the progress of today. GetActivityList fills the rows through the ActivityRows base, and
 * ShowRow decides from status and progress whether a row offers recharging or the exchange button.
 */
#include "features/activities/product_day_ui_cell.h"
#include "services/activities/activity_rows.h"
#include "tables/activity_rewards.h"
#include "ui/items/reward_slot.h"
#include "ui/items/tips_util.h"
#include "ui/openings/shop.h"

REGISTER(ProductDayUICell);

struct ProductDayUIPanelManifest {
  WIDGET(Text, m_time);
  WIDGET(LoopVerticalScrollView, m_loopVertical, ProductDayUICell);
};

// Rewards for the number of days with a payment.
class ProductDayUIPanel : public ActivityRows<activity_template_8Loader> {
  OPERATION(GetActivityList);
  HANDLER(OnClickExchange);
  HANDLER(OnClickRechargeButton);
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

  void ShowRow(const Ref<LoopViewPoolCell>& cell, const INewActvity& part, const DayProduct& row) override {
    const auto& its = cell.As<ProductDayUICell>()->ui;
    // The price is the second entry; a shorter list leaves it blank in the goal's text.
    const std::string price = row.productDayAndPrice.size() > 1 ? row.productDayAndPrice[1] : "";
    SetText(its.desText, GameItemUtil::GetLanguageThenFormat("text_ui_acitvity_3", {price, row.productDay}));
    SetText(its.desTime1, GameItemUtil::GetLanguageThenFormat("text_ui_acitvity_1", {part.Cur_step, part.Total_step}));
    // Data such as "30,60" supplies the two values of today's text. Without a comma there is only
    // one part, and the text is hidden.
    const auto today = Split(part.ActivityData, ',');
    SetActive(its.desTime2, today.size() > 1);
    if (today.size() > 1)
      SetText(its.desTime2,
          GameItemUtil::GetLanguageThenFormat("text_ui_acitvity_2", {std::string(today[0]), std::string(today[1])}));
    ShowRewards(its.item, ForPlayer(row.itemInfoList));
    // This must come before the two buttons are set below, because the exchange button follows a
    // wider rule here and the later call has to win.
    ShowClaim(part, its.exchangeBtn, its.reachTrans);
    // Under way means begun but not full. At status Init, 0 of 5 shows the recharge button and 2
    // of 5 the exchange button, never both.
    const bool isUnderWay = part.Cur_step != 0 && part.Cur_step != part.Total_step;
    SetActive(its.gotoBtn, part.Status == NewActivityStatus::Init && !isUnderWay);
    SetActive(its.exchangeBtn,
        part.Status == NewActivityStatus::Suc || (part.Status == NewActivityStatus::Init && isUnderWay));
  }
  void OnClickExchange(int, Ref<Node> button) { Claim(button); }
  void OnClickRechargeButton() { OpenPanel(SeeRecharge{}); }
  void ClickItemShowTips(int, Ref<Node> slot) { TipsUtil::OnlyShowTipsByID(KeyOf(slot)); }

  ProductDayUIPanelManifest ui;
};
REGISTER(ProductDayUIPanel);
