#include "net/network_manager.h"
#include "records/finds.h"
#include "tables/finds.h"
#include "ui/items/consume_helper.h"
#include "ui/items/quality.h"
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
  WIDGET(TriggerListener, buy);
};
class TreasureShopCell : public CellOf<TreasureShopCellManifest> {};
REGISTER(TreasureShopCell);

struct TreasureShopPanelManifest {
  WIDGET(LoopVerticalScrollView, ItemsScrollView, TreasureShopCell);
  WIDGET(TriggerListener, equip_tab);
  WIDGET(TriggerListener, rune_tab);
  WIDGET(TriggerListener, item_tab);
};

// What finder's coins buy, for the player's profession. Opened with the number of a tab.
class TreasureShopPanel : public UIBase {
  HANDLER(SwitchItem);

  TreasureShopPanelManifest ui;
  ListRows<const TreasureShopItemInfo*> goods;

  void Init() override {
    ReadManifest(ui);
    goods.Use(ui.ItemsScrollView, {this, &TreasureShopPanel::ItemShow});
  }
  void OnStart() override {
    const auto [tab] = Given<int>();
    (tab == 1 ? ui.equip_tab : tab == 2 ? ui.rune_tab : ui.item_tab)->DoSelect();
  }
  void SwitchItem(int tab) {
    std::vector<const TreasureShopItemInfo*> all;
    const int profession = MainPlayer()->Get(prop::Prof);
    for (const TreasureShopItemInfo& one : ConfigManager::Get<TreasureCfgLoader>()->GetShopItems())
      if (one.Type == tab && one.IsFor(profession)) all.push_back(&one);
    goods.Open(all);
  }
  void ItemShow(Ref<LoopViewPoolCell> cell, const TreasureShopItemInfo* const& offer) {
    const TreasureShopItemInfo& one = *offer;
    auto& its = cell.As<TreasureShopCell>()->ui;
    ShowLook({its.photo, its.bg, its.frame, its.number, its.rankText, its.starObj}, FindLook(one.Item_id),
        std::to_string(one.ItemCount));
    SetText(its.name, GameItemUtil::GetItemName(one.Item_id));
    SetText(its.price, one.Price);
    its.buy->AddEventListener(PointerKind::Click, {this, [this, offer](int, Ref<Node>) {
      if (CountOf(CapitalType::TreasureCoin) < offer->Price)
        return GameItemUtil::ShowSystemMessageByLanguage("system_91000011");
      GameItemUtil::CommonMessage({this, [id = offer->ID] { Send(BuyForFindCoins{id}); }},
          GameItemUtil::GetLanguageThenFormat(
              "system_91000356", {offer->Price, GameItemUtil::GetItemName(offer->Item_id)}));
    }});
  }
};
REGISTER(TreasureShopPanel);
