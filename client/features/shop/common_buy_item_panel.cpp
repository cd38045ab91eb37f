/*
 * Shows experience potions in a list that works in one of two modes, kept in `isUseItem_`.
 * `ShowPotions` picks the mode: with potions in the bag each gets a cell with a use button,
 * otherwise a single cell offers one from the store. The cell drawing and both click handlers
 * follow that flag. After a purchase `ShowPotions` runs again, so the list can change from buying
 * to using.
 */
#include "net/network_manager.h"
#include "net/things_in.h"
#include "records/shop.h"
#include "records/things.h"
#include "tables/event_prizes.h"
#include "tables/shops.h"
#include "things/bag_requests.h"
#include "ui/items/consume_helper.h"
#include "ui/panel.h"

struct CommonBuyItemCellManifest {
  WIDGET(Rect, buyGo);
  WIDGET(Rect, CapitalGo);
  WIDGET(Text, CapitalCountText);
  WIDGET(Text, ItemNameText);
  WIDGET(Text, ItemCountText);
  WIDGET(Rect, useGo);
  WIDGET(Text, NameGo);  // the potion's effect
  WIDGET(Text, UseName);
  WIDGET(SImage, Photo);
};
class CommonBuyItemCell : public LoopViewPoolCell {
 public:
  CommonBuyItemCellManifest ui;
  void Init() override { ReadManifest(ui); }
  // Hides the parts of both modes, so that `OnItemShow` need only switch on those it wants.
  void Reset() override {
    LoopViewPoolCell::Reset();
    for (auto& part : {ui.buyGo, ui.CapitalGo, ui.useGo}) SetActive(part, false);
    SetActive(ui.NameGo, false);
    SetText(ui.CapitalCountText, "");
  }
};
REGISTER(CommonBuyItemCell);

struct CommonbuyitemPanelManifest {
  WIDGET(LoopVerticalScrollView, VerticalScrollView, CommonBuyItemCell, "VerticalScrollView");
};

// Experience potions. The player uses those in the bag, or buys one if there is none.
class CommonbuyitemPanel : public UIBase {
  HANDLER(OnUseClick);
  HANDLER(OnBuyClick);

  static constexpr int potionOfExperience = 2110;
  // The potions in the bag, in the order of the cells: a cell's index is also the index here.
  std::vector<Ref<NetObject>> list_;
  CommonbuyitemPanelManifest ui;
  Row<StoreCfg> storeItemCfg_;
  bool isUseItem_ = false;

  void Init() override {
    ReadManifest(ui);
    ui.VerticalScrollView->SetHandler({this, &CommonbuyitemPanel::OnItemShow});
  }
  void OnStart() override { ShowPotions(); }
  void Register() override {
    Listen<BoughtFromStore>({this, [this](const BoughtFromStore& bought) {
      // Purchases of other items are ignored, and so is any that comes before an offer has been
      // looked up.
      if (storeItemCfg_ && bought.thing == storeItemCfg_->ItemID) ShowPotions();
    }});
  }

  void ShowPotions() {
    list_ = ThingsIn(VIEW_ID_EQUIP_BAG, [](auto& thing) {
      auto row = GameItemUtil::GetItemMainCfg(thing->ConfigID());
      return row && row->Type == potionOfExperience;
    });
    isUseItem_ = !list_.empty();
    if (!isUseItem_) {
      // The first table only points to the offer; its `ItemID` is the key into the store table,
      // where the price is. If either row is missing, there is no offer.
      auto offer = ConfigManager::Get<BuyItemCfgLoader>()->GetConfig(1);
      storeItemCfg_ = offer ? ConfigManager::Get<StoreCfgLoader>()->GetValue(offer->ItemID) : nullptr;
    }
    // With no potion and no offer the list has 0 cells, which is why `OnItemShow` can use
    // `storeItemCfg_` without a test.
    ui.VerticalScrollView->Resume(isUseItem_ ? int(list_.size()) : storeItemCfg_ ? 1 : 0);
  }

  void OnItemShow(Ref<LoopViewPoolCell> cell, int index) {
    cell->Reset();
    cell->node->name = std::to_string(index);
    auto& its = cell.As<CommonBuyItemCell>()->ui;
    const int item = isUseItem_ ? list_.at(index)->ConfigID() : storeItemCfg_->ItemID;
    SetPhoto(its.Photo, GameItemUtil::GetItemPhoto(item));
    SetActive(isUseItem_ ? its.useGo : its.buyGo, true);
    SetText(isUseItem_ ? its.UseName : its.ItemNameText, GetLanguageText("name_" + std::to_string(item)));
    SetActive(its.UseName, isUseItem_);
    SetActive(its.ItemNameText, !isUseItem_);
    SetText(its.ItemCountText, isUseItem_ ? Variant(list_[index]->Get(prop::Amount)) : Variant(""));
    if (isUseItem_) {
      SetActive(its.NameGo, true);
      return SetLanguageTextFormat(its.NameGo, "TeamsPanel_text_12", {RuleUtils::GetPotionExpBonus(item)});
    }
    SetActive(its.CapitalGo, true);
    SetText(its.CapitalCountText, storeItemCfg_->SellValue);
  }

  void OnUseClick(int, Ref<Node> button) {
    const int index = ui.VerticalScrollView->GetIndex(button);
    // The index is checked against `list_` because the tapped node may belong to no cell.
    if (!isUseItem_ || index < 0 || index >= int(list_.size())) return;
    // A potion without a positive place in the bag isn't sent, but the panel closes all the same.
    if (const Ref<NetObject>& potion = list_[size_t(index)]; BagRequests::PlaceOf(potion) > 0)
      Send(UseThing{.bag = VIEW_ID_EQUIP_BAG, .thing = potion});
    Close();
  }
  void OnBuyClick() {
    if (isUseItem_) return;
    // A true result means the player must recharge first, so nothing is sent; otherwise one piece
    // is ordered.
    if (!GameItemUtil::ifNeedPopupRecharge(storeItemCfg_->SellValue, false)) Send(BuyFromStore{storeItemCfg_->ID, 1});
  }
};
REGISTER(CommonbuyitemPanel);
