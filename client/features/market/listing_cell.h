#pragma once
#include "records/market.h"
#include "ui/items/back_item_cell.h"

// Something that a player sells, in a row: the thing with its marks as in a bag, and what it costs.

struct ListingCellManifest {
  WIDGET(Text, name);
  WIDGET(Text, price);           // of all pieces
  WIDGET(Text, unit);            // of one, or what else there is to say
  WIDGET(Rect, need_password);   // a lock: it takes a code
};

class ListingCell : public BackItemCell {
 public:
  void Init() override;
  void Show(const GoodsOnSale& row, bool isOwn = false, bool needsCode = false);

 private:
  ListingCellManifest its;
};

void ShowListingTips(const GoodsOnSale& row, Callback<void()> buy);  // none: it can't be bought here
