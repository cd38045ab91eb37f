/*
 * Fills a reward cell with picture, quality and count; a negative ItemID means money, which is
 * shown with quality 1.
 */
#include "kits/instances/cart_prizes.h"

#include "things/things.h"
#include "ui/items/quality.h"

REGISTER(EscortRawardCell);

void ShowCartPrize(const CartPrizeManifest& cell, const DropItem& prize) {
  const ItemLook look = FindLook(prize.ItemID);
  SetPhoto(cell.prize_icon, look.photo);
  ShowQuality(cell.prize_bg, cell.prize_color, prize.ItemID < 0 ? 1 : look.color);  // money has no quality
  SetText(cell.prize_num, "X" + GameItemUtil::FormatMoneyToString(prize.Count, 0));
}
