/*
 * Lets the player open a chest with one of two keys, and gets the lacking keys on the way. Init
 * builds the keys from the settings, then OnStart takes the boss and the end of the offer from the
 * data that the panel was opened with. A tap goes through Open, which sends the request, or leads
 * to Buy directly or after a question. When the purchase is reported, OnBought may take up the tap
 * again, provided that buys_ is still waiting for it. The panel closes itself when the server's
 * time reaches end_.
 */
#include <set>

#include "core/config/system_cfg.h"
#include "features/bosses/boss_cells.h"
#include "net/network_manager.h"
#include "net/patience.h"
#include "records/bosses.h"
#include "records/shop.h"
#include "tables/boss_info.h"
#include "tables/formula_parser.h"
#include "tables/shops.h"
#include "ui/buttons/kept_choice.h"
#include "ui/dialogs/common_message_panel.h"
#include "ui/lists/list_rows.h"
#include "ui/openings/fights.h"
#include "ui/panel.h"
#include "ui/text/time_left.h"

struct DefeatBuyPanelManifest {
  WIDGET(LoopScrollView, dropView, BossWorldDropCell);
  WIDGET(Text, surplus_open_times);
  WIDGET(Text, box_valid_time);
  WIDGET(TriggerListener, button_esc);
  WIDGET(Text, common_item_count);
  WIDGET(Text, extreme_item_count);
};

// The chest of a defeated boss: its possible contents, and the two keys that open it. If keys are missing, the panel
// buys them in the shop. It asks the player first, unless the player has switched the question off.
class DefeatBuyPanel : public UIBase {
  HANDLER(OnBuyBtn);
  HANDLER(OnLClickEvent);
  HANDLER(OnRClickEvent);
  DefeatBuyPanelManifest ui;
  struct Key {
    Ref<Text> price;
    ThingCount cost;
    Row<StoreCfg> offer;  // none: not for sale
    // Empty if the setting of the key could not be read.
    std::function<void()> open;
  };
  // Place 0 belongs to the left button and place 1 to the right one. So the AddKey calls must keep
  // their order, and each must add an entry even when it fails.
  std::vector<Key> keys_;
  ListRows<int> box_;
  int bossConfigid_ = 0;
  int64_t end_ = 0;  // in seconds of the server's time
  Patience buys_{1};  // while the key for the last tap may still come

  static std::string Setting(const char* key) { return SystemValue("WorldBoss", key); }
  static int Used(const char* property) { return MainPlayer()->GetPropInt(property); }
  // The chests allowed per day minus those opened: with 10 allowed and 3 used, 7 are left.
  static int Left() { return ParseInt(Setting("BossDefeatBuy")) - Used("BossDefeatBuyDay"); }
  // Returns a reference to the kept choice itself, so assigning to the result changes the choice.
  static bool& AutoBought() { return KeptChoice("bosses/keys"); }  // true once the player has switched the question off

  void Init() override {
    ReadManifest(ui);
    box_.Use(ui.dropView, {this, &BossWorldDropCell::ShowDrop});
    SetBtnClick(ui.button_esc, {this, [this] { Close(); }});
    AddKey<OpenBossChest>("BossDefeatBuySpendOrdinary", ui.common_item_count);
    AddKey<OpenBossChestWell>("BossDefeatBuySpendSupreme", ui.extreme_item_count);
  }
  void OnStart() override {
    const auto given = Given<FreeCaptive>();
    bossConfigid_ = given.keeper;
    end_ = given.until;
    // Empties the list first, so that nothing of an earlier chest remains if no row matches the
    // boss.
    box_.Open({});
    for (Row<BossCloneCfg> row : ConfigManager::Get<BossCloneLoader>()->GetAllConfig()) {
      Ref<BossInfo> boss = BossInfo::CreateBossInfo(row);
      if (!boss || boss->BossConfigID() != bossConfigid_) continue;
      box_.Open(boss->BoxID());
      ShowLeft();
    }
    // end_ is in seconds and the clock in milliseconds, hence the factor 1000. The text gets
    // minutes and seconds: 125 left gives 2 and 5.
    ShowTimeLeft(ui.box_valid_time, end_ * 1000, {.ticks = true, .write = [](int64_t left) {
      return GameItemUtil::GetLanguageThenFormat("FightWinPanel_1", {left / 60, left % 60});
    }});
  }
  void OnUpdate() override {
    if (ServerTimeManager::GetServerTime() >= end_ * 1000) Close();
  }
  // Forgets the awaited purchase, so that one arriving later does not open a chest after the panel
  // was hidden.
  void OnDisable() override { buys_.End(); }
  void Register() override {
    for (const char* count : {"BossDefeatBuyDay", "DefeatBuyCounts"})
      Listen(MainPlayer(), count, {this, &DefeatBuyPanel::ShowLeft});
    Listen<BoughtFromStore>({this, &DefeatBuyPanel::OnBought});
    Listen(VIEW_ID_EQUIP_BAG, {this, &DefeatBuyPanel::ShowKeys});
  }
  void ShowLeft() {
    SetText(ui.surplus_open_times, Left());
    ShowKeys();
  }

  // ---- the keys

  template <IsCommand Opens>
  void AddKey(const char* setting, const Ref<Text>& price) {
    // The setting holds a thing and a count, separated by a comma: "7,2" means two pieces of thing
    // 7.
    const std::string text = Setting(setting);
    const auto fields = Split(text, ',');
    if (fields.size() != 2) {
      keys_.emplace_back();  // so that its button does nothing
      return LogError(Format("system_cfg: WorldBoss {0} is no thing and its count", {setting}));
    }
    const ThingCount cost(ParseInt(fields[0]), ParseInt(fields[1]));
    // The lambda reads bossConfigid_ when it is called, so the key can be built in Init although
    // OnStart sets the boss later.
    keys_.push_back({price, cost, ConfigManager::Get<StoreCfgLoader>()->GetValueWithItemID(cost.thing),
        [this] { Send(Opens{bossConfigid_}); }});
  }
  void OnLClickEvent() { Open(0); }
  void OnRClickEvent() { Open(1); }
  void Open(size_t place) {
    if (keys_[place].open) Open(keys_[place]);
  }
  void ShowKeys() {
    for (const Key& key : keys_) SetText(key.price, Format("{0}/{1}", {CountOf(key.cost.thing), key.cost.count}));
  }
  // The order of the checks matters: with no chest left nothing may be bought, and with enough
  // keys no purchase is needed. If keys are missing and not for sale, the tap has no effect.
  void Open(const Key& key) {
    if (Left() < 1) return GameItemUtil::ShowSystemMessageByLanguage("richang_02");
    // Only the difference is bought: with 3 needed and 1 owned, 2 are lacking, and at 50 each the
    // question names 100.
    const int lacking = int(key.cost.count - CountOf(key.cost.thing));
    if (lacking <= 0) return key.open();
    if (!key.offer) return;
    if (AutoBought()) return Buy(*key.offer, lacking);
    // The answer comes later, so the callback keeps its own offer and count and not the reference
    // to the key.
    PanelManager::OpenPanel<CommonMessagePanel>("CommonMessagePanel")
        ->Init({this, [this, offer = key.offer, lacking] { Buy(*offer, lacking); }},
            GameItemUtil::GetLanguageThenFormat("treasure_01",
                {GetLanguageText("name_" + std::to_string(key.cost.thing)), key.offer->SellValue * lacking, lacking}),
            false, GetLanguageText("treasure_08"), {this, [](bool chosen) {
      if (chosen) AutoBought() = true;
    }});
  }
  // Ends any earlier wait first and begins a new one only after a request was sent. If the player
  // cannot pay, nothing is awaited.
  void Buy(const StoreCfg& offer, int count) {
    buys_.End();
    // Multiplied in 64 bits, so that a high price times a large count does not overflow.
    if (GameItemUtil::GetCapitalNum(offer.CapitalType) >= int64_t(offer.SellValue) * count) {
      Send(BuyFromStore{offer.ID, count});
      return buys_.Begin();
    }
    if (offer.CapitalType == int(CapitalType::Gold)) OpenPanel("RechargePromptUIPanel");
    else GameItemUtil::ShowSystemMessageByLanguage("capital_type_" + std::to_string(offer.CapitalType));
  }
  void OnBought(const BoughtFromStore& bought) {
    const auto key = std::ranges::find(keys_, bought.thing, [](const Key& each) { return each.cost.thing; });
    // The message also comes for purchases made elsewhere. Things that are no key, and purchases
    // while the panel is hidden, are ignored.
    if (key == keys_.end() || !node->IsActive()) return;
    GameItemUtil::ShowSystemMessageByLanguage(
        "system_91000018", {bought.count, GameItemUtil::GetItemName(bought.thing)});
    // Opens the chest only if the items have arrived, so that nothing is bought twice.
    const bool isAwaited = buys_.Lasts();
    buys_.End();
    // Goes on by itself only if the question is switched off. Otherwise the player taps the key
    // again.
    if (isAwaited && AutoBought() && CountOf(key->cost.thing) >= key->cost.count) Open(*key);
  }

  // ---- buying one more chest for today

  static float PriceOfMore() {
    // The price is a formula in the settings, computed from the number of chests already bought,
    // so it can change with each purchase.
    return FormulaParserManager::CalcFormula({{"BuyCount", Used("DefeatBuyCounts")}}, Setting("DefeatBuyCost"));
  }
  void OnBuyBtn() {
    // The limit itself is refused too: with a limit of 3, the third purchase is the last.
    if (Used("DefeatBuyCounts") >= ParseInt(Setting("DefeatBuyCount")))
      return GameItemUtil::ShowSystemMessageByLanguage("system_91000359");
    GameItemUtil::CommonMessage(
        {this, [] { Send(BuyBossChest{}); }}, GameItemUtil::GetLanguageThenFormat("system_91000358", {PriceOfMore()}));
  }
};
REGISTER(DefeatBuyPanel);
