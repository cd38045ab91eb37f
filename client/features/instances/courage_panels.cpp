// To buy courage in an instance: InspireMainPanel, dearer each time, and BuyBuffPanel, for silver or for gold
#include "core/config/system_cfg.h"
#include "kits/instances/clone_text.h"
#include "records/events.h"
#include "records/instances.h"
#include "tables/inspirations.h"
#include "ui/items/consume_helper.h"
#include "ui/panel.h"

namespace {
Ref<NetObject> SceneNow() { return NetObjectManager::Scene(); }
void ShowBonus(const Ref<Text>& text, int percent) {  // what he has bought here
  SetActive(text, percent > 0);
  SetText(text, GameItemUtil::GetLanguageThenFormat("BossFightPanel_15", {percent}));
}
int64_t OwnRole() { return MainPlayer()->Get(prop::RGuid); }
bool CanPayGold(int64_t price) { return CountOf(GoldFor(price).thing) >= price; }
void Say(const char* key) { GameItemUtil::ShowSystemMessageByLanguage(key); }
}  // namespace

struct InspireMainPanelManifest {
  WIDGET(TriggerListener, trigger);
  WIDGET(Text, price);
  WIDGET(Text, bonus);
};
class InspireMainPanel : public UIBase {
  InspireMainPanelManifest ui;
  int known = 0;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.trigger, {this, &InspireMainPanel::ClickTrigger});
  }
  void OnStart() override {
    known = Bonus();
    ShowTips();
  }
  void Register() override {
    Listen<CloneInspirations>(SceneNow(), {this, [this] {
      ShowTips();  // how often he has bought it makes the price, and may come after what it brings
      if (std::exchange(known, Bonus()) == Bonus()) return;  // that was somebody else
      GameItemUtil::ShowSystemMessageByLanguage("system_91000101", {Bonus()});
    }});
    for (const char* purse : {"BindGoldCoin", "GoldCoin"})
      Listen(MainPlayer(), purse, {this, &InspireMainPanel::ShowTips});
  }
  static int Bonus() {
    const auto own = CloneInspirations::Find(SceneNow(), OwnRole());
    return own ? int(std::lround(own->bonus * 100)) : 0;
  }
  void ShowTips() {
    const auto own = CloneInspirations::Find(SceneNow(), OwnRole());
    const int count = own ? own->count : 0;
    ShowBonus(ui.bonus, Bonus());
    auto row = ConfigManager::Get<InspireMainCfgLoader>()->GetValue(count);
    const Things cost = row ? MoneyIn(row->Cost) : Things();
    if (cost.empty()) return;
    SetText(ui.price, cost.front().count);
  }
  void ClickTrigger(int, Ref<Node>) {
    const auto own = CloneInspirations::Find(SceneNow(), OwnRole());
    const int count = own ? own->count : 0;
    if (count >= ParseInt(SystemValue("InspireForTestBoss", "InspireMaxCount"))) return Say("system_91000017");
    auto row = ConfigManager::Get<InspireMainCfgLoader>()->GetValue(count);
    const Things cost = row ? MoneyIn(row->Cost) : Things();
    if (!cost.empty() && CanPayGold(cost.front().count)) Send(BuyCourageForTrial{});
    else Say("system_91000049");
  }
};
REGISTER(InspireMainPanel);

struct BuybuffPanelManifest {
  WIDGET(TriggerListener, coinInspire);
  WIDGET(Text, coinPrice);
  WIDGET(TriggerListener, goldInspire);
  WIDGET(Text, goldPrice);
  WIDGET(Text, bonus);
  WIDGET(Text, ways);  // what each brings, and how often
};
class BuybuffPanel : public UIBase {
  BuybuffPanelManifest ui;
  enum Currency { Silver, Gold };

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.coinInspire, {this, [this](int, Ref<Node>) { Buy(Silver); }});
    SetBtnClick(ui.goldInspire, {this, [this](int, Ref<Node>) { Buy(Gold); }});
  }
  void OnStart() override { InitPanel(); }
  void Register() override {
    Listen<CloneProps>(SceneNow(), {this, &BuybuffPanel::InitPanel});
    for (const char* purse : {"SilverCoin", "BindGoldCoin", "GoldCoin"})
      Listen(MainPlayer(), purse, {this, &BuybuffPanel::InitPanel});
  }
  void InitPanel() {
    auto silver = ConfigManager::Get<BuyBuffLoader>()->GetConfig(Silver);
    if (silver) SetLanguageTextFormat(ui.ways, "courage_ways", {silver->AddBuff, silver->Num, silver->NumLimit});
    ShowBonus(ui.bonus, 10 * Own().inspired);
    Offer(Silver, ui.coinInspire, ui.coinPrice);
    Offer(Gold, ui.goldInspire, ui.goldPrice);
  }
  static CloneProps Own() { return *CloneProps::Find(SceneNow(), OwnRole()); }
  void Offer(Currency currency, const Ref<TriggerListener>& button, const Ref<Text>& price) {
    auto row = ConfigManager::Get<BuyBuffLoader>()->GetConfig(currency);
    SetActive(button, bool(row));
    if (!row) return;
    SetText(price, row->CapitalValue);
  }
  void Buy(Currency currency) {
    auto row = ConfigManager::Get<BuyBuffLoader>()->GetConfig(currency);
    if (!row) return;
    const CloneProps own = Own();
    if (own.inspired >= row->NumLimit) return Say("system_91000017");
    if (currency == Silver && own.paidWith[Silver] >= row->Num) return Say("system_91000015");
    if (currency == Silver && CountOf(CapitalType::Silver) < row->CapitalValue) return Say("FactionNotice_9");
    if (currency == Gold && !CanPayGold(row->CapitalValue)) return Say("system_91000049");
    Send(BuyCourage{.currency = currency});
  }
};
REGISTER_AS(BuybuffPanel, "BuyBuffPanel");
