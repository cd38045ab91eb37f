#include "kits/shop/payment_orders.h"
#include "records/shop.h"
#include "services/vip.h"
#include "ui/panel.h"

struct RechargeMainPanelManifest {
  WIDGET(Rect, RechargeContent);  // a tile for each product, named "1", "2" ...: the first one has no amounts
};

// Gold and packs for real money, as the player's channel sells them.
class RechargeMainUIPanel : public UIBase {
  HANDLER(OnClickTile);
  RechargeMainPanelManifest ui;
  Ref<NetObject> player = MainPlayer();
  std::vector<Row<RechargePropCfg>> products;
  Row<RechargePropCfg> cfg;  // chosen last

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    PaymentOrders::Open();
    products = ConfigManager::Get<RechargePayCfgLoader>()->GetConfigsByChannel(player->Get(prop::PtSouce));
    const auto tiles = ui.RechargeContent->node->Children();
    for (size_t i = 0; i < std::min(tiles.size(), products.size()); ++i) {
      SetText({tiles[i], "price"}, PaymentOrders::PriceOf(*products[i]));
      if (i > 0) SetText({tiles[i], "num"}, products[i]->Gold);
    }
    ShowGifts();
  }
  void Register() override { Listen<BoughtProducts>(player, {this, &RechargeMainUIPanel::ShowGifts}); }

  void ShowGifts() {  // what comes on top the first time
    const auto tiles = ui.RechargeContent->node->Children();
    for (size_t i = 0; i < std::min(tiles.size(), products.size()); ++i) {
      const bool isFirst = VipInfoManager::IsGoodFirstBought(products[i]->ID);
      if (i == 0) {
        SetActive({tiles[i], "knife"}, isFirst);
        SetActive({tiles[i], "box"}, !isFirst);
        continue;
      }
      SetActive({tiles[i], "give_bg"}, isFirst);
      SetText({tiles[i], "give_bg/num"}, products[i]->FirstPayGold);
    }
  }
  void OnClickTile(int, Ref<Node> tile) {
    const size_t place = size_t(KeyOf(tile)) - 1;
    if (place < products.size()) cfg = products[place];
    PaymentOrders::Buy(cfg, node);
  }
};
REGISTER(RechargeMainUIPanel);
