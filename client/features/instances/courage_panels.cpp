// To buy courage in an instance: InspireMainPanel, dearer each time, and BuyBuffPanel, for silver or for gold
#include "core/config/system_cfg.h"
#include "kits/instances/clone_text.h"
#include "records/events.h"
#include "records/instances.h"
#include "tables/inspirations.h"
#include "ui/items/spend_on_click.h"
#include "ui/panel.h"

namespace {
Ref<NetObject> SceneNow() { return NetObjectManager::Scene(); }
void ShowBonus(const Ref<Text>& text, int percent) {  // what he has bought here
  SetActive(text, percent > 0);
  SetText(text, GameItemUtil::GetLanguageThenFormat("BossFightPanel_15", {percent}));
}
int64_t OwnRole() { return MainPlayer()->GetPropLong("RGuid"); }
}  // namespace

struct InspireMainPanelManifest {
  WIDGET(TriggerListener, trigger);
  WIDGET(Text, price);
  WIDGET(Text, bonus);
};
class InspireMainPanel : public UIBase {
  InspireMainPanelManifest ui;
  int known = 0;

  void Init() override { ReadManifest(ui); }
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
      Listen(MainPlayer(), purse, {this, &InspireMainPanel::ShowTips}, Hears::WhileShown);
  }
  static int Bonus() {
    const auto own = CloneInspirations::Find(SceneNow(), OwnRole());
    return own ? int(std::lround(own->bonus * 100)) : 0;
  }
  void ShowTips() {
    const auto own = CloneInspirations::Find(SceneNow(), OwnRole());
    const int count = own ? own->count : 0, most = ParseInt(SystemValue("InspireForTestBoss", "InspireMaxCount"));
    ShowBonus(ui.bonus, Bonus());
    auto row = ConfigManager::Get<InspireMainCfgLoader>()->GetValue(count);
    const Things cost = row ? MoneyIn(row->Cost) : Things();
    if (cost.empty()) return;
    SpendOnClick(ui.trigger, ui.price, sameAgain, {GoldFor(cost.front().count)},
        {this, [] { Send(BuyCourageForTrial{}); }},
        count >= most ? GetLanguageText("system_91000017") : "");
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

  void Init() override { ReadManifest(ui); }
  void OnStart() override { InitPanel(); }
  void Register() override {
    Listen<CloneProps>(SceneNow(), {this, &BuybuffPanel::InitPanel});
    for (const char* purse : {"SilverCoin", "BindGoldCoin", "GoldCoin"})
      Listen(MainPlayer(), purse, {this, &BuybuffPanel::InitPanel}, Hears::WhileShown);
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
    const CloneProps own = Own();
    const char* obstacle = own.inspired >= row->NumLimit         ? "system_91000017"
        : currency == Silver && own.paidWith[Silver] >= row->Num ? "system_91000015"
                                                                 : "";
    SpendOnClick(button, price, sameAgain,
        {currency == Silver ? ThingCount(CapitalType::Silver, row->CapitalValue) : GoldFor(row->CapitalValue)},
        {this, [currency] { Send(BuyCourage{.currency = currency}); }},
        *obstacle ? GetLanguageText(obstacle) : "");
  }
};
REGISTER_AS(BuybuffPanel, "BuyBuffPanel");
