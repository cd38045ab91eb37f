/*
 * Lets the player choose a count and buy from the store, the merchant or the season shop. `Read`
 * turns each kind of offer into one `Goods`, so the rest of the panel needs few special cases.
 * Buttons arrive in `OnButton`, changes of count pass through `SetAmount`, and `ShowPrice` then
 * redraws the total and the buy button. `ClickBuy` checks the balance, the limit and the VIP level
 * before it calls the function stored in the goods.
 */
#include "kits/shop/season_goods.h"
#include "kits/shop/uses.h"
#include "net/network_manager.h"
#include "records/season_pass.h"
#include "records/shop.h"
#include "services/vip.h"
#include "things/store_limits.h"
#include "ui/items/consume_helper.h"
#include "ui/openings/shop.h"
#include "ui/panel.h"

struct ItemBuyPanelManifest {
  WIDGET(Rect, slot);
  WIDGET(Text, name);
  WIDGET(Text, type);
  WIDGET(Text, level);
  WIDGET(Text, description);
  WIDGET(Text, limitText);
  WIDGET(Text, count);
  WIDGET(SImage, currency);
  WIDGET(Rect, Icon);   // the picture of a currency beside the price
  WIDGET(Rect, Icon2);  // the picture of season coins
  WIDGET(Text, price);
  WIDGET(Rect, keyBoardTrans);
  WIDGET(TriggerListener, Buy);
};

// Asks how many pieces of an item the player wants to buy, and shows the price.
class ItemBuyPanel : public UIBase {
  OPERATION(ClosePanel);

  // `Read` and `ForGold` fill this by position, so the order of the fields matters. `most` is how
  // many may still be bought, `vipLevel` 0 means no VIP is needed, and `offer` is set for store
  // goods only.
  struct Goods {
    void (*buy)(int id, int count) = Buy<BuyFromStore>;
    int id = 0, item = 0, price = 0, most = 0, vipLevel = 0, currency = 0;
    Row<StoreCfg> offer = nullptr;
    bool isForSeasonCoins = false;
  };
  // Static, so that each kind of command gives a plain function pointer that `Goods` can keep.
  template <class Command>
  static void Buy(int id, int count) {
    Send(Command{id, count});
  }
  ItemBuyPanelManifest ui;
  Ref<NetObject> player_ = MainPlayer();
  Goods goods_;
  int amount_ = 1;
  std::string inputNumStr_;  // the digits that the player has typed

  void Init() override {
    ReadManifest(ui);
    // Takes every button below the panel, including the digits, so a new button needs only a name
    // that `OnButton` knows.
    for (auto& button : node->GetAllBelow<TriggerListener>()) SetBtnClick(button, {this, &ItemBuyPanel::OnButton});
  }
  void OnStart() override {
    const auto given = Given<BuyThing>();
    if (!given.offer) return;
    goods_ = Read(given);
    amount_ = 1;
    inputNumStr_.clear();
    SetActive(ui.keyBoardTrans, true);
    ShowGoods();
    ShowPrice();
  }
  void Register() override {
    // The VIP level is here because it decides whether the buy button appears.
    for (const char* property : {"GoldCoin", "BindGoldCoin", "VIPLevel"})
      Listen(player_, property, {this, &ItemBuyPanel::ShowPrice});
    Listen<StoreDayLimits>(player_, {this, &ItemBuyPanel::ShowLimit});
    Listen<StoreWeekLimits>(player_, {this, &ItemBuyPanel::ShowLimit});
  }
  void ClosePanel() { Close(); }
  void ShowLimit() {  // the limits are reset at midnight
    // Only store goods have daily and weekly limits to read again.
    if (!goods_.offer) return;
    goods_.most = StoreLimits::Left(*goods_.offer);
    // Sets the same count again to fit it to the new limit: 5 becomes 2 if only 2 are left.
    SetAmount(amount_);
    ShowNotes();
  }

  // ---- the item for sale

  static int CurrencyOf(std::string_view property) {
    for (auto& [id, row] : ConfigManager::Get<CapitalCfgLoader>()->GetData())
      if (row.CapitalProp == property) return id;
    return 0;
  }
  Goods Read(const BuyThing& given) const {
    // The kind and the type in the box must both match. If no branch fits, the empty `Goods` has a
    // limit of 0, so nothing can be bought.
    if (auto offer = given.offer.As<Box<Row<StoreCfg>>>(); given.of == BuyThing::Store && offer && offer->value) {
      const Row<StoreCfg> row = offer->value;
      return {Buy<BuyFromStore>, row->ID, row->ItemID, row->SellValue, StoreLimits::Left(*row), row->VIPLevel,
          row->CapitalType, row};
    }
    if (auto offer = given.offer.As<Box<Row<BackShopCfg>>>(); given.of == BuyThing::Pedlar && offer && offer->value) {
      const Row<BackShopCfg> row = offer->value;
      // The pack's size is the limit here, and no VIP level is asked for.
      return {Buy<BuyFromPedlar>, row->ID, row->ItemID, row->SellValue, row->Number, 0, row->CapitalType};
    }
    if (auto offer = given.offer.As<Box<season_card_shop_rec>>(); given.of == BuyThing::SeasonCoins && offer) {
      const season_card_shop_rec& row = offer->value;
      // What is left is the maximum less what has been bought: 5 less 2 leaves 3.
      return {Buy<BuyForSeasonCoins>, row.id, row.config, row.capital_value, row.max_counts - row.cur_counts, 0,
          CurrencyOf("OrderCoin"), nullptr, true};
    }
    return {};
  }

  void ShowGoods() {
    ShowItem(ui.slot, goods_.item);
    // Items without a quality would give colour 0, so 1 is the lowest used.
    SetTextForColor(
        ui.name, GetLanguageText(Format("name_{0}", {goods_.item})), std::max(1, FindLook(goods_.item).color));
    SetPhoto(ui.currency, GameItemUtil::GetCapitalPhoto(goods_.currency));
    SetActive(ui.Icon, !goods_.isForSeasonCoins);
    SetActive(ui.Icon2, goods_.isForSeasonCoins);
    auto item = GameItemUtil::GetItemMainCfg(goods_.item);
    // The field holds one or two text keys with a comma between them: the first is the type, and
    // the second, if present, the level.
    const auto tips = Split(item ? std::string_view(item->ItemBaseTips) : std::string_view(), ',');
    SetText(ui.type, item ? GetLanguageText(tips[0]) : "");
    SetText(ui.level, tips.size() == 2 ? GetLanguageText(tips[1]) : "");
    SetText(ui.description, UseOf(goods_.item));
    ShowNotes();
  }
  void ShowNotes() {
    const bool isForVip = goods_.offer && goods_.offer->VIPType > 0;
    SetActive(ui.limitText, isForVip);
    if (isForVip) SetText(ui.limitText, Allowances(goods_.offer->VIPType));
  }
  // If the present level allows 3 and the next better one, V5, allows 5, the second part names V5
  // and the 2 extra pieces. It is left out when no higher level gives more.
  std::string Allowances(int type) const {
    auto limits = ConfigManager::Get<VipLimitCfgLoader>();
    const int level = player_->Get(prop::VIPLevel), now = limits->GetLimitCount(type, level),
              next = limits->GetNextVIPLevel(type, level);
    std::string text = GameItemUtil::GetLanguageThenFormat("text_ui_buylimit1", {now});
    if (next > 0)
      text += GameItemUtil::GetLanguageThenFormat(
          "text_ui_buylimit2", {"V" + std::to_string(next), limits->GetLimitCount(type, next) - now});
    return text;
  }

  // ---- count and price

  void SetAmount(int count) {
    // With 5 left, 9 becomes 5. A negative limit counts as 0, because `clamp` needs its upper
    // bound to be no lower than its lower one.
    amount_ = std::clamp(count, 0, std::max(0, goods_.most));
    ShowPrice();
  }
  // Multiplied as 64 bits, since 2,000,000 times 2,000 is beyond an `int`. It uses the current
  // count even for goods other than `goods_`.
  Things Cost(const Goods& of) const { return {{CapitalType(of.currency), int64_t(of.price) * amount_}}; }
  bool IsForHim() const {
    // A required level counts only while the VIP status is still valid.
    return goods_.vipLevel < 1 || (player_->Get(prop::VIPLevel) >= goods_.vipLevel && VipInfoManager::IsVipVaild());
  }
  void ShowPrice() {
    if (goods_.most < 1) amount_ = 0;
    const bool canBuy = amount_ > 0 && IsForHim();
    SetText(ui.count, amount_);
    SetText(ui.price, int64_t(goods_.price) * amount_);
    // Green tells that the count and the VIP level allow the purchase; the balance isn't part of
    // it and is tested in `ClickBuy`.
    SetTextColor(ui.price, canBuy ? Color{0, 1, 0, 1} : Color{1, 0, 0, 1});
    SetActive(ui.Buy, canBuy);
  }
  int64_t Has() const {  // the player's amount of the currency
    return goods_.isForSeasonCoins ? player_->GetPropLong("OrderCoin") : GameItemUtil::GetCapitalNum(goods_.currency);
  }
  void ClickBuy() {
    const auto currency = CapitalType(goods_.currency);
    // The balance comes first, so a player who is short hears of that before any limit.
    if (Has() < Cost(goods_).front().count) return TellLack(currency);
    if (goods_.most < 1) return GameItemUtil::ShowSystemMessageByLanguage("system_91000026");
    if (IsForHim()) Buy(goods_);
  }
  void TellLack(CapitalType currency) {
    // Goods from outside the store, or priced in gold, lead straight to recharging. For bound gold
    // the same item may be offered for gold instead; otherwise a message names the missing
    // currency.
    if (!goods_.offer || currency == CapitalType::Gold) {
      OpenPanel("RechargePromptUIPanel");
    } else if (const Goods other = ForGold(); currency == CapitalType::BoundGold && other.offer) {
      GameItemUtil::CommonMessage({this,
                                      [this, other] {
        // Gold is counted only when the player agrees, as it may have changed while the question
        // was open.
        if (CountOf(CapitalType::Gold) >= Cost(other).front().count) Buy(other);
        else OpenPanel("RechargePromptUIPanel");
      }},
          GetLanguageText("system_91000179"));
    } else {
      GameItemUtil::ShowSystemMessageByLanguage("capital_type_" + std::to_string(goods_.currency));
    }
  }
  void Buy(const Goods& which) {
    which.buy(which.id, amount_);
    Close();
  }

  // The same item for gold, if the player has too little bound gold.
  Goods ForGold() const {
    constexpr int forGold = 3;
    // Takes the first gold offer for the item but keeps the limit of the present goods. A null
    // `offer` in the result means there is none.
    for (const Row<StoreCfg>& row : ConfigManager::Get<StoreCfgLoader>()->GetStoreCfgs(forGold))
      if (row->ItemID == goods_.item)
        return {Buy<BuyFromStore>, row->ID, row->ItemID, row->SellValue, goods_.most, 0, int(CapitalType::Gold), row};
    return {};
  }

  void OnButton(int, Ref<Node> button) {  // buttons are told apart by name
    const std::string& name = button->name;
    if (name == "Buy") return ClickBuy();
    if (name == "Exit") return Close();
    // Stops at 1, while typing or an exhausted limit can still bring the count to 0.
    if (name == "reduce_button" && amount_ > 1) SetAmount(amount_ - 1);
    if (name == "increase_button") SetAmount(amount_ + 1);
    // As many as the player can pay for, up to the limit: 250 coins at 30 each give 8. A price of
    // 0 gives 0, which avoids the division.
    if (name == "max") SetAmount(goods_.price > 0 ? int(std::min<int64_t>(goods_.most, Has() / goods_.price)) : 0);
    // Ends the typed number, so that the next digit starts a new one.
    if (name == "OK" || name == "C") inputNumStr_.clear();
    if (name == "C") SetAmount(1);
    if (name == "InputField") SetActive(ui.keyBoardTrans, true);
    if (name == "OK" || name == "close_button") SetActive(ui.keyBoardTrans, false);
    // The cast is needed because `isdigit` is undefined for negative `char` values.
    if (name.size() == 1 && std::isdigit(static_cast<unsigned char>(name[0]))) TypeDigit(name);
  }
  void TypeDigit(const std::string& digit) {
    // Refuses further digits once the count is at the limit.
    if (amount_ >= goods_.most) return GameItemUtil::ShowSystemMessageByLanguage("system_91000026");
    inputNumStr_ += digit;
    // Reads all digits so far as one number: with 20 left, 1, 2 and 3 give 1, then 12, then 20 in
    // place of 123. Digits that give no `int` set the count to 0.
    SetAmount(ToNumber<int>(inputNumStr_).value_or(0));
  }
};
REGISTER(ItemBuyPanel);
