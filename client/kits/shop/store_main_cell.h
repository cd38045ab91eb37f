#pragma once  // To list what a shop has on offer, with price, discount, limit and VIP level: StoreMainCell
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
  WIDGET(Rect, bgLimitTran);    // the price, for who may buy it
  WIDGET(SImage, icon, "bgLimitTran/coin"); // of the currency
  WIDGET(Text, valueText);
  WIDGET(Text, vipLimitText);   // the VIP level that it takes, for others
  WIDGET(Text, buyLimitText);
  WIDGET(Rect, discountTran);
  WIDGET(Text, discountText);
  WIDGET(Rect, hotSellTran);
  WIDGET(Rect, hotEffect);
  WIDGET(Rect, effect);         // it glows in the colour of its quality
};

// Something on offer, in the list of any shop: WIDGET(LoopVerticalScrollView, list, StoreMainCell), and in its handler
// cell.As<StoreMainCell>()->Show(*row, {this, [this, row] { Ask(row); }}), which a tap calls.
class StoreMainCell : public CellOf<StoreMainCellManifest> {
 public:
  void Reset() override;
  void Show(const StoreCfg& offer, Callback<void()> choose, bool isChosen = false);
  void ShowGoods(const StoreCfg& offer, Callback<void()> choose);  // for everybody alike: no VIP level, no limits

 private:
  void Init() override { Reset(); }
  Callback<void()> choose_;
};
