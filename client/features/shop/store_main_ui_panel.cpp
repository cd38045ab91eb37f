/*
 * Lists the offers of one shop and turns taps into purchase requests. OnStart settles the shop and
 * the wanted item, ShowParts picks the part of the shop, and ShowGoods filters the rows, selects
 * one and fills offers_. The rest hangs on curStoreCfg_: cells compare themselves with it to show
 * the selection, and the count buttons and the callbacks of the tips act on the offer it holds. A
 * completed purchase comes back as BoughtFromStore and resets the count, while changed limits or a
 * new VIP level redraw the list.
 */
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
  Ref<NetObject> player_ = MainPlayer();
  ListRows<Row<StoreCfg>> offers_;
  // purchaseNumber_ counts purchases, not pieces: one purchase brings as many pieces as the
  // offer's Number.
  int curStoreType_ = 1, WantGetItemID_ = 0, purchaseNumber_ = 1;
  Row<StoreCfg> curStoreCfg_;  // the selected item

  void Init() override {
    ReadManifest(ui);
    offers_.Use(ui.list, {this, [this](Ref<LoopViewPoolCell> cell, const Row<StoreCfg>& offer) {
      // The tap handler copies the offer, because it runs long after this reference has ended.
      cell.As<StoreMainCell>()->Show(*offer, {this, [this, offer] { Choose(offer); }}, offer == curStoreCfg_);
    }});
  }
  void OnStart() override {
    const auto [shop, wanted] = Given<int, int>();
    // Opened without data, the panel keeps the shop it had before, or shop 1 if none was ever
    // given.
    if (Data().Count() > 0) curStoreType_ = shop;
    ShowPurses();
    SetActive(ui.timeRefreshText, curStoreType_ == 1);
    // Has to be set before ShowParts, because ShowGoods looks for this item when it selects an
    // offer.
    WantGetItemID_ = wanted;
    auto offer = wanted > 0 ? ConfigManager::Get<StoreCfgLoader>()->GetValueWithItemIDAndShopType(wanted, curStoreType_)
                            : nullptr;
    ShowParts();
    // Runs after ShowParts, since ShowGoods overwrites curStoreCfg_ and leaves it null if the
    // wanted item is in another part. Ask then sets it to the wanted offer again.
    if (offer) Ask(offer);  // asks for the count
  }
  void Register() override {
    Listen<BoughtFromStore>({this, &StoreMainUIPanel::OnBought});
    Listen<StoreDayLimits>(player_, {this, &StoreMainUIPanel::ShowLimits});
    Listen<StoreWeekLimits>(player_, {this, &StoreMainUIPanel::ShowLimits});
    Listen(player_, prop::VIPLevel, {this, &StoreMainUIPanel::ShowLimits});
  }
  void ShowLimits() { offers_.Show(); }

  void ShowPurses() {
    enum { forReputation = 5, forRungs = 8, forHelp = 11, forHunting = 12 };
    const std::pair<int, Ref<Rect>> purses[] = {{forReputation, ui.m_FactionCoin}, {forRungs, ui.CrossCoin},
        {forHelp, ui.m_HelpCoin}, {forHunting, ui.m_BossHonor}};
    // Stays true only if no shop in the table above matches. Shop 8 shows CrossCoin and hides both
    // gold purses; shop 1 matches none and shows the two gold purses.
    bool isForGold = true;
    for (auto& [shop, purse] : purses) {
      SetActive(purse, shop == curStoreType_);
      isForGold = isForGold && shop != curStoreType_;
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
    // An icon that matches no known currency is ignored.
    if (currency != currencies.end()) TipsUtil::OnlyShowTipsByID(currency->second);
  }

  void ShowGoods(const std::string& part = "") {
    auto all = ConfigManager::Get<StoreCfgLoader>()->GetStoreCfgs(curStoreType_);
    if (!part.empty()) std::erase_if(all, [&](auto& row) { return row->ShopSubType != part; });
    // Without a wanted item the first offer matches at once. With one, nothing else will do, so
    // the selection is empty if these goods lack it.
    const auto chosen =
        std::ranges::find_if(all, [&](auto& row) { return WantGetItemID_ < 1 || row->ItemID == WantGetItemID_; });
    // Set before the list opens, because the cells compare their offer with it while they are
    // drawn.
    curStoreCfg_ = chosen == all.end() ? nullptr : *chosen;
    offers_.Open(all);
    SetNumber(1);
  }
  void ShowParts() {  // shows the parts of a shop that has some; the last selected part stays selected
    constexpr int hasParts = 8;
    SetActive(ui.group, curStoreType_ == hasParts);
    const Ref<TriggerListener> first = ui.group ? ui.group->node->GetBelow<TriggerListener>() : nullptr;
    // Shops without parts, and a group without buttons, show their goods unfiltered.
    if (curStoreType_ != hasParts || !first) return ShowGoods();
    if (!ui.group->selectedTrigger) first->DoSelect();
    // Called directly because a part that is still selected from last time gets no DoSelect above,
    // yet its goods must be loaded again.
    OnSwitchEightClick(0, ui.group->selectedTrigger->node);
  }
  void OnSwitchEightClick(int, Ref<Node> button) { ShowGoods(button->name); }

  // ---- buying

  void SetNumber(int number) {
    purchaseNumber_ = number;
    SetText(ui.numberText, number);
    if (ui.m_FactionCoin) SetText({ui.m_FactionCoin->node, "value"}, player_->Get(prop::ReputationCoin));
    if (ui.CrossCoin) SetText({ui.CrossCoin->node, "value"}, player_->Get(prop::LadderCoin));
  }
  void OnclickEvent(int, Ref<Node> button) {  // `button` is an item, or one of its buttons
    // The purchase button is ruled out first, so that a tap on it buys instead of selecting an
    // item.
    const auto tapped = button->name == "purchase_button" ? nullptr : offers_.At(button);
    if (tapped) return Choose(Row<StoreCfg>(*tapped));
    if (!curStoreCfg_) return;
    const StoreCfg& offer = *curStoreCfg_;
    // Compared with the number of purchases, not of pieces. With 3 left and a Number of 10, the
    // count can rise to 3, which is 30 pieces.
    const int most = StoreLimits::Left(offer);
    const auto tellLimit = [] { GameItemUtil::ShowSystemMessageByLanguage("system_91000026"); };
    // The count never falls below 1, even if the limit is used up.
    if (button->name == "reduce_button") return SetNumber(std::max(1, purchaseNumber_ - 1));
    if (button->name == "increase_button") return purchaseNumber_ < most ? SetNumber(purchaseNumber_ + 1) : tellLimit();
    if (button->name != "purchase_button") return;
    const int count = purchaseNumber_ * offer.Number;
    // SellValue is the price of one piece. The cast widens the product to 64 bits, so a large
    // total price doesn't overflow an int. Money is checked before the limit, so a player who
    // fails both hears about the money.
    if (GameItemUtil::GetCapitalNum(offer.CapitalType) < int64_t(count) * offer.SellValue)
      return GameItemUtil::ShowSystemMessageByLanguage("system_91000011");
    if (most < purchaseNumber_) return tellLimit();
    Send(BuyFromStore{offer.ID, count});
  }

  void Choose(const Row<StoreCfg>& offer) {
    curStoreCfg_ = offer;
    SetNumber(1);
    offers_.Show();
    Ask(offer);
  }
  // Opens the window that fits the kind of item; the order of the tests decides. It also sets the
  // selection, because OnStart calls it directly and the buy callback reads curStoreCfg_ instead
  // of taking an offer.
  void Ask(const Row<StoreCfg>& offer) {
    curStoreCfg_ = offer;
    const TipsCallBack buy{this, [this] { OnBuyWing(); }};
    if (GameItemUtil::GetItemMainCfg(offer->ItemID)) OpenPanel(BuyThing{.offer = New<Box<Row<StoreCfg>>>(offer)});
    else if (GameItemUtil::IsFashion(offer->ItemID))
      OpenPanel(TellAboutFashion{.piece = offer->ItemID, .buttons = FASHION_BUTTON_TYPE::Buy});
    else if (FindLook(offer->ItemID).photo.empty()) return;  // the item is in no table
    else if (FindPiece(offer->ItemID)) TipsUtil::ShowTipsByOneCallback(offer->ItemID, BUTTON_CONTENT::Buy, buy);
    else TipsUtil::BuyWingInStore(offer->ItemID, BUTTON_CONTENT::Buy, buy, offer->SellValue);
  }
  void OnBuyWing() { OnBuyFashion(); }
  // Buys one of the selected offer, whatever purchaseNumber_ says. Too little gold leads to the
  // recharge prompt; another currency gives a message whose key ends in its number, such as
  // capital_type_3 for 3.
  void OnBuyFashion() {
    if (!curStoreCfg_) return;
    const StoreCfg& offer = *curStoreCfg_;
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
