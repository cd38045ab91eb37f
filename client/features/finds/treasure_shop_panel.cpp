/*
 * Lists the goods of one tab for the player's profession and asks before buying one. ShowTab picks
 * the matching table rows and passes pointers to them to goods_, which has a TreasureShopCell show
 * each one. The cell keeps a copy of its row for later clicks, and the coin display follows the
 * player's property.
 */
#include "net/network_manager.h"
#include "records/finds.h"
#include "tables/finds.h"
#include "ui/items/consume_helper.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/lists/list_rows.h"
#include "ui/panel.h"

struct TreasureShopCellManifest {
  WIDGET(SImage, photo);
  WIDGET(SImage, bg);
  WIDGET(SImage, frame);
  WIDGET(Text, number);
  WIDGET(Text, rankText);
  WIDGET(Rect, starObj);
  WIDGET(Text, name);
  WIDGET(Text, price);
};
class TreasureShopCell : public CellOf<TreasureShopCellManifest> {
  HANDLER(Bought);
  HANDLER(ShowTips);

 public:
  void ShowItem(const TreasureShopItemInfo& one) {
    Item_ = one;
    const ItemLook look = FindLook(one.Item_id);
    FillSlot({ui.photo, ui.bg, ui.frame, ui.number, {}, ui.starObj}, look, one.ItemCount);
    // The rank is set here, because FillSlot above was given no widget for it.
    SetRankNum(ui.rankText, look.rank);
    SetActive(ui.starObj, look.star > 0);
    SetText(ui.name, GameItemUtil::GetItemName(one.Item_id));
    SetText(ui.price, one.Price);
  }

 private:
  void Bought() {
    // A balance equal to the price is enough: at a price of 50, 49 coins give the message and 50
    // lead to the question.
    if (MainPlayer()->Get(prop::TreasureCoin) < Item_.Price)
      return GameItemUtil::ShowSystemMessageByLanguage("system_91000011");
    // The ID is copied into the callback, because the cell may show another item by the time the
    // player confirms.
    GameItemUtil::CommonMessage({this, [id = Item_.ID] { Send(BuyForFindCoins{id}); }},
        GameItemUtil::GetLanguageThenFormat(
            "system_91000356", {Item_.Price, GameItemUtil::GetItemName(Item_.Item_id)}));
  }
  void ShowTips() { TipsUtil::OnlyShowTipsByID(Item_.Item_id); }

  TreasureShopItemInfo Item_;
};
REGISTER(TreasureShopCell);

struct TreasureShopPanelManifest {
  WIDGET(LoopVerticalScrollView, ItemsScrollView, TreasureShopCell);
  WIDGET(Text, CoinText);
  WIDGET(Rect, EquipSelect);  // these three mark the selected tab
  WIDGET(Rect, RuneSelect);
  WIDGET(Rect, ItemSelect);
};

// Sells items for treasure coins, for the player's profession. Opened with the number of a tab, which is also the name
// of its button.
class TreasureShopPanel : public UIBase {
  HANDLER(SwitchItem);

  TreasureShopPanelManifest ui;
  // Points into the loader's table, so its rows must stay in place while the list is shown.
  ListRows<const TreasureShopItemInfo*> goods_;

  void Init() override {
    ReadManifest(ui);
    goods_.Use(ui.ItemsScrollView, {this, [](Ref<LoopViewPoolCell> cell, const TreasureShopItemInfo* const& one) {
      cell.As<TreasureShopCell>()->ShowItem(*one);
    }});
  }
  void OnStart() override {
    const auto [tab] = Given<std::string>();
    ShowCoins();
    // Opened without a tab, the shop starts with tab 3.
    ShowTab(tab.empty() ? 3 : ParseInt(tab));
  }
  void Register() override { Listen(MainPlayer(), prop::TreasureCoin, {this, &TreasureShopPanel::ShowCoins}); }
  void ShowCoins() { SetText(ui.CoinText, MainPlayer()->Get(prop::TreasureCoin)); }

  void SwitchItem(int, Ref<Node> tab) {
    // The button's name gives the number; anything outside 1 to 3 leaves the current tab as it is.
    if (const int number = KeyOf(tab); number >= 1 && number <= 3) ShowTab(number);
  }
  void ShowTab(int tab) {  // unknown tabs are empty
    SetActive(ui.EquipSelect, tab == 1);
    SetActive(ui.RuneSelect, tab == 2);
    SetActive(ui.ItemSelect, tab == 3);
    std::vector<const TreasureShopItemInfo*> all;
    const int profession = MainPlayer()->Get(prop::Prof);
    // A row must match both tab and profession. The loop is by reference, since `all` stores the
    // rows' addresses.
    for (const TreasureShopItemInfo& one : ConfigManager::Get<TreasureCfgLoader>()->GetShopItems())
      if (one.Type == tab && one.IsFor(profession)) all.push_back(&one);
    goods_.Open(all);
  }
};
REGISTER(TreasureShopPanel);
