#include "ui/buttons/auto_buy_item.h"

#include "ui/items/consume_helper.h"

REGISTER(AutoBuyItem);

void AutoBuyItem::StateChanged() {
  if (m_objState && (State == 0 || State == 1)) m_objState->SetActive(State == 1);
}

bool BuyMissing(const Ref<AutoBuyItem>& shop, int thing, int count) {
  if (!shop || shop->State == 0) return false;
  GameItemUtil::TryAutoBuyItem(thing, count);
  return true;
}
