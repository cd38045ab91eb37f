#include "ui/buttons/auto_buy_item.h"

#include "ui/items/offers.h"

REGISTER(AutoBuyItem);

void AutoBuyItem::StateChanged() {
  if (m_objState && (State == 0 || State == 1)) m_objState->SetActive(State == 1);
}

void AutoBuyItem::Offer(int item, int count) {
  itemID = item;
  itemCount = count;
  purse_.EndAll();
  for (const char* money : {"GoldCoin", "BindGoldCoin"})
    purse_.Listen(MainPlayer(), money, {this, &AutoBuyItem::ShowPrice});
  purse_.Listen(VIEW_ID_EQUIP_BAG, item, {this, &AutoBuyItem::ShowPrice});
  ShowPrice();
}
void AutoBuyItem::ShowPrice() { ShowOffer(coin, price, itemID, itemCount); }
Things AutoBuyItem::NextTaken() const {
  const Things bought = CountOf(itemID) < itemCount ? Price() : Things();
  return bought.empty() ? Things{{itemID, itemCount}} : bought;
}
Things AutoBuyItem::Price() const { return State == 0 || itemID <= 0 ? Things() : OfferFor(itemID, itemCount); }
