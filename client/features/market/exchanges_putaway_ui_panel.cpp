/*
 * Shows the bag and the player's own offers side by side and moves items between them. Both lists
 * are redrawn from events: a change of the bag runs ShowBagItem, and OwnGoods refills the offers.
 * A tap on a bag item opens the panel that takes OfferForSale, where the sale is made; a tap on an
 * offer sends TakeOffMarket. Neither tap changes the lists itself.
 */
#include "features/market/listing_cell.h"
#include "kits/shop/trade.h"
#include "net/network_manager.h"
#include "net/things_in.h"
#include "records/market.h"
#include "things/things.h"
#include "ui/lists/list_rows.h"
#include "ui/openings/bag.h"
#include "ui/panel.h"

class ExchangesItemCell : public BackItemCell {};
REGISTER(ExchangesItemCell);
class EquipOrItemCell : public ListingCell {};
REGISTER(EquipOrItemCell);

struct ExchangesPutawayUIPanelManifest {
  WIDGET(LoopVerticalScrollView, m_equipScroll, ExchangesItemCell);
  WIDGET(LoopVerticalScrollView, m_previewScroll, EquipOrItemCell);
  WIDGET(Rect, m_putaway_bg);  // replaces the list of goods if it is empty
};

// The player's goods on the market, beside the bag. A tap offers an item, or takes it back.
class ExchangesPutawayUIPanel : public UIBase {
  OPERATION(MarketCount);  // the number of the player's goods on the market
  // ExchangesDealUIPanel asks for this to work out the free places, instead of asking the server
  // again.
  int MarketCount() const { return listings_.Count(); }
  HANDLER(PutOnGoods);
  HANDLER(PutOffCallback);

  ExchangesPutawayUIPanelManifest ui;
  ListRows<Ref<NetObject>> things_;  // the bag; items that may be sold come first
  ListRows<GoodsOnSale, &GoodsOnSale::serial> listings_;

  void Init() override {
    ReadManifest(ui);
    things_.Use(ui.m_equipScroll, {this, &ExchangesPutawayUIPanel::ShowThing});
    // Shows the price of the whole offer, while ExchangesDealUIPanel shows the price per piece.
    listings_.Use(ui.m_previewScroll, {this, [](Ref<LoopViewPoolCell> cell, const GoodsOnSale& goods) {
      cell.As<EquipOrItemCell>()->Show(goods, goods.price);
    }});
  }
  void OnStart() override {
    ShowBagItem();
    Send(AskForOwnGoods());
  }
  void Register() override {
    Listen<OwnGoods>({this, [this](const OwnGoods& own) {
      listings_.Show(own.goods);
      SetActive(ui.m_putaway_bg, own.goods.empty());
    }});
    Listen(VIEW_ID_EQUIP_BAG, {this, &ExchangesPutawayUIPanel::ShowBagItem});
  }

  void ShowBagItem() {
    std::vector<Ref<NetObject>> all = ThingsIn(VIEW_ID_EQUIP_BAG);
    // Stable, so both groups keep the order of the bag: A, B, C, of which only B can't be sold,
    // become A, C, B.
    std::ranges::stable_partition(all, [](auto& thing) { return CanPutOnSell(thing); });
    things_.Show(all);
  }
  void ShowThing(Ref<LoopViewPoolCell> cell, const Ref<NetObject>& thing) {
    auto place = cell.As<ExchangesItemCell>();
    place->Show(thing);
    auto& its = place->cellmanifest();
    SetEquipRankNum(its.equipJieNum, thing->Get(prop::Rank));
    place->ShowStars(thing->Get(prop::Star));
    if (const Row<EquipMainCfg> row = FindPiece(thing->ConfigID()))
      CompareGrade(its.rise, its.fall, *row, thing->Get(prop::Grade));
    // Sets the grey on or off for each thing, as a cell may have shown another one before.
    for (const auto& picture : {its.photo, its.photobg, its.photobj}) SetGrey(picture, !CanPutOnSell(thing));
  }

  void PutOnGoods(int, Ref<Node> cell) {
    auto row = things_.At(cell);
    const Ref<NetObject> thing = row ? *row : nullptr;
    if (!thing) return;
    if (!CanPutOnSell(thing)) return GameItemUtil::ShowSystemMessageByLanguage("market_23");
    // Opens nothing if the item is no longer in the bag; only a slot above 0 counts as found.
    if (const int slot = NetObjectManager::GetView(VIEW_ID_EQUIP_BAG)->IndexOf(thing); slot > 0)
      OpenPanel(OfferForSale{.thing = thing, .slot = slot});
  }
  void PutOffCallback(int, Ref<Node> cell) {
    // Only sends the request; the row goes when new OwnGoods arrive without it.
    if (auto goods = listings_.At(cell)) Send(TakeOffMarket{goods->serial});
  }
};
REGISTER(ExchangesPutawayUIPanel);
