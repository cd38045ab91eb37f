#include "kits/shop/payment_orders.h"
#include "records/shop.h"
#include "services/vip.h"
#include "ui/items/item_slot.h"
#include "ui/lists/list_rows.h"
#include "ui/panel.h"

struct RechargeItemCellManifest {
  WIDGET(SImage, GoodImage);
  WIDGET(Rect, contents);           // of a pack
  WIDGET(Text, num);
  WIDGET(Rect, give_bg);            // what comes on top the first time
  WIDGET(Text, firstGold);
  WIDGET(TriggerListener, price);
};
class RechargeItemCell : public CellOf<RechargeItemCellManifest> {};
REGISTER(RechargeItemCell);

struct RechargeMainPanelManifest {
  WIDGET(LoopVerticalScrollView, RechargeContent, RechargeItemCell);
};

// Gold and packs for real money, as the player's channel sells them.
class RechargeMainUIPanel : public UIBase {
  RechargeMainPanelManifest ui;
  Ref<NetObject> player = MainPlayer();
  ListRows<Row<RechargePropCfg>> products;
  static constexpr const char* heaps[] = {
      "gold handful", "gold stacks", "gold sack", "gold casket", "gold chest", "gold mountain"};

  void Init() override {
    ReadManifest(ui);
    products.Use(ui.RechargeContent, {this, &RechargeMainUIPanel::ShowProduct});
  }
  void OnStart() override {
    PaymentOrders::Open();
    products.Open(ConfigManager::Get<RechargePayCfgLoader>()->GetConfigsByChannel(player->Get(prop::PtSouce)));
  }
  void Register() override {
    Listen<BoughtProducts>(player, {this, [this] { products.Show(); }});
  }

  void ShowProduct(Ref<LoopViewPoolCell> cell, const Row<RechargePropCfg>& product, int index) {
    auto& its = cell.As<RechargeItemCell>()->ui;
    const bool isFirst = VipInfoManager::IsGoodFirstBought(product->ID);
    SetActive(its.GoodImage, !product->IsPack());
    SetActive(its.contents, product->IsPack());
    if (product->IsPack()) ShowItems(its.contents, product->ItemList);
    else SetPhoto(its.GoodImage, heaps[std::min(size_t(index), std::size(heaps) - 1)]);
    SetText(its.num, PaymentOrders::NameOf(*product));
    SetActive(its.give_bg, isFirst && !product->FirstPayGold.empty());
    SetLanguageTextFormat(its.firstGold, "recharge_first", {product->FirstPayGold});
    SetCaption(its.price, PaymentOrders::PriceOf(*product));
    its.price->AddEventListener(
        PointerKind::Click, {this, [this, product](int, Ref<Node>) { PaymentOrders::Buy(product, node); }});
  }
};
REGISTER(RechargeMainUIPanel);
