#include "core/texts/markup.h"
#include "features/market/listing_cell.h"
#include "kits/shop/trade.h"
#include "net/network_manager.h"
#include "ui/bindings/view_changes.h"
#include "ui/buttons/one_request.h"
#include "ui/items/things.h"
#include "ui/panel.h"

class ExchangesItemCell : public BackItemCell {};
REGISTER(ExchangesItemCell);
class EquipOrItemCell : public ListingCell {};
REGISTER(EquipOrItemCell);

struct ExchangesPutawayUIPanelManifest {
  WIDGET(LoopVerticalScrollView, m_equipScroll, ExchangesItemCell);
  WIDGET(LoopVerticalScrollView, m_previewScroll, EquipOrItemCell);
  WIDGET(Text, places);
};

// The player's own goods on the market, and his bag beside them: a tap puts something out, or takes it back.
class ExchangesPutawayUIPanel : public UIBase {
  HANDLER(PutOnGoods);
  HANDLER(PutOffGoods);

  ExchangesPutawayUIPanelManifest ui;
  Ref<ViewChanges> bag = New<ViewChanges>(VIEW_ID_EQUIP_BAG);
  std::vector<Ref<NetObject>> things;  // those that may be sold first
  std::vector<SelfItemList> m_selfItemList;
  OneRequest taking;

  void Init() override {
    ReadManifest(ui);
    ui.m_equipScroll->SetHandler({this, &ExchangesPutawayUIPanel::OnShowBackpack});
    ui.m_previewScroll->SetHandler({this, [this](Ref<LoopViewPoolCell> cell, int index) { cell.As<EquipOrItemCell>()->Show(m_selfItemList.at(size_t(index))); }});
  }
  void OnStart() override {
    ShowBagItem();
    NetworkManager::SendCustom(CLIENT_CUSTOMMSG_GET_TRADE_GOODS);
  }
  void Register() override {
    Listen(SERVER_CUSTOMMSG_TRADE_MSG, {this, [this](SERVER_CUSTOM_MESSAGE_ENUM, QuickVarList& answer) {
      if (answer.GetInt(0) != MSG_SELF_ITEM_LIST) return;
      m_selfItemList = ListingsIn(answer, 1, false);
      SetText(ui.places, GameItemUtil::GetLanguageThenFormat("stringui_62", {std::max(0, market::MostListings - int(m_selfItemList.size()))}));
      ui.m_previewScroll->Resume(int(m_selfItemList.size()));
    }});
  }
  void OnLateUpdate() override { if (bag->Take()) ShowBagItem(); }

  void ShowBagItem() {
    things.clear();
    if (bag->View()) bag->View()->EnumerateAll([&](int, const Ref<NetObject>& thing) { return thing ? things.push_back(thing) : void(), true; });
    std::ranges::stable_partition(things, [](auto& thing) { return CanPutOnSell(thing); });
    if (ui.m_equipScroll->totalCount == int(things.size())) ui.m_equipScroll->Refresh();
    else ui.m_equipScroll->ResumeInPlace(int(things.size()), std::min(ui.m_equipScroll->itemTypeStart, std::max(0, int(things.size()) - 1)));
  }
  void OnShowBackpack(Ref<LoopViewPoolCell> cell, int index) {
    auto place = cell.As<ExchangesItemCell>();
    const Ref<NetObject>& thing = things.at(size_t(index));
    place->Show(thing), place->ShowWorth(thing, BackItemCell::By::Grade);
    SetGrey(Ref<Node>(cell->node), !CanPutOnSell(thing));
  }

  void PutOnGoods(int, Ref<Node> cell) {
    const Ref<NetObject> thing = things.at(size_t(ui.m_equipScroll->GetIndex(cell)));
    if (!CanPutOnSell(thing)) return GameItemUtil::ShowSystemMessageByLanguage("market_23");
    if (const int slot = bag->View()->IndexOf(thing); slot > 0) OpenPanel("ExchangesDealUIPanel", UILAYER::NORMAL, {thing, int(VIEW_ID_EQUIP_BAG), slot});
  }
  void PutOffGoods(int, Ref<Node> cell) {
    const SelfItemList goods = m_selfItemList.at(size_t(ui.m_previewScroll->GetIndex(cell)));
    const std::string question = GameItemUtil::GetLanguageThenFormat("market_take_back", {Markup(GameItemUtil::GetItemName(goods.item_id))});
    GameItemUtil::CommonMessage({this, [this, serial = goods.serial_no] { if (taking.Begin()) NetworkManager::SendCustom(CLIENT_CUSTOMMSG_TRADE_UNSELL, {serial}); }}, question);
  }
};
REGISTER(ExchangesPutawayUIPanel);
