#include "core/config/system_cfg.h"
#include "net/network_manager.h"
#include "properties/cards.h"
#include "records/cards.h"
#include "tables/card_clones.h"
#include "ui/items/consume_helper.h"
#include "ui/panel.h"

struct HammerBuyPanelManifest {
  WIDGET(Text, BuyOneText);
  WIDGET(Text, BuyMoreText);
  WIDGET(Text, item_name);
  WIDGET(Rect, item_discount);  // several at once cost less
  WIDGET(Rect, dropCell);
  WIDGET(Rect, more);           // all about several at once
  WIDGET(Rect, oneCost);
  WIDGET(Rect, moreCost);
  WIDGET(Text, fullCost);       // of several, without the discount
  WIDGET(TriggerListener, buyOne);
  WIDGET(TriggerListener, buyMore);
};

// One or several: of a thing that lies under a card, or of hammers. The server takes the price.
class HammerBuyPanel : public UIBase {
  using UIBase::Init;
  OPERATION(InitData);
  HANDLER(DoBuySingle);
  HANDLER(DoBuyMulti);

  HammerBuyPanelManifest ui;
  bool m_buyHammer = false;
  int m_index = 0;  // of the card

  void Init() override { ReadManifest(ui); }
  void Register() override {
    Listen(MainPlayer(), prop::CardHammer, {this, [this] {
      if (m_buyHammer) ShowHammers();
    }});
    Listen<CardsOver>({this, [this] { Close(); }});
  }

  // The card's place, its prize, the thing and how many; nothing: hammers.
  void InitData(QuickVarList& args) {
    const auto [card, prize, thing, count] = ArgumentsAs<int, int, int, int>(args);
    m_buyHammer = args.Count() == 0;
    m_index = card;
    if (m_buyHammer) {
      ShowHammers();
    } else {
      ShowPrize(prize, thing, count);
    }
  }
  void ShowPrize(int prize, int thing, int count) {
    const auto row = ConfigManager::Get<CardPrizeCfgLoader>()->GetConfig(prize);
    if (!row) return Close();
    ShowItem(ui.dropCell, thing, count);
    SetText(ui.item_name, GameItemUtil::GetItemName(thing));
    const CapitalInfo one = PriceOf(row->BuyHuoBi), several = PriceOf(row->MoreHuoBi);
    ShowPrices({one}, {several}, several.capital_type > 0 ? row->MorePrizeNum : 0,
        int64_t(one.capital_value) * row->MorePrizeNum);
    SetText(ui.BuyOneText, GetLanguageText("BubuweiyingPanel_4"));
    SetText(ui.BuyMoreText, GameItemUtil::GetLanguageThenFormat("BubuweiyingPanel_5", {row->MorePrizeNum}));
  }
  void ShowHammers() {
    const auto setting = [](const char* key) { return SystemValue("cardclone", key); };
    const CapitalInfo price = PriceOf(setting("cardclone_hammer_huobi"));
    const int missing = std::max(0, ParseInt(setting("cardclone_maxhammer")) - MainPlayer()->Get(prop::CardHammer));
    ShowItem(ui.dropCell, {.photo = "button_213"}, "");
    SetText(ui.item_name, "");
    ShowPrices({price}, {{CapitalType(price.capital_type), int64_t(price.capital_value) * missing}}, missing, 0);
    SetText(ui.BuyOneText, GetLanguageText("BubuweiyingPanel_6"));
    SetText(ui.BuyMoreText, GameItemUtil::GetLanguageThenFormat("BubuweiyingPanel_7", {missing}));
  }
  static CapitalInfo PriceOf(std::string_view text) {
    CapitalInfo price;
    GameItemUtil::SerializeItemString(text, price.capital_type, price.capital_value);
    return price;
  }
  void ShowPrices(const Things& one, const Things& several, int count, int64_t full) {
    ShowCost(ui.oneCost, one);
    SetActive(ui.more, count > 0);
    if (count > 0) ShowCost(ui.moreCost, several);
    const bool isCheaper = full > several.front().count;
    SetActive(ui.item_discount, isCheaper);
    SetActive(ui.fullCost, isCheaper);
    SetText(ui.fullCost, GameItemUtil::FormatMoneyToString(full, 1));
  }

  void DoBuySingle(int, Ref<Node>) { Buy(false); }
  void DoBuyMulti(int, Ref<Node>) { Buy(true); }
  void Buy(bool several) {
    if (m_buyHammer) Send(BuyHammers{several});
    else Send(StepOnCard{m_index, several});
    Close();
  }
};
REGISTER(HammerBuyPanel);
