#include "features/season_pass/season_pass.h"
#include "kits/shop/season_goods.h"
#include "kits/shop/uses.h"
#include "ui/items/consume_helper.h"
#include "ui/lists/chosen_rows.h"
#include "ui/openings/shop.h"

struct TongxingzhengExchangeUIPanelCellManifest {
  WIDGET(Rect, Icon);
  WIDGET(Text, name);
  WIDGET(Text, index);  // how often it was bought, and may be
};
class TongxingzhengExchangeUIPanelItem : public CellOf<TongxingzhengExchangeUIPanelCellManifest> {};
REGISTER(TongxingzhengExchangeUIPanelItem);

struct TongxingzhengExchangeUIPanelManifest {
  WIDGET(LoopVerticalScrollView, itemsLHSV, TongxingzhengExchangeUIPanelItem);
  WIDGET(Rect, showImage);
  WIDGET(Text, showtext);
  WIDGET(Text, showDoes);
  WIDGET(Text, showCapital_value);
  WIDGET(TriggerListener, buttonBuy);
};

// The shop of the season, for its coins.
class TongxingzhengExchangeUIPanel : public UIBase {
  HANDLER(SetBuyInfo);
  HANDLER(OnClickExchange);

  TongxingzhengExchangeUIPanelManifest ui;
  ChosenRows<SeasonGoods, &SeasonGoods::goods> goods;

  void Init() override {
    ReadManifest(ui);
    goods.Use(ui.itemsLHSV, {this, &TongxingzhengExchangeUIPanel::ShowGoods},
        {this, &TongxingzhengExchangeUIPanel::ShowChosen});
  }
  void OnStart() override { goods.Open(InOrder()); }
  void Register() override {
    Listen<SeasonGoods>(MainPlayer(), {this, [this] { goods.Show(InOrder()); }});
    Listen(MainPlayer(), prop::OrderCoin, {this, &TongxingzhengExchangeUIPanel::ShowChosen});
  }

  static std::vector<SeasonGoods> InOrder() {
    std::vector<SeasonGoods> all;
    for (const SeasonGoods& row : SeasonGoods::Of(MainPlayer())) all.push_back(row);
    std::ranges::sort(all, {}, &SeasonGoods::place);
    return all;
  }
  static std::string NameOf(const SeasonGoods& row) {
    return GameItemUtil::GetItemName(row.item) + (row.count > 1 ? Format(" × {0}", {row.count}) : "");
  }
  static std::string LimitOf(const SeasonGoods& row) {
    constexpr int ofWeek = 1;
    return GameItemUtil::GetLanguageThenFormat(
        row.limitType == ofWeek ? "TongxingzhengJiangliUIPanel_38" : "TongxingzhengJiangliUIPanel_39",
        {row.bought, row.most});
  }
  void ShowGoods(Ref<LoopViewPoolCell> cell, const SeasonGoods& row) {
    auto& its = cell.As<TongxingzhengExchangeUIPanelItem>()->ui;
    ShowItem(its.Icon, row.item, row.count);
    SetText(its.name, NameOf(row));
    SetText(its.index, LimitOf(row));
  }
  void ShowChosen() {
    const SeasonGoods* row = goods.Chosen();
    if (!row) return;
    ShowItem(ui.showImage, row->item, row->count);
    SetText(ui.showtext, NameOf(*row));
    SetText(ui.showDoes, UseOf(row->item));
    SetText(ui.showCapital_value, row->price);
  }
  void SetBuyInfo(int, Ref<Node> cell) { goods.Choose(cell); }
  void OnClickExchange(int, Ref<Node>) {
    const SeasonGoods* row = goods.Chosen();
    if (!row) return;
    if (row->bought >= row->most || SeasonPass::Number("OrderCoin") < row->price) return;
    const season_card_shop_rec offer{
        row->goods, row->item, row->count, row->price, row->place, row->limitType, row->bought, row->most};
    OpenPanel(BuyThing{.of = BuyThing::SeasonCoins, .offer = New<Box<season_card_shop_rec>>(offer)});
  }
};
REGISTER(TongxingzhengExchangeUIPanel);
