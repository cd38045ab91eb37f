// What real money brings on top, by what was paid altogether.
#include "features/activities/extreme_pack_cell.h"
#include "services/activities/activity_page.h"
#include "tables/activity_rewards.h"
#include "ui/items/item_slot.h"
#include "ui/openings/shop.h"

class AccumulativeRechargeUIPanel : public ActivityPage<activity_template_15Loader, ExtremePackPanelCell> {
  HANDLER(ClickGetButton);
  int Chosen() override { return 21017; }

  void ShowRow(ExtremePackPanelCell& cell, const INewActvity& part, const RechargeSum& row) override {
    auto& its = cell.ui;
    SetText(its.giftText, GetLanguageText("text_activity_" + std::to_string(part.ActivityKey)));
    SetText(its.conditionText,
        GameItemUtil::GetLanguageThenFormat("text_ui_acitvity_13", {part.Cur_step, part.Total_step}));
    ShowItems(its.itemList, ForPlayer(row.itemInfoList));
    SetActive(its.rechargebutton, part.Status == NewActivityStatus::Init);
    SetActive(its.getbutton, part.Status == NewActivityStatus::Suc);
    SetActive(its.hasGet, part.Status == NewActivityStatus::Completed);
  }
  void ClickGetButton(int, Ref<Node> button) {
    const Ref<INewActvity> part = PartOf(button);
    if (part && part->Status == NewActivityStatus::Init) OpenPanel(SeeRecharge{});
    else ClaimRow(button);
  }
};
REGISTER(AccumulativeRechargeUIPanel);
