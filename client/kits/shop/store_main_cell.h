#pragma once  // To list the offers of a shop, with price, discount, limit and VIP level: StoreMainCell
#include "tables/shops.h"
#include "ui/lists/loop_view_pool.h"
#include "ui/widgets/shortcuts.h"

struct StoreMainCellManifest {
  WIDGET(TriggerListener, select);
  WIDGET(SImage, equipIcon);
  WIDGET(SImage, equipBg);
  WIDGET(SImage, frameImage);
  WIDGET(Text, rankText);
  WIDGET(Rect, star);
  WIDGET(Text, nameText);
  WIDGET(Rect, bgLimitTran);    // the price, if the player can buy it
  WIDGET(SImage, icon, "bgLimitTran/coin"); // the currency
  WIDGET(Text, valueText);
  WIDGET(Text, vipLimitText);   // otherwise, the required VIP level
  WIDGET(Text, buyLimitText);
  WIDGET(Rect, discountTran);
  WIDGET(Text, discountText);
  WIDGET(Rect, hotSellTran);
  WIDGET(Rect, hotEffect);
  WIDGET(Rect, effect);         // a glow in the colour of its quality
};

// An offer in the list of a shop: WIDGET(LoopVerticalScrollView, list, StoreMainCell). In the list's handler, call
// cell.As<StoreMainCell>()->Show(*row, {this, [this, row] { Ask(row); }}). A tap calls the second argument.
class StoreMainCell : public CellOf<StoreMainCellManifest> {
 public:
  void Reset() override;
  void Show(const StoreCfg& offer, Callback<void()> choose, bool isChosen = false);
  void ShowGoods(const StoreCfg& offer, Callback<void()> choose);  // without VIP levels and limits

 private:
  void Init() override { Reset(); }
  Callback<void()> choose_;
};
