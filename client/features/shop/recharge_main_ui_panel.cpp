#include "kits/shop/payment_orders.h"
#include "records/shop.h"
#include "services/vip.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

struct RechargeMainPanelManifest {
  // Contains a tile for each product, named "1", "2" and so on; the first one has no amounts.
  WIDGET(Rect, RechargeContent);
};

// Sells gold and packs for real money. The player's channel decides about the products.
class RechargeMainUIPanel : public UIBase {
  HANDLER(OnClickTile);
  RechargeMainPanelManifest ui;
  Ref<NetObject> player_ = MainPlayer();
  std::vector<Row<RechargePropCfg>> products_;

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    products_ = ConfigManager::Get<RechargePayCfgLoader>()->GetConfigsByChannel(player_->Get(prop::PtSouce));
    Refs<Node> tiles = ui.RechargeContent->node->Children();
    const size_t known = tiles.size();
    AddMissing(tiles, products_.size());
    for (size_t i = known; i < tiles.size(); ++i) tiles[i]->name = std::to_string(i + 1);
    for (size_t i = 0; i < tiles.size(); ++i) {
      const Row<RechargePropCfg> product = ProductOf(i, tiles[i]);
      SetActive(tiles[i], bool(product));
      if (!product) continue;
      SetText({tiles[i], "price"}, PaymentOrders::PriceOf(*product));
      if (i > 0) SetText({tiles[i], "num"}, product->Gold);
    }
    ShowGifts();
  }
  void Register() override { Listen<BoughtProducts>(player_, {this, &RechargeMainUIPanel::ShowGifts}); }

  // The first tile has the first product, the others the one with the number in their name.
  Row<RechargePropCfg> ProductOf(size_t place, const Ref<Node>& tile) const {
    const size_t number = place > 0 ? size_t(KeyOf(tile)) : 1;
    return number - 1 < products_.size() ? products_[number - 1] : nullptr;
  }
  void ShowGifts() {  // shows the gift for the first purchase of each product
    const auto tiles = ui.RechargeContent->node->Children();
    for (size_t i = 0; i < std::min(tiles.size(), products_.size()); ++i) {
      const Row<RechargePropCfg> product = ProductOf(i, tiles[i]);
      if (!product) continue;
      const bool isFirst = VipInfoManager::IsGoodFirstBought(product->ID);
      if (i == 0) {
        SetActive({tiles[i], "knife"}, isFirst);
        SetActive({tiles[i], "box"}, !isFirst);
        continue;
      }
      SetActive({tiles[i], "give_bg"}, isFirst);
      SetText({tiles[i], "give_bg/num"}, product->FirstPayGold);
    }
  }
  void OnClickTile(int, Ref<Node> tile) {
    const size_t place = size_t(KeyOf(tile)) - 1;
    if (place < products_.size()) PaymentOrders::Buy(products_[place], node);
  }
};
REGISTER(RechargeMainUIPanel);
