// Things that are handed in for others, so many times a day and altogether.
#include "services/activities/activity_page.h"
#include "tables/activity_deals.h"
#include "ui/dialogs/text_panels.h"
#include "ui/items/consume_helper.h"

struct RedeemActivityUICellManifest {
  WIDGET(Rect, items);  // to hand in
  WIDGET(Rect, rewardItem);
  WIDGET(Text, des1Text);
  WIDGET(Text, des2Text);
  WIDGET(Text, des3Text);
  WIDGET(TriggerListener, exchangeBtn);
  WIDGET(Rect, reachTrans);
};
class RedeemActivityUICell : public CellOf<RedeemActivityUICellManifest> {};
REGISTER(RedeemActivityUICell);

class RedeemActivityUIPanel : public ActivityPage<activity_template_1Loader, RedeemActivityUICell> {
  void ShowRow(RedeemActivityUICell& cell, const INewActvity& part, const CollectAct& row) override {
    auto& its = cell.ui;
    ShowFirst(its.rewardItem, nullptr, ForPlayer(row.RewardItems));
    SetText(
        its.des1Text, GameItemUtil::GetLanguageThenFormat("text_ui_exchange_01", {row.DailyPerson(), row.AllPerson()}));
    SetText(its.des2Text,
        GameItemUtil::GetLanguageThenFormat("text_ui_exchange_02", {row.DailyAllServer(), row.AllServer()}));
    SetText(its.des3Text,
        Format(row.vipLevel() > 0 ? "{0}{1} VIP:{2}" : "{0}{1}",
            {GetLanguageText("offline_3"), row.level(), row.vipLevel()}));

    const bool isOver = part.Status == NewActivityStatus::Completed;
    SetActive(its.exchangeBtn, !isOver);
    SetActive(its.reachTrans, isOver);
    const bool canExchange = part.Cur_step < part.Total_step && part.Status == NewActivityStatus::Suc;
    SetGrey(its.exchangeBtn, !canExchange);
    ShowCost(its.items, row.CollectItems);
    its.exchangeBtn->AddEventListener(
        PointerKind::Click, {this, [activity = Activity(), key = part.ActivityKey, canExchange](int, Ref<Node>) {
      if (canExchange) NewActivityManage::GetNewActivityGift(activity, key);
    }});
    const size_t last = row.CollectItems.size();
    const auto& places = its.items->node->Children();
    for (size_t i = 0; i < places.size(); ++i) SetActive({places[i], "plus"}, i + 1 < last);
  }
};
REGISTER(RedeemActivityUIPanel);

class CollectTextUIPanel : public RedeemActivityUIPanel {
  HANDLER(SeekForHelpBtnClick);
  void SeekForHelpBtnClick(int, Ref<Node>) { Explain(GetLanguageText("test_ui_activity_1")); }
};
REGISTER(CollectTextUIPanel);
