#include "core/open_with.h"
#include "kits/shop/store_main_cell.h"
#include "net/network_manager.h"
#include "records/shop.h"
#include "tables/equipment.h"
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
  // The player's money, in eight currencies. Only those of the shop are visible.
  WIDGET(Rect, m_GoldCoin);
  WIDGET(Rect, m_BindGoldCoin);
  WIDGET(Rect, m_FactionCoin);
  WIDGET(Rect, CrossCoin);
  WIDGET(Rect, m_RidingCoin);    // no shop uses these four
  WIDGET(Rect, m_RidingCoin2);
  WIDGET(Rect, m_HelpCoin);
  WIDGET(Rect, m_BossHonor);
  WIDGET(TriggerListenerGroup, group);  // contains a button for each part of a shop, named like the part in the table
  WIDGET(Text, numberText);  // how many pieces of the selected item to buy
  WIDGET(Text, timeRefreshText);
  WIDGET(LoopVerticalScrollView, list, StoreMainCell);
};

// The goods of a shop. Items are bought in a dialog, equipment in its tips. Opened with the shop, and with the item
// that the player wants, or 0.
class StoreMainUIPanel : public UIBase {
  HANDLER(OnSwitchEightClick);
  HANDLER(OnCoinIconClick);
  HANDLER(OnclickEvent);
  OPERATION(OpenRechargePanel);
  OPERATION(OnBuyFashion);
  OPERATION(OnBuyWing);

  StoreMainUIPanelManifest ui;
  Ref<NetObject> m_player = MainPlayer();
  ListRows<Row<StoreCfg>> offers;
  int m_curStoreType = 1, WantGetItemID = 0, m_purchaseNumber = 1;
  Row<StoreCfg> m_curStoreCfg;  // the selected item

  void Init() override {
    ReadManifest(ui);
    offers.Use(ui.list, {this, [this](Ref<LoopViewPoolCell> cell, const Row<StoreCfg>& offer) {
      cell.As<StoreMainCell>()->Show(*offer, {this, [this, offer] { Choose(offer); }}, offer == m_curStoreCfg);
    }});
  }
  void OnStart() override {
    const auto [shop, wanted] = Given<int, int>();
    if (Data().Count() > 0) m_curStoreType = shop;
    ShowPurses();
    SetActive(ui.timeRefreshText, m_curStoreType == 1);
    WantGetItemID = wanted;
    auto offer = wanted > 0
        ? ConfigManager::Get<StoreCfgLoader>()->GetValueWithItemIDAndShopType(wanted, m_curStoreType)
        : nullptr;
    ShowParts();
    if (offer) Ask(offer);  // asks for the count
  }
  void Register() override {
    Listen<BoughtFromStore>({this, &StoreMainUIPanel::OnBought});
    Listen<StoreDayLimits>(m_player, {this, &StoreMainUIPanel::ShowLimits});
    Listen<StoreWeekLimits>(m_player, {this, &StoreMainUIPanel::ShowLimits});
    Listen(m_player, prop::VIPLevel, {this, &StoreMainUIPanel::ShowLimits});
  }
  void ShowLimits() { offers.Show(); }

  void ShowPurses() {
    enum { forReputation = 5, forRungs = 8, forHelp = 11, forHunting = 12 };
    const std::pair<int, Ref<Rect>> purses[] = {{forReputation, ui.m_FactionCoin}, {forRungs, ui.CrossCoin},
        {forHelp, ui.m_HelpCoin}, {forHunting, ui.m_BossHonor}};
    bool isForGold = true;
    for (auto& [shop, purse] : purses) {
      SetActive(purse, shop == m_curStoreType);
      isForGold = isForGold && shop != m_curStoreType;
    }
    SetActive(ui.m_GoldCoin, isForGold);
    SetActive(ui.m_BindGoldCoin, isForGold);
    SetActive(ui.m_RidingCoin, false);
    SetActive(ui.m_RidingCoin2, false);
  }
  void OnCoinIconClick(int, Ref<Node> icon) {  // the icon's parent says which currency
    static const std::map<std::string_view, int> currencies{{"own", 20280001}, {"expenditure", 20280002},
        {"CrossCoin", 20280007}, {"prestige", 20280012}, {"ridingCoin", 20280016}, {"ridingCoin2", 20280017},
        {"HelpCoin", 20280021}, {"BossHonor", 20280022}};
    const auto currency = FindAround(currencies, icon);
    if (currency != currencies.end()) TipsUtil::OnlyShowTipsByID(currency->second);
  }

  void ShowGoods(const std::string& part = "") {
    auto all = ConfigManager::Get<StoreCfgLoader>()->GetStoreCfgs(m_curStoreType);
    if (!part.empty()) std::erase_if(all, [&](auto& row) { return row->ShopSubType != part; });
    const auto chosen =
        std::ranges::find_if(all, [&](auto& row) { return WantGetItemID < 1 || row->ItemID == WantGetItemID; });
    m_curStoreCfg = chosen == all.end() ? nullptr : *chosen;
    offers.Open(all);
    SetNumber(1);
  }
  void ShowParts() {  // shows the parts of a shop that has some; the last selected part stays selected
    constexpr int hasParts = 8;
    SetActive(ui.group, m_curStoreType == hasParts);
    const Ref<TriggerListener> first = ui.group ? ui.group->node->GetBelow<TriggerListener>() : nullptr;
    if (m_curStoreType != hasParts || !first) return ShowGoods();
    if (!ui.group->selectedTrigger) first->DoSelect();
    OnSwitchEightClick(0, ui.group->selectedTrigger->node);
  }
  void OnSwitchEightClick(int, Ref<Node> button) { ShowGoods(button->name); }

  // ---- buying

  void SetNumber(int number) {
    m_purchaseNumber = number;
    SetText(ui.numberText, number);
    if (ui.m_FactionCoin) SetText({ui.m_FactionCoin->node, "value"}, m_player->Get(prop::ReputationCoin));
    if (ui.CrossCoin) SetText({ui.CrossCoin->node, "value"}, m_player->Get(prop::LadderCoin));
  }
  void OnclickEvent(int, Ref<Node> button) {  // `button` is an item, or one of its buttons
    const auto tapped = button->name == "purchase_button" ? nullptr : offers.At(button);
    if (tapped) return Choose(Row<StoreCfg>(*tapped));
    if (!m_curStoreCfg) return;
    const StoreCfg& offer = *m_curStoreCfg;
    const int most = StoreLimits::Left(offer);
    const auto tellLimit = [] { GameItemUtil::ShowSystemMessageByLanguage("system_91000026"); };
    if (button->name == "reduce_button") return SetNumber(std::max(1, m_purchaseNumber - 1));
    if (button->name == "increase_button")
      return m_purchaseNumber < most ? SetNumber(m_purchaseNumber + 1) : tellLimit();
    if (button->name != "purchase_button") return;
    const int count = m_purchaseNumber * offer.Number;
    if (GameItemUtil::GetCapitalNum(offer.CapitalType) < int64_t(count) * offer.SellValue)
      return GameItemUtil::ShowSystemMessageByLanguage("system_91000011");
    if (most < m_purchaseNumber) return tellLimit();
    Send(BuyFromStore{offer.ID, count});
  }

  void Choose(const Row<StoreCfg>& offer) {
    m_curStoreCfg = offer;
    SetNumber(1);
    offers.Show();
    Ask(offer);
  }
  void Ask(const Row<StoreCfg>& offer) {
    m_curStoreCfg = offer;
    const TipsCallBack buy{this, [this] { OnBuyWing(); }};
    if (GameItemUtil::GetItemMainCfg(offer->ItemID)) OpenPanel(BuyThing{.offer = New<Box<Row<StoreCfg>>>(offer)});
    else if (GameItemUtil::IsFashion(offer->ItemID))
      OpenPanel(TellAboutFashion{.piece = offer->ItemID, .buttons = FASHION_BUTTON_TYPE::Buy});
    else if (FindLook(offer->ItemID).photo.empty()) return;  // the item is in no table
    else if (FindPiece(offer->ItemID)) TipsUtil::ShowTipsByOneCallback(offer->ItemID, BUTTON_CONTENT::Buy, buy);
    else TipsUtil::BuyWingInStore(offer->ItemID, BUTTON_CONTENT::Buy, buy, offer->SellValue);
  }
  void OnBuyWing() { OnBuyFashion(); }
  void OnBuyFashion() {
    if (!m_curStoreCfg) return;
    const StoreCfg& offer = *m_curStoreCfg;
    if (GameItemUtil::GetCapitalNum(offer.CapitalType) >= offer.SellValue) Send(BuyFromStore{offer.ID, 1});
    else if (CapitalType(int(offer.CapitalType)) == CapitalType::Gold) OpenPanel("RechargePromptUIPanel");
    else GameItemUtil::ShowSystemMessageByLanguage("capital_type_" + std::to_string(offer.CapitalType));
  }
  void OnBought(const BoughtFromStore& bought) {
    if (!node->IsActive()) return;  // the player has bought it in another panel
    GameItemUtil::ShowSystemMessageByLanguage(
        "system_91000018", {bought.count, GameItemUtil::GetItemName(bought.thing)});
    SetNumber(1);
  }
  void OpenRechargePanel() { OpenWith("RechargeSelectUIPanel", "SelectRecharge"); }
};
REGISTER(StoreMainUIPanel);
