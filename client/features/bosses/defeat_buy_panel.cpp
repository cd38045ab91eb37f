#include <set>

#include "core/config/system_cfg.h"
#include "core/texts/markup.h"
#include "net/network_manager.h"
#include "platform/widgets/unmeant_taps.h"
#include "records/bosses.h"
#include "records/shop.h"
#include "services/draws/treasure_draw.h"
#include "tables/boss_info.h"
#include "tables/formula_parser.h"
#include "tables/shops.h"
#include "things/gold_in_words.h"
#include "ui/buttons/kept_choice.h"
#include "ui/buttons/obstacle.h"
#include "ui/dialogs/common_message_panel.h"
#include "ui/items/item_slot.h"
#include "ui/items/spend_on_click.h"
#include "ui/panel.h"
#include "ui/text/time_left.h"

struct DefeatBuyPanelManifest {
  WIDGET(Rect, dropView);
  WIDGET(Text, surplus_open_times);
  WIDGET(Text, box_valid_time);
  WIDGET(TriggerListener, buy_button);
  WIDGET(TriggerListener, button_common);
  WIDGET(TriggerListener, button_extreme);
  WIDGET(Rect, common_item_count);
  WIDGET(Rect, extreme_item_count);
};

// What a boss has left behind: what may be in it, and the two keys that open it. The shop adds those that the player
// lacks: it asks him first, unless he has ticked that it needn't.
// Opened with the boss, and the second of the server's clock at which it is gone; a message of the server has both in
// one text.
class DefeatBuyPanel : public UIBase {
  HANDLER(OnBuyBtn);
  DefeatBuyPanelManifest ui;
  std::set<int> keys;  // things
  struct Key {
    Ref<Rect> price;
    ThingCount cost;
    Ref<TreasureDraw> opening;
    Row<StoreCfg> offer;  // none: nobody sells it
    Things shown = {};
    bool isOver = false;  // for today
  };
  std::vector<Key> keysShown;
  int m_bossConfigid = 0;
  int64_t end = 0;  // seconds

  static std::string Setting(const char* key) { return SystemValue("WorldBoss", key); }
  static int Used(const char* property) { return MainPlayer()->GetPropInt(property); }
  static int Left() { return ParseInt(Setting("BossDefeatBuy")) - Used("BossDefeatBuyDay"); }
  static bool& AutoBought() { return KeptChoice("defeat keys"); }

  void Init() override {
    ReadManifest(ui);
    AddKey<OpenBossChest>("BossDefeatBuySpendOrdinary", ui.button_common, ui.common_item_count);
    AddKey<OpenBossChestWell>("BossDefeatBuySpendSupreme", ui.button_extreme, ui.extreme_item_count);
  }
  void OnStart() override {
    std::tie(m_bossConfigid, end) = Given<int, int64_t>();
    const auto [both] = Given<std::string>();
    if (const auto parts = Split(both, ','); parts.size() == 2) {
      m_bossConfigid = ParseInt(parts[0]);
      end = ParseLong(parts[1]);
    }
    Things things;
    for (Row<BossCloneCfg> row : ConfigManager::Get<BossCloneLoader>()->GetAllConfig()) {
      Ref<BossInfo> boss = row->PageType > 0 ? BossInfo::CreateBossInfo(row) : nullptr;
      if (!boss || boss->BossConfigID() != m_bossConfigid) continue;
      things.clear();
      for (int thing : boss->BoxID()) things.emplace_back(thing, 1);
    }
    ShowItems(ui.dropView, things);
    ShowTimeLeft(ui.box_valid_time, end * 1000, {.write = [](int64_t left) {
      return GameItemUtil::GetLanguageThenFormat("FightWinPanel_1", {left / 60, left % 60});
    }});
    ShowLeft();
  }
  void OnUpdate() override {
    ShowKeys();
    if (HasGone()) Close();
  }
  bool HasGone() const { return end > 0 && ServerTimeManager::GetServerTime() >= end * 1000; }
  void Register() override {
    for (const char* count : {"BossDefeatBuyDay", "DefeatBuyCounts"})
      Listen(MainPlayer(), count, {this, &DefeatBuyPanel::ShowLeft});
    Listen<BoughtFromStore>({this, &DefeatBuyPanel::OnBought}, Hears::WhileShown);
  }
  void ShowLeft() {
    SetText(ui.surplus_open_times, Left());
    const bool hasMore = Used("DefeatBuyCounts") < ParseInt(Setting("DefeatBuyCount"));
    ShowObstacle(ui.buy_button,
        Left() > 0 ? GetLanguageText("chest_still_left") : hasMore ? "" : GetLanguageText("system_91000359"));
  }

  // ---- the keys

  template <IsCommand Opens>
  void AddKey(const char* setting, const Ref<TriggerListener>& button, const Ref<Rect>& price) {
    const std::string text = Setting(setting);
    const auto fields = Split(text, ',');
    if (fields.size() != 2) return LogError(Format("system_cfg: WorldBoss {0} is no thing and its count", {setting}));
    const ThingCount cost(ParseInt(fields[0]), ParseInt(fields[1]));
    keys.insert(cost.thing);
    auto offer = ConfigManager::Get<StoreCfgLoader>()->GetValueWithItemID(cost.thing);
    TreasureDraw* opening = TreasureDraw::On(button->node,
        {.held = {this, [cost] { return CountOf(cost.thing); }},
            .ticket = cost.thing,
            .needs = {this, [cost](int) { return int(cost.count); }},
            .draw = {this, [this](int) { Send(Opens{m_bossConfigid}); }},
            .price = offer ? ThingCount(-offer->CapitalType, offer->SellValue) : ThingCount(CapitalType::Gold, 0),
            .buy = {this,
                [offer](int count) { Send(BuyFromStore{offer->ID, count}); }},
            .ask = {this, [this, offer, cost, button = button.get()](int, int) {
      if (offer) AskToBuy(*offer, button->node->Get<TreasureDraw>());
      else
        GameItemUtil::ShowSystemMessageByLanguage("system_91000177", {Markup(GameItemUtil::GetItemName(cost.thing))});
    }}}).get();
    keysShown.push_back({price, cost, opening, offer});
    SetBtnClick(button, {this, [opening](int, Ref<Node>) { opening->Begin(1); }});
  }
  // What the next tap takes: the key, or money for the one that he lacks and no longer wants to be asked about.
  void ShowKeys() {
    for (Key& key : keysShown) {
      key.opening->buysMissing = key.offer && AutoBought();
      const int64_t money = key.opening->PriceOfMissing(1);
      const Things taken{money > 0 ? ThingCount(-key.offer->CapitalType, money) : key.cost};
      const bool isOver = Left() < 1;
      // What he lacks can be bought here.
      SetGrey(Ref<Node>(key.opening->node), isOver || !ConsumeHelper::IsWithinReach(taken));
      if (key.shown == taken && key.isOver == isOver) continue;
      if (std::exchange(key.shown, taken) != taken) UnmeantTaps::IgnoreOn(key.opening->node);
      key.isOver = isOver;
      const Ref<Node> button = key.opening->node;
      ShowObstacle(button, isOver ? GetLanguageText("richang_02") : "");
      ShowCost(key.price, taken);
      PricedAt(button, sameAgain, taken);
    }
  }
  void AskToBuy(const StoreCfg& offer, const Ref<TreasureDraw>& opening) {
    const auto words = [this, &offer, opening] {
      const int lacking = HasGone() || Left() < 1 ? 0 : opening->Lacking(1);
      const Variant key = Markup(GameItemUtil::GetItemName(offer.ItemID));
      const std::string price = GoldInWords({{-offer.CapitalType, int64_t(offer.SellValue) * lacking}});
      return lacking > 0 ? GameItemUtil::GetLanguageThenFormat("treasure_01", {key, price, lacking}) : "";
    };
    auto question = PanelManager::OpenPanel<CommonMessagePanel>("CommonMessagePanel");
    question->Init({this, [opening] { opening->Buy(1, opening->Lacking(1)); }}, {this, words}, false,
        GetLanguageText("treasure_08"),
        {this, [opening](bool chosen) { opening->buysMissing = AutoBought() = chosen; }});
  }
  void OnBought(const BoughtFromStore& bought) {
    if (keys.contains(bought.thing))
      GameItemUtil::ShowSystemMessageByLanguage(
          "system_91000018", {bought.count, Markup(GameItemUtil::GetItemName(bought.thing))});
  }

  // ---- one more today

  static int PriceOfMore() {
    return int(FormulaParserManager::CalcFormula({{"BuyCount", Used("DefeatBuyCounts")}}, Setting("DefeatBuyCost")));
  }
  std::string KeyBesides() const {  // whoever has none pays for it as well
    int least = 0;
    for (const Key& key : keysShown) {
      const int lacking = key.opening->Lacking(1), price = key.offer ? key.offer->SellValue * lacking : 0;
      if (lacking == 0) return "";
      if (price > 0 && (least == 0 || price < least)) least = price;
    }
    return least > 0 ? "\n" + GameItemUtil::GetLanguageThenFormat("chest_needs_key", {least}) : "";
  }
  void OnBuyBtn() {
    auto question = PanelManager::OpenPanel<CommonMessagePanel>("CommonMessagePanel");
    question->Init({this, [this] {
      if (!GameItemUtil::ifNeedPopupRecharge(PriceOfMore(), false)) Send(BuyBossChest{});
    }}, {}, {this, [this] {
      return HasGone() || Left() > 0
          ? ""
          : GameItemUtil::GetLanguageThenFormat("system_91000358", {PriceOfMore()}) + KeyBesides();
    }, "question_free_again"});
  }
};
REGISTER(DefeatBuyPanel);
