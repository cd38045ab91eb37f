// To buy courage in an instance: InspireMainPanel, dearer each time, and BuyBuffPanel, for silver or for gold
#include "core/config/system_cfg.h"
#include "kits/instances/clone_text.h"
#include "platform/widgets/toggle.h"
#include "records/events.h"
#include "records/instances.h"
#include "tables/inspirations.h"
#include "ui/items/consume_helper.h"
#include "ui/panel.h"

namespace {
Ref<NetObject> SceneNow() { return NetObjectManager::Scene(); }
int64_t OwnRole() { return MainPlayer()->Get(prop::RGuid); }
bool CanPayGold(int64_t price) { return CountOf(GoldFor(price).thing) >= price; }
void Say(const char* key) { GameItemUtil::ShowSystemMessageByLanguage(key); }
}  // namespace

struct InspireMainPanelManifest {
  WIDGET(TriggerListener, trigger);
  WIDGET(SImage, currency);
  WIDGET(Text, price);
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
    auto row = ConfigManager::Get<InspireMainCfgLoader>()->GetValue(count);
    const auto cost = row ? Split(row->Cost, ',') : std::vector<std::string_view>();
    if (cost.size() < 2) return;
    if (auto capital = ConfigManager::Get<CapitalCfgLoader>()->GetValue(ParseInt(cost[0])))
      SetPhoto(ui.currency, capital->Photo);
    SetText(ui.price, cost[1]);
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
  WIDGET(Toggle, silver, "0");  // what he pays with: the names of their nodes are the currencies
  WIDGET(Toggle, gold, "1");
  WIDGET(Text, coinInspire);
  WIDGET(Text, goldInspire);
};
class BuybuffPanel : public UIBase {
  HANDLER(OnInspire);
  BuybuffPanelManifest ui;
  enum Currency { Silver, Gold };

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    ShowPrice(Silver, ui.coinInspire, "BuybuffPanel_2");
    ShowPrice(Gold, ui.goldInspire, "BuybuffPanel_3");
  }
  void Register() override {
    Listen<CourageBought>({this, [this](const CourageBought& told) {
      const auto gold = RowOf(Gold);
      const auto own = CloneProps::Find(SceneNow(), OwnRole());
      if (told.result == CourageBought::Bought && gold && own && own->inspired >= gold->NumLimit) Close();
    }});
  }
  static Row<BuyBuffCfg> RowOf(int currency) { return ConfigManager::Get<BuyBuffLoader>()->GetConfig(currency); }
  static void ShowPrice(Currency currency, const Ref<Text>& text, std::string_view key) {
    if (const auto row = RowOf(currency)) SetLanguageTextFormat(text, key, {row->CapitalValue});
  }
  void OnInspire() {
    if (!ui.silver->isOn && !ui.gold->isOn) return;
    const Currency currency = ui.silver->isOn ? Silver : Gold;
    const auto row = RowOf(currency);
    if (!row) return;
    const auto all = CloneProps::Of(SceneNow());  // with others there, the server knows who has bought what
    const CloneProps own = all.Count() == 1 ? all[0] : CloneProps();
    if (own.inspired >= row->NumLimit) return Say("system_91000017");
    if (currency == Gold) {
      if (!CanPayGold(row->CapitalValue)) return Say("system_91000049");
    } else if (own.paidWith[Silver] >= row->Num) {
      Say("system_91000015");
      ui.gold->isOn = true;
      return;
    } else if (CountOf(CapitalType::Silver) < row->CapitalValue) {
      return Say("FactionNotice_9");
    }
    Send(BuyCourage{.currency = currency});
  }
};
REGISTER_AS(BuybuffPanel, "BuyBuffPanel");
