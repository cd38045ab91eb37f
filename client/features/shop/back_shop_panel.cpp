/*
 * Lists the merchant's offers from the table and lets the player buy them in two ways. `ShowGoods`
 * draws a cell for each row in `goods_`, and `OnclickEvent` finds the row again from the tapped
 * node. The cell's button sends a request for a whole pack, while a tap elsewhere hands the offer
 * to the dialog for `BuyThing`. The message of success waits for `BoughtFromPedlar`.
 */
#include "net/network_manager.h"
#include "records/shop.h"
#include "tables/shops.h"
#include "ui/items/consume_helper.h"
#include "ui/items/quality.h"
#include "ui/lists/list_rows.h"
#include "ui/openings/shop.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

struct BackShopItemCellManifest {
  WIDGET(SImage, equipImage);
  WIDGET(SImage, bgImage);
  WIDGET(SImage, frameImage);
  WIDGET(Text, nameText);
  WIDGET(SImage, icon, "coin");  // the currency
  WIDGET(Text, valueText);
  WIDGET(TriggerListener, Purchase_Button);
};
class BackShopItemCell : public CellOf<BackShopItemCellManifest> {};
REGISTER(BackShopItemCell);

struct BackShopPanelManifest {
  WIDGET(LoopVerticalScrollView, goods, BackShopItemCell);
};

// The travelling merchant's shop, a page of the bag. It sells items in packs.
class BackShopPanel : public UIBase {
  HANDLER(OnclickEvent);
  BackShopPanelManifest ui;
  ListRows<Row<BackShopCfg>> goods_;

  void Init() override {
    ReadManifest(ui);
    goods_.Use(ui.goods, {this, &BackShopPanel::ShowGoods});
  }
  void OnStart() override {
    std::vector<Row<BackShopCfg>> all;
    // Keeps pointers to the table's own entries, not copies, so the table must outlive the list.
    for (auto& [id, offer] : ConfigManager::Get<BackShopCfgLoader>()->GetData()) all.push_back(&offer);
    goods_.Open(all);
  }
  void Register() override { whileOpen_.Listen<BoughtFromPedlar>({this, &BackShopPanel::OnBought}); }

  void ShowGoods(Ref<LoopViewPoolCell> cell, const Row<BackShopCfg>& row, int index) {
    auto& its = cell.As<BackShopItemCell>()->ui;
    const BackShopCfg& offer = *row;
    // The mark stays on the first cell and doesn't follow taps.
    SetSelected(Ref<Node>(cell->node), index == 0);
    const bool isKnown = bool(GameItemUtil::GetItemMainCfg(offer.ItemID));
    SetActive(its.Purchase_Button, isKnown);
    SetActive(its.icon, isKnown);
    // Cleared before the early return, so that a reused cell shows no old name or price when the
    // item is unknown.
    SetText(its.nameText, "");
    SetText(its.valueText, "");
    FillSlot({its.equipImage, its.bgImage, its.frameImage}, isKnown ? offer.ItemID : 0);
    if (!isKnown) return;
    SetText(its.nameText, GameItemUtil::GetItemName(offer.ItemID));
    SetPhoto(its.icon, GameItemUtil::GetCapitalPhoto(offer.CapitalType));
    SetText(its.valueText, offer.Price());
  }

  void OnclickEvent(int, Ref<Node> button) {
    const auto offer = goods_.At(button);
    // A cell with an unknown item has no button but can still be tapped, so the item is tested
    // again here.
    if (!offer || !GameItemUtil::GetItemMainCfg((*offer)->ItemID)) return;
    if (button->name == "Purchase_Button") Buy(**offer);
    else  // a tap on an item; the player chooses the count
      OpenPanel(BuyThing{.of = BuyThing::Pedlar, .offer = New<Box<Row<BackShopCfg>>>(*offer)});
  }
  static void Buy(const BackShopCfg& offer) {
    if (GameItemUtil::GetCapitalNum(offer.CapitalType) < offer.Price())
      return GameItemUtil::ShowSystemMessageByLanguage("system_91000011");
    // Asks for `Number` pieces, the size of one pack.
    Send(BuyFromPedlar{offer.ID, offer.Number});
  }
  void OnBought(const BoughtFromPedlar& bought) {
    GameItemUtil::ShowSystemMessage(GameItemUtil::GetLanguageThenFormat(
        "system_91000018", {bought.count, GetLanguageText("name_" + std::to_string(bought.thing))}));
  }
};
REGISTER(BackShopPanel);
