/*
 * Sells either the item under a card or hammers, with one layout for both. InitData chooses the
 * mode by whether it gets arguments, and ShowPrize or ShowHammers then fills in the same widgets,
 * so each must set or hide what the other may have left. A button leads to Buy, which sends the
 * request for the current mode and closes the panel without waiting for an answer.
 */
#include "core/config/system_cfg.h"
#include "net/network_manager.h"
#include "properties/cards.h"
#include "records/cards.h"
#include "tables/card_clones.h"
#include "tables/items.h"
#include "things/things.h"
#include "ui/items/drop_cell.h"
#include "ui/items/tips_util.h"
#include "ui/panel.h"

struct HammerBuyPanelManifest {
  WIDGET(Text, BuyOneText);
  WIDGET(Text, BuyMoreText);
  WIDGET(Text, item_name);
  WIDGET(Rect, item_discount);  // shown if several cost less per piece
  WIDGET(TriggerListener, exitBtn);
  WIDGET(BossHomeDropCell, dropCell, "dropCell");
  WIDGET(Rect, m_capital1, "huobi_photo1");  // the price of one
  WIDGET(Rect, m_capital2, "huobi_photo2");  // the price of several
  WIDGET(Rect, m_capital3, "huobi_photo3");  // the price if only single ones are sold
};

// Lets the player buy one or several pieces of the item under a card, or hammers. The server takes the price.
class HammerBuyPanel : public UIBase {
  using UIBase::Init;
  OPERATION(InitData);
  HANDLER(DoBuySingle);
  HANDLER(DoBuyMulti);

  HammerBuyPanelManifest ui;
  bool buyHammer_ = false;
  int index_ = 0, itemID_ = 0;  // the card's index, and the item under it

  void Init() override {
    ReadManifest(ui);
    ui.dropCell->Begin();
    TriggerListener::Get(ui.dropCell->node)->AddEventListener(PointerKind::Click, {this, [this] {
      if (itemID_ > 0) TipsUtil::OnlyShowTipsByID(itemID_);
    }});
    SetBtnClick(ui.exitBtn, {this, [this] { Close(); }});
  }
  // Hammer mode never sets the item, so without this a click on the picture could show the tips of
  // an item sold earlier. It has to run before InitData, which stores the new ID.
  void OnStart() override { itemID_ = 0; }
  void Register() override {  // updates the number of missing hammers, which is the number to buy
    Listen(MainPlayer(), prop::CardHammer, {this, [this] {
      if (buyHammer_) ShowHammers();
    }});
  }

  // Arguments: the card's index, its prize, the item and its count. Without arguments the panel sells hammers.
  void InitData(QuickVarList& args) {
    buyHammer_ = args.Count() == 0;
    if (buyHammer_) return ShowHammers();
    const auto [card, prize, thing, count] = ArgumentsAs<int, int, int, int>(args);
    index_ = card;
    // Set before ShowPrize, which takes the picture, the name and the tips from it.
    itemID_ = thing;
    if (auto row = ConfigManager::Get<CardPrizeCfgLoader>()->GetConfig(prize)) ShowPrize(*row, count);
  }
  void ShowPrize(const CardPrizeCfg& prize, int count) {
    SetPhoto(ui.dropCell->ui.icon, GameItemUtil::GetItemPhoto(itemID_));
    SetText({ui.dropCell->node, "value"}, count);
    SetText(ui.item_name, GetLanguageText("name_" + std::to_string(itemID_)));
    const CapitalInfo one = PriceOf(prize.BuyHuoBi), several = PriceOf(prize.MoreHuoBi);
    // An empty price for several means that only single pieces are sold. Then the third block
    // replaces the other two, and the method returns before it fills them.
    const bool isAlone = prize.MoreHuoBi.empty();
    ShowBlocks(isAlone);
    SetText({ui.m_capital1->node, "buy/Text"}, 1);
    SetText({ui.m_capital2->node, "buy/Text"}, prize.MorePrizeNum);
    SetActive(ui.item_discount, !isAlone);
    SetDropItem(ui.dropCell, itemID_);
    if (isAlone) return ShowPrice(ui.m_capital3, "price/num", one, one.capital_value);
    ShowPrice(ui.m_capital1, "num", one, one.capital_value);
    ShowPrice(ui.m_capital2, "price/num", several, several.capital_value);
    SetActive({ui.m_capital2->node, "price/full"}, true);
    // The price without the discount, beside the real one: if one piece costs 50 and five cost
    // 200, this shows 250. The cast comes before the multiplication so that the product can't
    // overflow an int.
    SetText({ui.m_capital2->node, "price/full"}, int64_t(one.capital_value) * prize.MorePrizeNum);
    SetText(ui.BuyOneText, GetLanguageText("BubuweiyingPanel_4"));
    SetText(ui.BuyMoreText, GameItemUtil::GetLanguageThenFormat("BubuweiyingPanel_5", {prize.MorePrizeNum}));
  }
  // Also runs whenever the number of hammers changes, so the total stays current. With a maximum
  // of 20 and 13 in hand, 7 are missing, and at 30 each the second block shows 210.
  void ShowHammers() {
    const CapitalInfo price = PriceOf(SystemValue("cardclone", "cardclone_hammer_huobi"));
    const int missing = ParseInt(SystemValue("cardclone", "cardclone_maxhammer")) - MainPlayer()->Get(prop::CardHammer);
    ShowBlocks(false);
    SetActive(ui.item_discount, false);
    ui.dropCell->Reset();
    ui.dropCell->SetItemID(0);  // hammers have no tips
    SetPhoto(ui.dropCell->ui.icon, "button_213");
    SetText({ui.dropCell->node, "value"}, "");
    SetText(ui.item_name, "");
    ShowPrice(ui.m_capital1, "num", price, price.capital_value);
    SetText({ui.m_capital1->node, "buy/Text"}, 1);
    ShowPrice(ui.m_capital2, "price/num", price, int64_t(price.capital_value) * missing);
    SetText({ui.m_capital2->node, "buy/Text"}, missing);
    // There is no discount on hammers, and ShowPrize may have left this text visible.
    SetActive({ui.m_capital2->node, "price/full"}, false);
    SetText(ui.BuyOneText, GetLanguageText("BubuweiyingPanel_6"));
    SetText(ui.BuyMoreText, GetLanguageText("BubuweiyingPanel_7"));
  }
  static CapitalInfo PriceOf(std::string_view text) {
    CapitalInfo price;
    GameItemUtil::SerializeItemString(text, price.capital_type, price.capital_value);
    return price;
  }
  void ShowBlocks(bool isAlone) {
    SetActive(ui.m_capital1, !isAlone);
    SetActive(ui.m_capital2, !isAlone);
    SetActive(ui.m_capital3, isAlone);
  }
  // The second argument is the path of the amount's text inside the block, which differs: "num" in
  // the first block, "price/num" in the others. An unknown currency clears the icon.
  static void ShowPrice(const Ref<Rect>& block, const char* number, const CapitalInfo& price, int64_t amount) {
    const auto currency = GameItemUtil::GetCapitalCfg(price.capital_type);
    SetPhoto({block->node, "icon"}, currency ? currency->Photo : "");
    SetText({block->node, number}, amount);
  }

  void DoBuySingle() { Buy(false); }
  void DoBuyMulti() { Buy(true); }
  void Buy(bool several) {
    // The request says only whether several are wanted. The number shown as missing isn't sent.
    if (buyHammer_) Send(BuyHammers{several});
    else Send(StepOnCard{index_, several});
    Close();
  }
};
REGISTER(HammerBuyPanel);
