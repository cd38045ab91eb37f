// To buy attack boosts in an instance: InspireMainPanel, with rising prices, and BuyBuffPanel, for silver or gold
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
// GoldFor names the thing to pay with for this price, and the player must hold at least the price
// in it.
bool CanPayGold(int64_t price) { return CountOf(GoldFor(price).thing) >= price; }
void Say(const char* key) { GameItemUtil::ShowSystemMessageByLanguage(key); }
}  // namespace

struct InspireMainPanelManifest {
  WIDGET(TriggerListener, trigger);
  WIDGET(TriggerListener, exit);
  WIDGET(SImage, photo, "main/currency/icon");
  WIDGET(Text, price, "main/currency/num");
};
class InspireMainPanel : public UIBase {
  InspireMainPanelManifest ui;
  // The bonus in percent when last looked at; it tells the player's own purchase from other
  // changes of the record.
  int known_ = 0;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.trigger, {this, &InspireMainPanel::ClickTrigger});
    SetBtnClick(ui.exit, {this, [this] { Close(); }});
  }
  void OnStart() override {
    // Taken before any change arrives, so that a bonus bought earlier is not announced as new.
    known_ = Bonus();
    ShowTips();
  }
  void Register() override {
    Listen<CloneInspirations>(SceneNow(), {this, [this] {
      ShowTips();  // the price depends on the number of purchases, which may arrive after the bonus
      // The exchange stores the new bonus and gives back the old. From 10 to 20 it returns 10,
      // which differs, so 20 is announced; with no difference only the price is redrawn.
      if (std::exchange(known_, Bonus()) == Bonus()) return;  // another player has bought it
      GameItemUtil::ShowSystemMessageByLanguage("system_91000101", {Bonus()});
    }});
  }
  static int Bonus() {
    const auto own = CloneInspirations::Find(SceneNow(), OwnRole());
    // Rounded, not cut off, because a product such as 28.9999 must show as 29.
    return own ? int(std::lround(own->bonus * 100)) : 0;
  }
  void ShowTips() {
    const auto own = CloneInspirations::Find(SceneNow(), OwnRole());
    const int count = own ? own->count : 0;
    // The number of purchases so far picks the row, so the price shown is that of the next one:
    // row 0 before the first.
    auto row = ConfigManager::Get<InspireMainCfgLoader>()->GetValue(count);
    const auto cost = row ? Split(row->Cost, ',') : std::vector<std::string_view>();
    // Cost holds the currency and the amount, parted by a comma; with less than that, or no row,
    // the former price stays.
    if (cost.size() < 2) return;
    if (auto capital = ConfigManager::Get<CapitalCfgLoader>()->GetValue(ParseInt(cost[0])))
      SetPhoto(ui.photo, capital->Photo);
    SetText(ui.price, cost[1]);
  }
  void ClickTrigger() {
    const auto own = CloneInspirations::Find(SceneNow(), OwnRole());
    // Counted again on the click, since a purchase may have arrived after the price was drawn.
    const int count = own ? own->count : 0;
    if (count >= ParseInt(SystemValue("InspireForTestBoss", "InspireMaxCount"))) return Say("system_91000017");
    auto row = ConfigManager::Get<InspireMainCfgLoader>()->GetValue(count);
    const Things cost = row ? MoneyIn(row->Cost) : Things();
    // A missing row gives an empty cost and ends in the same message as too little gold.
    if (!cost.empty() && CanPayGold(cost.front().count)) Send(BuyCourageForTrial{});
    else Say("system_91000049");
  }
};
REGISTER(InspireMainPanel);

class BuybuffPanel : public UIBase {
  FIELD(Ref<Node>, coinInspire);  // `coinInspire` and `goldInspire` are the two ways to pay, each with a "Label"
  FIELD(Ref<Node>, goldInspire);
  HANDLER(OnInspire);
  HANDLER(OnCancel);
  // The values are at once the keys of the BuyBuff table, the index into paidWith and the currency
  // sent to the server, so their order must not change.
  enum Currency { Silver, Gold };

  void OnStart() override {
    ShowPrice(Silver, coinInspire, "BuybuffPanel_2");
    ShowPrice(Gold, goldInspire, "BuybuffPanel_3");
  }
  void Register() override {
    Listen<CourageBought>({this, [this](const CourageBought& told) {
      const auto gold = RowOf(Gold);
      const auto own = CloneProps::Find(SceneNow(), OwnRole());
      // The gold row's limit on all boosts decides for both currencies; below it the panel stays
      // open for another purchase.
      if (told.result == CourageBought::Bought && gold && own && own->inspired >= gold->NumLimit) Close();
    }});
  }
  static Row<BuyBuffCfg> RowOf(int currency) { return ConfigManager::Get<BuyBuffLoader>()->GetConfig(currency); }
  static void ShowPrice(Currency currency, const Ref<Node>& way, std::string_view key) {
    // Without a row for the currency the label keeps its text.
    if (const auto row = RowOf(currency)) SetLanguageTextFormat({way, "Label"}, key, {row->CapitalValue});
  }
  void OnInspire() {
    const auto toggles = node->GetAllBelow<Toggle>();
    const auto chosen = std::ranges::find_if(toggles, [](auto& toggle) -> bool { return toggle->isOn; });
    // With no way to pay chosen, the click does nothing.
    if (chosen == toggles.end()) return;
    const int currency = KeyOf(*chosen);
    const auto row = RowOf(currency);
    if (!row) return;
    const CloneProps own = *CloneProps::Find(SceneNow(), OwnRole());
    const bool isAlone = CloneProps::Of(SceneNow()).Count() == 1;  // with several players the server checks the limit
    if (isAlone && own.inspired >= row->NumLimit) return Say("system_91000017");
    if (currency == Gold && !CanPayGold(row->CapitalValue)) return Say("system_91000049");
    // Silver has a limit of its own, Num, besides the limit on all boosts. Once it is reached the
    // choice moves to gold, but nothing is bought until the player clicks again.
    if (currency == Silver && own.paidWith[Silver] >= row->Num) {
      Say("system_91000015");
      if (auto gold = goldInspire ? goldInspire->GetBelow<Toggle>() : nullptr) gold->isOn = true;
      return;
    }
    if (currency == Silver && MainPlayer()->Get(prop::SilverCoin) < row->CapitalValue) return Say("FactionNotice_9");
    // The panel changes nothing itself; the outcome comes back as CourageBought, which may close
    // it.
    Send(BuyCourage{.currency = currency});
  }
  void OnCancel() { Close(); }
};
REGISTER_AS(BuybuffPanel, "BuyBuffPanel");
