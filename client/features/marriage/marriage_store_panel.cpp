/*
 * Lists the goods of one shop and leads a click either to a panel about the goods or straight to a
 * purchase. OnStart gives the rows to storeList_, which fills its cells through the function set
 * in Init, so Init has to come first. Ask opens the panel that suits the goods, while OnclickEvent
 * also handles the quick purchase, after checking the price and the limit.
 */
#include "kits/shop/store_main_cell.h"
#include "net/network_manager.h"
#include "records/shop.h"
#include "things/things.h"
#include "things/worn_things.h"
#include "ui/lists/list_rows.h"
#include "ui/openings/shop.h"
#include "ui/openings/wardrobe.h"
#include "ui/panel.h"

struct MarriageStorePanelManifest {
  WIDGET(LoopVerticalScrollView, itemList, StoreMainCell);
  WIDGET(TriggerListener, recharge);
};

// A shop for couples: flowers, stones for heart locks, food for children, bouquets for weddings.
class MarriageStorePanel : public UIBase {
  HANDLER(OnclickEvent);
  MarriageStorePanelManifest ui;
  ListRows<Row<StoreCfg>> storeList_;

  void Init() override {
    ReadManifest(ui);
    // The inner function captures `offer` by value, so the click has its own copy of the row and
    // doesn't refer to a parameter that is gone by then.
    storeList_.Use(ui.itemList, {this, [](Ref<LoopViewPoolCell> cell, const Row<StoreCfg>& offer, int index) {
      cell->node->name = std::to_string(index);  // content finds the cell by this name
      cell.As<StoreMainCell>()->ShowGoods(*offer, {cell.get(), [offer] { Ask(offer); }});
    }});
    SetBtnClick(ui.recharge, {this, [] { OpenPanel("RechargePromptUIPanel"); }});
  }
  void OnStart() override {
    constexpr int shop = 7;
    storeList_.Open(ConfigManager::Get<StoreCfgLoader>()->GetStoreCfgs(shop));
  }

  // An id in the item table opens the purchase panel, and a fashion piece opens its own. For other
  // ids nothing happens.
  static void Ask(const Row<StoreCfg>& offer) {
    if (GameItemUtil::GetItemMainCfg(offer->ItemID)) OpenPanel(BuyThing{.offer = New<Box<Row<StoreCfg>>>(offer)});
    else if (GameItemUtil::IsFashion(offer->ItemID))
      OpenPanel(TellAboutFashion{.piece = offer->ItemID, .buttons = FASHION_BUTTON_TYPE::Buy});
  }
  void OnclickEvent(int, Ref<Node> button) {  // `button` is a cell, or its button to buy at once
    auto row = storeList_.At(button);
    if (!row) return;
    if (button->name != "purchase_button") return Ask(*row);
    const StoreCfg& offer = **row;
    // Number is widened before the multiplication: 100000 pieces at 30000 make 3000000000, more
    // than a 32-bit int can hold.
    if (GameItemUtil::GetCapitalNum(offer.CapitalType) < int64_t(offer.Number) * offer.SellValue)
      return GameItemUtil::ShowSystemMessageByLanguage("system_91000011");
    // Checked after the money, so a player who fails both tests is told about the money.
    if (offer.MaxNum < 1) return GameItemUtil::ShowSystemMessageByLanguage("system_91000026");
    Send(BuyFromStore{offer.ID, offer.Number});
  }
};
REGISTER(MarriageStorePanel);
