#pragma once
#include "records/market.h"
#include "ui/items/back_item_cell.h"

// A row with an item for sale: the item as in the bag, and its price.

struct ListingCellManifest {
  WIDGET(Text, name);
  WIDGET(Text, price);
  WIDGET(Text, unit);            // the price per piece, in the list of goods for sale
  WIDGET(Rect, equip_fen);       // half of the piece's grade, in that list
  WIDGET(Text, value);
  WIDGET(Rect, need_password);   // a lock, shown if the buyer needs a code
  WIDGET(Rect, fight_up);        // shown for a better piece than the worn one; `fight_dowm`: for a worse one
  WIDGET(Rect, fight_dowm);
};

class ListingCell : public BackItemCell {
 public:
  void Init() override;
  void Show(const GoodsOnSale& row, int price);
  void ShowForSale(const GoodsFound& row);

 private:
  ListingCellManifest its_;
};

// Shows whether a piece is better or worse than the worn one, if it is for the player's profession.
void CompareGrade(const Ref<Rect>& better, const Ref<Rect>& worse, const EquipMainCfg& piece, int grade);
void ShowListingTips(const GoodsOnSale& row);  // opens the item's tips without buttons
