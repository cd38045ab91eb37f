#include "kits/instances/cart_prizes.h"

#include "things/things.h"

REGISTER(EscortRawardCell);

void ShowCartPrize(const CartPrizeManifest& cell, const DropItem& prize) {
  const ItemLook look = FindLook(prize.ItemID);
  const int quality = std::max(1, look.color);  // money has none
  SetPhoto(cell.prize_icon, look.photo);
  SetPhoto(cell.prize_color, Format("quality_{0}", {quality}));
  SetPhoto(cell.prize_bg, Format("quality_bg_{0}", {quality}));
  SetText(cell.prize_num, "X" + GameItemUtil::FormatMoneyToString(prize.Count, 0));
}
