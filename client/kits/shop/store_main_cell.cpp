#include "kits/shop/store_main_cell.h"

#include "things/store_limits.h"
#include "ui/items/consume_helper.h"

REGISTER(StoreMainCell);

void StoreMainCell::Show(const StoreCfg& offer, Callback<void()> choose) {
  choose_ = std::move(choose);
  ui.select->AddEventListener(PointerKind::Click, {this, [this](int, Ref<Node>) { choose_(); }});
  const bool isVip = MainPlayer()->Get(prop::VIPLevel) >= offer.VIPLevel;
  const auto limit = StoreLimits::Of(offer);
  ShowItem(ui.slot, offer.ItemID);
  SetText(ui.nameText, GameItemUtil::GetItemName(offer.ItemID));
  SetActive(ui.hotSellTran, offer.HotSell > 0);
  SetActive(ui.discountTran, offer.Discount > 0);
  SetLanguageTextFormat(ui.discountText, "StoreMainUIPanel_text_7", {offer.Discount});
  SetActive(ui.buyLimitText, isVip && limit);
  if (limit)
    SetTextFormat(ui.buyLimitText,
        limit->left < 1 ? "<color=#FF0000>{0}/{1}</color>" : "<color=#00FF00>{0}/{1}</color>",
        {limit->left, limit->most});
  SetActive(ui.bgLimitTran, isVip);
  SetActive(ui.vipLimitText, !isVip);
  SetLanguageTextFormat(ui.vipLimitText, "StoreSelectUIPanel_text_6", {offer.VIPLevel});
  SetPhoto(ui.icon, FindLook(-offer.CapitalType).photo);
  ShowCost(ui.valueText, {{CapitalType(offer.CapitalType), int64_t(std::max(1, int(offer.Number))) * offer.SellValue}});
}
