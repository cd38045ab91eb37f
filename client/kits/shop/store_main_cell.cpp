/*
 * Fills one cell of a shop's list with an offer. ShowGoods sets what depends on the offer alone,
 * and Show adds the selection, stars, effects and the limits for this player. Cells come from a
 * pool, so Reset clears texts and pictures before another offer is shown.
 */
#include "kits/shop/store_main_cell.h"

#include "platform/widgets/canvas_group.h"
#include "tables/equipment.h"
#include "things/store_limits.h"
#include "ui/effects/play_effect_by_color.h"
#include "ui/items/quality.h"
#include "ui/widgets/node_looks.h"

REGISTER(StoreMainCell);

void StoreMainCell::Reset() {
  LoopViewPoolCell::Reset();
  for (const auto& text : {ui.nameText, ui.valueText, ui.buyLimitText}) SetText(text, "");
  for (const auto& icon : {ui.equipIcon, ui.icon}) SetPhoto(icon, "");
  SetActive(ui.hotEffect, false);
}
void StoreMainCell::ShowGoods(const StoreCfg& offer, Callback<void()> choose) {
  choose_ = std::move(choose);
  // The listener reads choose_ at the click, so it calls the callback of the latest offer.
  if (ui.select) ui.select->AddEventListener(PointerKind::Click, {this, [this] { choose_(); }});
  const bool isKnown = GameItemUtil::GetItemMainCfg(offer.ItemID) || FindPiece(offer.ItemID);
  const Ref<CanvasGroup> all = node->GetOrAdd<CanvasGroup>();  // an item that no table has leaves an empty place
  all->opacity = isKnown ? 1.0f : 0.0f;
  all->hit = isKnown;
  FillSlot({ui.equipIcon, ui.equipBg, ui.frameImage, {}, ui.rankText}, offer.ItemID);
  SetText(ui.nameText, GameItemUtil::GetItemName(offer.ItemID));
  SetActive(ui.hotSellTran, offer.HotSell > 0);
  SetActive(ui.discountTran, offer.Discount > 0);
  SetLanguageTextFormat(ui.discountText, "StoreMainUIPanel_text_7", {offer.Discount});
  SetPhoto(ui.icon, GameItemUtil::GetCapitalPhoto(offer.CapitalType));
  // Widened before multiplying, since 100,000 pieces at 50,000 each would overflow an int.
  SetText(ui.valueText, int64_t(offer.Number) * offer.SellValue);
}
void StoreMainCell::Show(const StoreCfg& offer, Callback<void()> choose, bool isChosen) {
  // Comes first, because the name that it sets is replaced below if the VIP level is too low.
  ShowGoods(offer, std::move(choose));
  SetSelected(Ref<Node>(node), isChosen);
  const ItemLook look = FindLook(offer.ItemID);
  SetActive(ui.star, look.star > 0);
  ShowStars(ui.star, look.star);
  // Colours below 1 use the effect of colour 1.
  if (ui.effect) TransformUtil::PlayEffectByColor(ui.effect->node, std::max(1, look.color));
  SetActive(ui.hotEffect, offer.HotSell > 0);
  const bool isVip = MainPlayer()->Get(prop::VIPLevel) >= offer.VIPLevel;
  const auto limit = StoreLimits::Of(offer);
  if (!isVip)
    SetText(ui.nameText, "<color=#FF0000>" + WithoutMarkup(GameItemUtil::GetItemName(offer.ItemID)) + "</color>");
  // The VIP level goes first: if it is too low, the cell shows the level needed and hides the
  // purchase limit.
  SetActive(ui.buyLimitText, isVip && limit);
  if (limit)
    SetTextFormat(ui.buyLimitText,
        limit->left < 1 ? "<color=#FF0000>{0}/{1}</color>" : "<color=#00FF00>{0}/{1}</color>",
        {limit->left, limit->most});
  SetActive(ui.bgLimitTran, isVip);
  SetActive(ui.vipLimitText, !isVip);
  SetLanguageTextFormat(ui.vipLimitText, "StoreSelectUIPanel_text_6", {offer.VIPLevel});
  SetTextColor(ui.vipLimitText, {1, 0, 0, 1});
}
