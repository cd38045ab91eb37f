/*
 * Fills the rows of the recharge rewards and handles clicks on them. ShowRow shows one of two
 * buttons or the claimed mark, depending on the part's status.
 */
#include "features/activities/recharge_tiers.h"

#include "ui/items/item_slot.h"
#include "ui/openings/shop.h"

REGISTER(ExtremePackPanelCell);

void RechargeTiers::ShowRow(ExtremePackPanelCell& cell, const INewActvity& part, const RechargeSum& row) {
  auto& its = cell.ui;
  SetText(its.giftText, GetLanguageText("text_activity_" + std::to_string(part.ActivityKey)));
  SetText(
      its.conditionText, GameItemUtil::GetLanguageThenFormat("text_ui_acitvity_13", {part.Cur_step, part.Total_step}));
  ShowItems(its.itemList, ForPlayer(row.itemInfoList));
  SetActive(its.rechargebutton, part.Status == NewActivityStatus::Init);
  SetActive(its.getbutton, part.Status == NewActivityStatus::Suc);
  SetActive(its.hasGet, part.Status == NewActivityStatus::Completed);
}
// The status is looked up again at the click: Init opens the recharge page. Everything else,
// including a button without a part, goes to ClaimRow.
void RechargeTiers::ClickGetButton(int, Ref<Node> button) {
  const Ref<INewActvity> part = PartOf(button);
  if (part && part->Status == NewActivityStatus::Init) OpenPanel(SeeRecharge{});
  else ClaimRow(button);
}
