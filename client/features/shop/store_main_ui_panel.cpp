#include "core/open_with.h"
#include "kits/shop/store_main_cell.h"
#include "net/network_manager.h"
#include "records/shop.h"
#include "things/store_limits.h"
#include "ui/items/consume_helper.h"
#include "ui/items/tips_util.h"
#include "things/worn_things.h"
#include "ui/lists/list_rows.h"
#include "ui/openings/shop.h"
#include "ui/openings/wardrobe.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

struct StoreMainUIPanelManifest {
  WIDGET(Rect, m_GoldCoin);      // what the player has of each currency; those of the shop are shown
  WIDGET(Rect, m_BindGoldCoin);
  WIDGET(Rect, silver);
  WIDGET(Rect, m_FactionCoin);
  WIDGET(Rect, CrossCoin);
  WIDGET(Rect, group);           // parts of a shop: a button each
  WIDGET(Text, timeRefreshText);
  WIDGET(LoopVerticalScrollView, list, StoreMainCell);
};

// The goods of one shop. Things are bought in a dialog, equipment in its tips. Opened with the shop, and what the
// player wants there, or 0.
class StoreMainUIPanel : public UIBase {
  HANDLER(OnSwitchEightClick);
  HANDLER(ShowCurrency);
  OPERATION(OpenRechargePanel);
  OPERATION(OnBuyFashion);

  StoreMainUIPanelManifest ui;
  Ref<NetObject> m_player = MainPlayer();
  ListRows<Row<StoreCfg>> offers;
  std::vector<std::string> parts;
  int m_curStoreType = 1;
  Row<StoreCfg> fashionOffer;  // that its tips tell about

  void Init() override {
    ReadManifest(ui);
    offers.Use(ui.list, {this, [this](Ref<LoopViewPoolCell> cell, const Row<StoreCfg>& offer) {
      cell.As<StoreMainCell>()->Show(*offer, {this, [this, offer] { Ask(offer); }});
    }});
  }
  void OnStart() override {
    const auto [shop, wanted] = Given<int, int>();
    if (Data().Count() > 0) m_curStoreType = shop;
    ShowPurses();
    SetActive(ui.timeRefreshText, m_curStoreType == 1);
    ShowParts();
    ShowGoods(parts.empty() ? "" : parts.front());
    ShowOffer(wanted);
  }
  void ShowOffer(int wanted) {  // and asks how many he wants, if this shop has it
    auto offer = wanted > 0
        ? ConfigManager::Get<StoreCfgLoader>()->GetValueWithItemIDAndShopType(wanted, m_curStoreType)
        : nullptr;
    if (!offer) return;
    ShowGoods(offer->ShopSubType);
    Ask(offer);
  }
  void Register() override {
    Listen<BoughtFromStore>({this, &StoreMainUIPanel::OnBought});
    Listen<StoreDayLimits>(m_player, {this, &StoreMainUIPanel::ShowLimits});
    Listen<StoreWeekLimits>(m_player, {this, &StoreMainUIPanel::ShowLimits});
    Listen(m_player, prop::VIPLevel, {this, &StoreMainUIPanel::ShowLimits});
  }
  void ShowLimits() { offers.Show(); }

  void ShowPurses() {
    constexpr int forReputation = 5, forRungs = 8;
    SetActive(ui.m_FactionCoin, m_curStoreType == forReputation);
    SetActive(ui.CrossCoin, m_curStoreType == forRungs);
    const bool isForGold = m_curStoreType != forReputation && m_curStoreType != forRungs;
    SetActive(ui.m_GoldCoin, isForGold);
    SetActive(ui.m_BindGoldCoin, isForGold);
    const auto goods = ConfigManager::Get<StoreCfgLoader>()->GetStoreCfgs(m_curStoreType);
    SetActive(ui.silver,
        std::ranges::any_of(goods, [](auto& offer) { return CapitalType(offer->CapitalType) == CapitalType::Silver; }));
  }

  void ShowCurrency(int currency) { TipsUtil::OnlyShowTipsByID(-currency); }

  void ShowParts() {
    parts.clear();
    for (auto& row : ConfigManager::Get<StoreCfgLoader>()->GetStoreCfgs(m_curStoreType))
      if (!row->ShopSubType.empty() && std::ranges::find(parts, row->ShopSubType) == parts.end())
        parts.push_back(row->ShopSubType);
    SetActive(ui.group, !parts.empty());
    if (!ui.group || parts.empty()) return;
    const auto buttons = ShowChildren(ui.group->node, int(parts.size()));
    for (size_t i = 0; i < buttons.size() && i < parts.size(); ++i) {
      buttons[i]->name = parts[i];
      SetCaption(buttons[i], GetLanguageText(parts[i]));
    }
  }
  void ShowGoods(const std::string& part) {
    auto all = ConfigManager::Get<StoreCfgLoader>()->GetStoreCfgs(m_curStoreType);
    if (!part.empty()) std::erase_if(all, [&](auto& row) { return row->ShopSubType != part; });
    std::erase_if(all, [](auto& row) { return FindLook(row->ItemID).photo.empty(); });  // no table has it
    if (ui.group)
      for (auto& button : ui.group->node->Children()) SetActive({button, "On"}, button->name == part);
    offers.Open(all);
  }
  void OnSwitchEightClick(int, Ref<Node> button) { ShowGoods(button->name); }

  // ---- buying

  void Ask(Row<StoreCfg> offer) {
    const TipsCallBack buy{this, [this, offer] { BuyOne(*offer); }};
    if (GameItemUtil::GetItemMainCfg(offer->ItemID)) OpenPanel(BuyThing{.offer = New<Box<Row<StoreCfg>>>(offer)});
    else if (GameItemUtil::IsFashion(offer->ItemID)) {
      fashionOffer = offer;
      OpenPanel(TellAboutFashion{.piece = offer->ItemID, .buttons = FASHION_BUTTON_TYPE::Buy, .offer = offer->ID});
    } else if (TipsUtil::GetItemClassify(offer->ItemID, 0) == ITEM_CLASSIFY::Wing)
      TipsUtil::BuyWingInStore(offer->ItemID, BUTTON_CONTENT::Buy, buy, offer->SellValue);
    else TipsUtil::ShowTipsByOneCallback(offer->ItemID, BUTTON_CONTENT::Buy, buy);
  }
  void OnBuyFashion() {
    if (fashionOffer) BuyOne(*fashionOffer);
  }
  void BuyOne(const StoreCfg& offer) {
    if (offer.CapitalType == int(CapitalType::Gold) && GameItemUtil::ifNeedPopupRecharge(offer.SellValue, false))
      return;
    if (CountOf(CapitalType(int(offer.CapitalType))) < offer.SellValue)
      GameItemUtil::ShowSystemMessageByLanguage("capital_type_" + std::to_string(offer.CapitalType));
    else Send(BuyFromStore{offer.ID, 1});
  }
  void OnBought(const BoughtFromStore& bought) {
    GameItemUtil::ShowSystemMessageByLanguage(
        "system_91000018", {bought.count, GameItemUtil::GetItemName(bought.thing)});
  }
  void OpenRechargePanel() { OpenWith("RechargeSelectUIPanel", "SelectRecharge"); }
};
REGISTER(StoreMainUIPanel);
