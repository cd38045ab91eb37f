/*
 * Lets the player put one bag item up for sale, next to the offers that others make for it.
 * OnStart clears what the last opening left, takes the item from OfferForSale and asks for prices
 * and free places; the answers arrive later through the listeners in Register. SetCount and
 * ShowUnitPrice redraw what depends on count and price, so changes to sellCount_ go through
 * SetCount. DoPutAway checks places and price, AskAboutCode has a password confirmed, and Sell
 * sends PutOnMarket and closes the panel.
 */
#include "core/ask.h"
#include "core/open_with.h"
#include "features/market/listing_cell.h"
#include "net/network_manager.h"
#include "records/market.h"
#include "things/bag_requests.h"
#include "ui/items/quality.h"
#include "ui/buttons/keypad.h"
#include "ui/lists/list_rows.h"
#include "ui/openings/bag.h"
#include "ui/panel.h"

class EquipDealCell : public ListingCell {};
REGISTER(EquipDealCell);

struct ExchangesDealUIPanelManifest {
  WIDGET(SImage, m_item_Icon);
  WIDGET(SImage, m_item_Bg);
  WIDGET(SImage, m_item_Frame);
  WIDGET(Text, m_item_Account);
  WIDGET(Text, rank);
  WIDGET(Rect, m_item_star);
  WIDGET(Text, m_itemName);
  WIDGET(Rect, m_sliderObj);            // the number of pieces; shown if there are several
  WIDGET(Slider, m_item_Slider);
  WIDGET(Text, m_sliderValue);
  WIDGET(TriggerListener, m_add_count);
  WIDGET(TriggerListener, m_reduce_count);
  WIDGET(Text, m_unitPrice);
  WIDGET(Text, m_price_field);
  WIDGET(Rect, m_price_input);          // the keys "0" to "9", "C" and "OK"
  WIDGET(TriggerListener, m_enter_price);
  WIDGET(TriggerListener, m_exitPrice);  // hides the keys
  WIDGET(TriggerListener, m_enter_password);
  WIDGET(Text, m_vip_des);
  WIDGET(LoopVerticalScrollView, m_scrollView, EquipDealCell);  // offers of other players for the same item
  WIDGET(Rect, m_preview_value);        // shown if there are none
  WIDGET(Text, record, "insignificance/record/value");  // how many others sell it
  WIDGET(Text, places, "insignificance/putaway_button/Text1");
  WIDGET(TriggerListener, m_put_away);
  WIDGET(TriggerListener, m_Exit);
};

// Offers an item from the bag on the market. The player sets the count, the price and an optional password. Opened with
// the item, its bag and its slot there.
class ExchangesDealUIPanel : public UIBase {
  HANDLER(GoodsTipsShow);

  ExchangesDealUIPanelManifest ui;
  Ref<NetObject> curNet_;
  int sellCount_ = 1, freePlaces_ = 0;  // freePlaces_: the number of free places on the market
  std::string price_, password_;  // as the player has typed them
  ListRows<GoodsOnSale, &GoodsOnSale::serial> others_;

  void Init() override {
    ReadManifest(ui);
    // Shows the price per piece, so that offers of different sizes can be compared: 100 for 5
    // pieces gives 20. An amount of 0 gives 0 instead of a division by zero.
    others_.Use(ui.m_scrollView, {this, [](Ref<LoopViewPoolCell> cell, const GoodsOnSale& goods) {
      cell.As<EquipDealCell>()->Show(goods, goods.amount > 0 ? goods.price / goods.amount : 0);
    }});
    if (ui.m_item_Slider) ui.m_item_Slider->changed.Add({this, &ExchangesDealUIPanel::OnValueChanged});
    SetBtnClick(ui.m_add_count, {this, &ExchangesDealUIPanel::DoAddCount});
    SetBtnClick(ui.m_reduce_count, {this, &ExchangesDealUIPanel::DoReduceCount});
    SetBtnClick(ui.m_enter_price, {this, &ExchangesDealUIPanel::DoEnterPrice});
    SetBtnClick(ui.m_enter_password, {this, &ExchangesDealUIPanel::DoEnterPassword});
    SetBtnClick(ui.m_exitPrice, {this, &ExchangesDealUIPanel::DoExitPrice});
    for (const char* key : KeypadKeys)
      SetBtnClick({ui.m_price_input->node, key}, {this, &ExchangesDealUIPanel::OnClick});
    SetBtnClick(ui.m_Exit, {this, [this] { Close(); }});
    SetBtnClick(ui.m_put_away, {this, &ExchangesDealUIPanel::DoPutAway});
  }
  void OnStart() override {
    curNet_ = Given<OfferForSale>().thing;
    price_.clear();
    // Stays 0 until the number of own goods is known, so DoPutAway refuses to sell before then.
    freePlaces_ = 0;
    password_.clear();
    others_.Open({});
    SetActive(ui.m_preview_value, false);
    SetActive(ui.m_price_input, false);
    SetText(ui.record, "");
    SetText(ui.places, "");
    SetText(ui.m_price_field, "");
    SetText(ui.m_unitPrice, "0");
    ShowLevel();
    if (!curNet_) return;
    SetText(ui.m_itemName, GameItemUtil::GetItemName(curNet_->ConfigID()));
    SetCount(Amount());
    Send(AskForPrices{.item = curNet_->ConfigID(), .most = market::References});
    constexpr const char* ownGoods = "ExchangesPutawayUIPanel";
    // If the panel of own goods is there, it already has the count; otherwise the answer to
    // AskForOwnGoods brings it to the listener in Register.
    if (GetPanel(ownGoods)) ShowPlaces(AskPanel<int>(ownGoods, "MarketCount"));
    else Send(AskForOwnGoods());
  }
  void Register() override {
    Listen<OwnGoods>({this, [this](const OwnGoods& own) { ShowPlaces(int(own.goods.size())); }});
    Listen<PricesOfOthers>({this, &ExchangesDealUIPanel::ShowOthers});
    Listen(MainPlayer(), prop::VIPLevel, {this, &ExchangesDealUIPanel::ShowLevel});
    Listen(VIEW_ID_EQUIP_BAG, {this, [this] { SetCount(sellCount_); }});  // the player may use some of them meanwhile
  }
  void ShowPlaces(int used) {
    freePlaces_ = std::max(0, market::MostListings - used);
    SetText(ui.places, GameItemUtil::GetLanguageThenFormat("stringui_62", {freePlaces_}));
  }
  void ShowOthers(const PricesOfOthers& prices) {
    others_.Open(prices.cheapest);
    SetActive(ui.m_preview_value, prices.cheapest.empty());
    SetText(ui.record, prices.all > 0 ? std::to_string(prices.all) : "");
  }
  void GoodsTipsShow(int, Ref<Node> cell) {
    if (auto goods = others_.At(cell)) ShowListingTips(*goods);
  }

  // ---- count and price

  int Amount() const { return curNet_ ? std::max(1, curNet_->Get(prop::Amount)) : 1; }
  void SetCount(int count) {
    if (!curNet_) return;  // the panel was opened without an item
    // Amount never falls below 1, so the range is valid even if the item's amount has dropped to
    // 0. With 10 chosen and 4 left, the count becomes 4.
    sellCount_ = std::clamp(count, 1, Amount());
    SetActive(ui.m_sliderObj, Amount() > 1);
    // Maps 1 to Amount onto 0 to 1, the inverse of OnValueChanged: 3 of 5 pieces give 2 / 4 = 0.5.
    // A single piece would divide by zero, hence the condition.
    if (Amount() > 1) ui.m_item_Slider->value = float(sellCount_ - 1) / float(Amount() - 1);
    SetText(ui.m_sliderValue, sellCount_);
    FillSlot({ui.m_item_Icon, ui.m_item_Bg, ui.m_item_Frame, ui.m_item_Account, ui.rank, ui.m_item_star},
        FindLook(curNet_), sellCount_ > 1 ? std::to_string(sellCount_) : "");
    ShowUnitPrice();
  }
  // Rounds the slider's share to whole pieces: with 5 pieces, 0.6 gives 0.6 * 4 + 1 = 3.4, so 3.
  // SetCount then moves the slider to 0.5, the exact place of 3.
  void OnValueChanged(float share) { SetCount(int(std::nearbyint(share * float(Amount() - 1) + 1))); }
  void DoAddCount() { SetCount(sellCount_ + 1); }
  void DoReduceCount() { SetCount(sellCount_ - 1); }

  int Price() const { return ParseInt(price_); }
  void ShowUnitPrice() { SetText(ui.m_unitPrice, Price() == 0 ? "0" : market::EachCosts(Price(), sellCount_)); }
  void DoEnterPrice() {
    SetActive(ui.m_price_input, true);
    // Only the typed string is cleared, not the field. The next digit thus starts a new number,
    // while leaving without typing lets DoExitPrice restore the price from the field.
    price_.clear();
  }
  void OnClick(int, Ref<Node> key) {
    const auto name = FindAround(market::Keys, key);
    if (name == std::end(market::Keys)) return;
    if (*name == "OK") return DoExitPrice();
    // Builds the new string before touching price_, so a digit that would pass MostPrice is
    // ignored and the old price stays.
    const std::string typed = *name == "C" ? "" : price_ + std::string(*name);
    if (ParseInt(typed) > market::MostPrice) return;
    // A zero is not kept, so leading zeros vanish: 0 and then 5 give 5.
    price_ = ParseInt(typed) == 0 ? "" : typed;
    // The field shows at least LeastPrice, but price_ keeps the typed digits so that the player
    // can go on. If the least price were 10, typing 2 would show 10, and a following 5 would make
    // 25.
    SetText(ui.m_price_field, std::max(Price(), market::LeastPrice));
    ShowUnitPrice();
  }
  void DoExitPrice() {  // the field's text becomes the price
    price_ = ui.m_price_field->text;
    ShowUnitPrice();
    SetActive(ui.m_price_input, false);
  }

  // ---- the password

  void ShowLevel() {
    const int level = MainPlayer()->Get(prop::VIPLevel);
    if (level >= market::LevelForLessTax)
      SetText(ui.m_vip_des, GameItemUtil::GetLanguageThenFormat("market_16", {level}));
    ui.m_enter_password->disabled = level < market::LevelForCodes;
  }
  void DoEnterPassword() {
    // Passes the current password as the initial text, so the player can change it. Confirming an
    // empty code clears the password.
    OpenWith("ExchangesLockUIPanel", "Ask",
        {New<Box<Callback<void(const std::string&)>>>(
             Callback<void(const std::string&)>{this, [this](const std::string& typed) { password_ = typed; }}),
            password_});
  }

  // ---- offering the item

  void DoPutAway() {
    if (freePlaces_ < 1) return GameItemUtil::ShowSystemMessageByLanguage("market_24");
    if (Price() == 0) return GameItemUtil::ShowSystemMessageByLanguage("market_17");
    AskAboutCode();
  }
  void AskAboutCode() {
    if (password_.empty()) return Sell();
    const std::string code = Format("<color={0}>{1}</color>", {GetLanguageText("words_color_1"), password_});
    GameItemUtil::CommonMessage(
        {this, &ExchangesDealUIPanel::Sell}, GameItemUtil::GetLanguageThenFormat("market_10", {code}));
  }
  void Sell() {
    // The item can leave the bag while this panel or the message is open, so its place is looked
    // up just before sending.
    if (BagRequests::PlaceOf(curNet_) == 0) GameItemUtil::ShowSystemMessageByLanguage("market_gone");
    else
      Send(PutOnMarket{.bag = int(VIEW_ID_EQUIP_BAG),
          .thing = curNet_,
          .count = sellCount_,
          .price = std::max(Price(), market::LeastPrice),  // the price that the field shows
          .code = password_,
          .name = PlainName()});
    // Closes in both cases, without waiting for an answer to PutOnMarket.
    Close();
  }
  std::string PlainName() const { return GetLanguageText("name_" + std::to_string(curNet_->ConfigID())); }
};
REGISTER(ExchangesDealUIPanel);
