/*
 * Runs the switch for buying missing items: StateChanged shows its mark, and BuyMissing buys if
 * the switch is on.
 */
#include "ui/buttons/auto_buy_item.h"

#include "ui/items/consume_helper.h"

REGISTER(AutoBuyItem);

void AutoBuyItem::StateChanged() {
  if (m_objState && (state == 0 || state == 1)) m_objState->SetActive(state == 1);
}

// True means that the switch was on, not that the purchase worked; a failed one is reported
// through `onPoor`.
bool BuyMissing(const Ref<AutoBuyItem>& shop, int thing, int count, const Callback<void()>& onPoor) {
  if (!shop || shop->state == 0) return false;
  if (!GameItemUtil::TryAutoBuyItem(thing, count)) onPoor();
  return true;
}
