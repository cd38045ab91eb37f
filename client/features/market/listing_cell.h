#pragma once
#include "records/market.h"
#include "ui/items/back_item_cell.h"

// Something that a player sells, in a row: the thing with its marks as in a bag, and what it costs.

struct ListingCellManifest {
  WIDGET(Text, name);
  WIDGET(Text, price);
  WIDGET(Text, unit);            // of one, in the list of what is sold
  WIDGET(Rect, equip_fen);       // half of a piece's grade, there
  WIDGET(Text, value);
  WIDGET(Rect, need_password);   // a lock: it takes a code
  WIDGET(Rect, fight_up);        // better than what is worn, and worse
  WIDGET(Rect, fight_dowm);
};

class ListingCell : public BackItemCell {
 public:
  void Init() override;
  void Show(const GoodsOnSale& row, int price);
  void ShowForSale(const GoodsFound& row);

 private:
  ListingCellManifest its;
};

// Whether a piece is better or worse than what he wears, when it is for his profession.
void CompareGrade(const Ref<Rect>& better, const Ref<Rect>& worse, const EquipMainCfg& piece, int grade);
void ShowListingTips(const GoodsOnSale& row);  // without buttons
