#include "kits/shop/store_main_cell.h"
#include "net/network_manager.h"
#include "records/shop.h"
#include "ui/items/consume_helper.h"
#include "things/things.h"
#include "things/worn_things.h"
#include "ui/lists/list_rows.h"
#include "ui/openings/shop.h"
#include "ui/openings/wardrobe.h"
#include "ui/panel.h"

struct MarriageGoodsCellManifest {
  WIDGET(TriggerListener, purchase_button);
};
// With a button that buys at once.
class MarriageGoodsCell : public StoreMainCell {
 public:
  MarriageGoodsCellManifest own;
  void Init() override { ReadManifest(own); }
};
REGISTER(MarriageGoodsCell);

struct MarriageStorePanelManifest {
  WIDGET(LoopVerticalScrollView, itemList, MarriageGoodsCell);
  WIDGET(TriggerListener, recharge);
};

// What lovers buy: flowers, stones for their locks, what children grow with, bouquets for a wedding.
class MarriageStorePanel : public UIBase {
  HANDLER(Purchase);
  MarriageStorePanelManifest ui;
  ListRows<Row<StoreCfg>> offers;

  void Init() override {
    ReadManifest(ui);
    offers.Use(ui.itemList, {this, [this](Ref<LoopViewPoolCell> cell, const Row<StoreCfg>& offer) {
      auto place = cell.As<StoreMainCell>();
      place->Show(*offer, {this, [offer] { Ask(offer); }});
      ShowCost(place->ui.valueText, PriceOf(*offer));
    }});
    SetBtnClick(ui.recharge, {this, [](int, Ref<Node>) { OpenPanel("RechargePromptUIPanel"); }});
  }
  void OnStart() override {
    constexpr int shop = 7;
    offers.Open(ConfigManager::Get<StoreCfgLoader>()->GetStoreCfgs(shop));
  }
  void Register() override {
    Listen<BoughtFromStore>({this, [](const BoughtFromStore& bought) {
      GameItemUtil::ShowSystemMessageByLanguage(
          "system_91000018", {bought.count, GameItemUtil::GetItemName(bought.thing)});
    }});
  }

  static Things PriceOf(const StoreCfg& offer) {
    return {{CapitalType(offer.CapitalType), int64_t(offer.Number) * offer.SellValue}};
  }
  static void Ask(const Row<StoreCfg>& offer) {
    if (GameItemUtil::GetItemMainCfg(offer->ItemID)) OpenPanel(BuyThing{.offer = New<Box<Row<StoreCfg>>>(offer)});
    else if (GameItemUtil::IsFashion(offer->ItemID))
      OpenPanel(TellAboutFashion{.piece = offer->ItemID, .buttons = FASHION_BUTTON_TYPE::Buy});
  }
  void Purchase(int, Ref<Node> button) {
    auto row = offers.At(button);
    if (!row) return;
    const Row<StoreCfg> offer = *row;
    if (!ConsumeHelper::Has(PriceOf(*offer))) return GameItemUtil::ShowSystemMessageByLanguage("system_91000011");
    if (offer->MaxNum < 1) return GameItemUtil::ShowSystemMessageByLanguage("system_91000026");
    Send(BuyFromStore{offer->ID, offer->Number});
  }
};
REGISTER(MarriageStorePanel);
