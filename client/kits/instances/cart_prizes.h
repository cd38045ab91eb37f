#pragma once  // To show the rewards for escorting a cart, in a list of EscortRawardCell: ShowCartPrize
#include "tables/items.h"
#include "ui/panel.h"

struct CartPrizeManifest {
  WIDGET(SImage, prize_icon);
  WIDGET(SImage, prize_color);
  WIDGET(SImage, prize_bg);
  WIDGET(Text, prize_num);
};
class EscortRawardCell : public CellOf<CartPrizeManifest> {};

void ShowCartPrize(const CartPrizeManifest& cell, const DropItem& prize);
