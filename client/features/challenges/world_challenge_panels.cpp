// The fight of all players against one boss: the ranking by damage (WorldChallengePanel), and attack boosts for sale.
#include "core/config/system_cfg.h"
#include "core/texts/markup.h"
#include "net/server_time_manager.h"
#include "records/challenges.h"
#include "records/events.h"
#include "records/scenes.h"
#include "tables/challenges.h"
#include "tables/items.h"
#include "tables/rules.h"
#include "ui/items/consume_helper.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/motion/simple_tween.h"
#include "ui/panel.h"
#include "ui/text/time_left.h"

namespace {
// The scene is looked up on each call instead of being kept in a field, so the code below reads
// the records of the scene that is current at that moment.
Ref<NetObject> SceneNow() { return NetObjectManager::Scene(); }
// The boosts are rows of a record on the scene, one row with a role and a count. A player without
// a row has bought nothing yet, which counts as 0.
int OwnCourage() {
  const auto own = WorldChallengeCourage::Find(SceneNow(), MainPlayer()->Get(prop::RGuid));
  return own ? own->count : 0;
}
// The limit comes from the system settings as text and is parsed on each call. Both panels compare
// with it, so the reminder and the purchase stop at the same count.
int MostCourage() { return ParseInt(SystemValue("WorldChallenge", "InspireMaxCount")); }
}  // namespace

struct WorldChallengePanelCellManifest {
  WIDGET(Text, rankNum);
  WIDGET(Text, name);
  WIDGET(Text, damage);
};
class WorldChallengePanelCell : public CellOf<WorldChallengePanelCellManifest> {};
REGISTER(WorldChallengePanelCell);

struct WorldChallengePanelManifest {
  WIDGET(TriggerListener, exitBtn);
  WIDGET(TriggerListener, inspireBtn);
  WIDGET(Text, countDown);
  WIDGET(LoopVerticalScrollView, rankLVSV, WorldChallengePanelCell);
  WIDGET(SimpleTween, m_inspireTween);
};

// Shown during the fight: the player's own row, the best five, and the time left today.
class WorldChallengePanel : public UIBase {
  WorldChallengePanelManifest ui;
  static constexpr int Best = 5;
  // DrawAttention sets this and uses it as its loop condition. OnCourage clears it, which ends the
  // loop at its next check.
  bool canBuyCourage_ = false;  // the player can buy more attack boosts

  void Init() override {
    ReadManifest(ui);
    ui.rankLVSV->SetHandler({this, &WorldChallengePanel::ShowRow});
    SetBtnClick(ui.inspireBtn, {this, [] { OpenPanel("WorldChallengeInspirePanel"); }});
    // Leaving needs a confirmation: the command is sent from the first callback of the message,
    // and the second one is empty.
    SetBtnClick(ui.exitBtn, {this, [this] {
      GameItemUtil::CommonMessage({this, [] { Send(LeaveInstance{}); }}, {}, GetLanguageText("system_91000269"));
    }});
  }
  // The finish time is a time of day, so it is added to midnight of the server's date. With a
  // finish time of 20:30 the countdown ends today at 20:30. If the scene has no event, or the
  // event has no fixed times, the end is midnight at the start of today, which is already past.
  void OnStart() override {
    const Ref<RuleCfg> event = FindRule(SceneNow()->Get(prop::EventID));
    const DateTime today = ServerTimeManager::GetCurrDateTime().Date();
    const bool hasEnd = event && !event->Times().FixTimes.empty();
    ShowTimeLeft(ui.countDown, hasEnd ? today + event->Times().FixTimes[0].FinishTime : today);
    // The old routine is stopped first, so that a second start of the panel doesn't leave two
    // loops playing the same tween.
    StopRoutine("attention");
    StartRoutine(DrawAttention(), "attention");
    // Cell 0 is the player's own row and cells 1 to 5 are the best five, which makes six. ShowRow
    // relies on this layout.
    ui.rankLVSV->Resume(1 + Best);
  }
  void Register() override {
    Listen<WorldChallengeRank>(SceneNow(),
        NetObject::RecordCallback{
            this, [this](Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes, int row, int, const Variant&) {
      // A change in the first five rows can alter what several cells show, so the whole list is
      // redrawn. Further down, a row matters only if it is the player's own, and then cell 0 is
      // enough. A change in row 7 for another player draws nothing.
      if (row < Best) ui.rankLVSV->Refresh();
      else if (WorldChallengeRank::Of(SceneNow())[row].name == OwnName()) ui.rankLVSV->Change(0);
    }});
    Listen<WorldChallengeCourage>(SceneNow(),
        NetObject::RecordCallback{
            this, [this](Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes, int row, int, const Variant&) {
      OnCourage(WorldChallengeCourage::Of(SceneNow())[row]);
    }});
  }
  // The record holds the boosts of other players too, so the role is compared first. The flag is
  // only cleared here; it becomes true again when DrawAttention starts.
  void OnCourage(const WorldChallengeCourage& changed) {
    if (changed.role == MainPlayer()->Get(prop::RGuid) && changed.count >= MostCourage()) canBuyCourage_ = false;
  }
  void OnClose() override { StopRoutine("attention"); }
  static std::string OwnName() { return MainPlayer()->Get(prop::Name); }

  // Draws attention to the boost button every five seconds. The flag is set before the first wait,
  // so a purchase that reaches the limit during this wait ends the routine before the tween has
  // played at all.
  Routine DrawAttention() {
    canBuyCourage_ = true;
    co_await Seconds(5);
    while (canBuyCourage_) {
      ui.m_inspireTween->Play();
      co_await Seconds(5);
    }
  }
  // Cell 0 looks up the player by name, and the other cells map straight to ranking rows: cell 3
  // shows row 2, which is place 3. A negative row means that the player isn't in the ranking. A
  // row past the end means that fewer than five players are ranked.
  void ShowRow(Ref<LoopViewPoolCell> cell, int index) {
    constexpr Color own{0, 1, 0}, others{1, 1, 1};
    auto& its = cell.As<WorldChallengePanelCell>()->ui;
    const auto ranks = WorldChallengeRank::Of(SceneNow());
    const int row = index == 0 ? ranks.IndexOf(&WorldChallengeRank::name, OwnName()) : index - 1;
    const bool isKnown = row >= 0 && row < ranks.Count();
    // The best places keep their numbers even while nobody holds them, with "-" for name and
    // damage. The own row shows "-" as its place until the player is ranked, but has the name from
    // the start.
    SetText(its.rankNum, index > 0 || isKnown ? std::to_string(row + 1) : "-");
    SetText(its.name, index == 0 ? PlainText(OwnName()) : isKnown ? PlainText(ranks[row].name) : "-");
    SetText(its.damage, isKnown ? GameItemUtil::FormatMoneyToString(ranks[row].damage, 1) : "-");
    // Both colors are set explicitly, so a cell that showed the own row before doesn't stay green
    // when it shows another one.
    for (const Ref<Text>& text : {its.rankNum, its.name, its.damage}) SetTextColor(text, index == 0 ? own : others);
  }
};
REGISTER(WorldChallengePanel);

struct WorldChallengeInspirePanelManifest {
  WIDGET(TriggerListener, inspireBtn);
  WIDGET(TriggerListener, exitBtn);
  WIDGET(SImage, capitalIcon);
  WIDGET(Text, capitalNum);
};

// Sells attack boosts. Each purchase costs more. The player pays with bound gold if there is enough, otherwise with
// gold.
class WorldChallengeInspirePanel : public UIBase {
  WorldChallengeInspirePanelManifest ui;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.inspireBtn, {this, &WorldChallengeInspirePanel::ClickInspire});
    SetBtnClick(ui.exitBtn, {this, [] { ClosePanel("WorldChallengeInspirePanel"); }});
  }
  void OnStart() override { ShowCost(); }
  void Register() override {
    Listen<WorldChallengeCourage>(SceneNow(),
        NetObject::RecordCallback{
            this, [this](Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes, int row, int, const Variant&) {
      const WorldChallengeCourage changed = WorldChallengeCourage::Of(SceneNow())[row];
      // Purchases by other players change the same record. Without this check their boosts would
      // bring up the message here as well.
      if (changed.role != MainPlayer()->Get(prop::RGuid)) return;
      ShowCost();
      GameItemUtil::ShowSystemMessageByLanguage("system_91000016", {Bonus(changed.count)});
    }});
  }
  // Each boost is shown as 10 percent, and the text gives the total: three boosts make "30%".
  static std::string Bonus(int count) { return std::to_string(10 * count) + "%"; }
  // The table is keyed by the number of boosts already bought, so row 2 holds the price of the
  // third one. Without a row or a cost the method returns early, and the icon and number stay as
  // they were.
  void ShowCost() {
    auto row = ConfigManager::Get<InspireWorldChallengeCfgLoader>()->GetValue(OwnCourage());
    const Things cost = row ? MoneyIn(row->Cost) : Things();
    if (cost.empty()) return;
    SetPhoto(ui.capitalIcon, GameItemUtil::GetItemPhoto(cost.front().thing));
    SetText(ui.capitalNum, cost.front().count);
  }
  // The limit is checked first, so that a player with all boosts gets that message and not the one
  // about money. GoldFor picks the currency for the amount, and the balance of that same currency
  // is then compared with the price. A missing price ends in the same message as too little gold.
  // Nothing on the panel changes here; the listener in Register does that once the record has the
  // new count.
  void ClickInspire() {
    const int count = OwnCourage();
    if (count >= MostCourage()) return GameItemUtil::ShowSystemMessageByLanguage("system_91000017");
    auto row = ConfigManager::Get<InspireWorldChallengeCfgLoader>()->GetValue(count);
    const Things cost = row ? MoneyIn(row->Cost) : Things();
    if (!cost.empty() && CountOf(GoldFor(cost.front().count).thing) >= cost.front().count) Send(BuyCourageAgainstOne{});
    else GameItemUtil::ShowSystemMessageByLanguage("system_91000049");
  }
};
REGISTER(WorldChallengeInspirePanel);
