// The battle of two camps: the current points and the next reward, the ranking, the rewards for places, and the result.
#include "core/texts/numbers.h"
#include "net/server_time_manager.h"
#include "properties/contests.h"
#include "records/contests.h"
#include "records/scenes.h"
#include "tables/contests.h"
#include "tables/drops.h"
#include "tables/event_prizes.h"
#include "tables/formula_parser.h"
#include "tables/items.h"
#include "tables/named.h"
#include "tables/task_steps.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/panel.h"
#include "ui/text/time_left.h"
#include "ui/widgets/node_looks.h"

namespace {
constexpr int red_camp = 4, blue_camp = 5;
Ref<NetObject> BattleNow() { return NetObjectManager::Scene(); }
// 0: the player isn't in the ranking.
int OwnPlace() { return XianmoRank::Of(BattleNow()).IndexOf(MainPlayer()->Get(prop::Name)) + 1; }
void LeaveBattle() { Send(LeaveInstance{}); }

// Rewards in slots named "0", "1", "2". A tap on a slot, or on a picture in it, opens the item's tips.
class NumberedPrizes {
 public:
  // Has to run before the first Add, because it sets the row that Add fills. It also hides the
  // slots of the rewards shown before.
  void Clear(const Ref<Rect>& row) {
    row_ = row->node;
    things_.clear();
    ShowNumbered(row_, "{0}", 0);
  }
  void Add(int thing, const std::string& count) {
    if (!GameItemUtil::GetItemMainCfg(thing)) return;
    // Asks for one slot more than there are items: with two items kept it shows three slots, and
    // the last one, "2", takes the new item.
    const auto slots = ShowNumbered(row_, "{0}", int(things_.size()) + 1);
    if (slots.empty()) return;
    FillSlot({slots.back(), "icon", "bg1", "bg2", "num"}, thing, count);
    // Items without a configuration or a slot never get here, so the index in `things_` stays
    // equal to the slot's name, on which Tell relies.
    things_.push_back(thing);
  }
  void Tell(const Ref<Node>& tapped) const {
    // A negative key becomes a huge number through the cast and fails the comparison like any
    // other number beyond the list.
    const auto place = size_t(KeyOf(tapped));
    if (place < things_.size()) TipsUtil::OnlyShowTipsByID(things_[place]);
  }

 private:
  Ref<Node> row_;
  std::vector<int> things_;
};
}  // namespace

struct FairyMagicCombatPanelManifest {
  WIDGET(TriggerListener, m_escBtn);
  WIDGET(TriggerListener, m_ranking_reward);
  WIDGET(TriggerListener, m_integral_ranking);
  WIDGET(Slider, m_slider);
  WIDGET(Text, m_red_integral);
  WIDGET(Text, m_blue_integral);
  WIDGET(Text, m_kill_text);
  WIDGET(Text, m_dead_text);
  WIDGET(Text, m_ranking_text);
  WIDGET(Text, m_integral_text);
  WIDGET(Text, m_auto_get);  // the points for the next reward
  WIDGET(Rect, m_award);  // that reward
  WIDGET(Rect, m_award_get_end);
  WIDGET(Rect, countGo);  // contains the text "count"
};
// The screen during the battle. Changes in the ranking redraw the points of both camps and the
// player's own values, changes of three player properties redraw the next reward, and OnUpdate
// runs the countdown.
class FairyMagicCombatPanel : public UIBase {
  HANDLER(RewardItemClick);
  FairyMagicCombatPanelManifest ui;
  Ref<NetObject> player_;
  NumberedPrizes prizes_;
  // The points of the reward on show, set by ShowNextPrize. It keeps its last value when no
  // further reward exists.
  int curShowAutoScore_ = 0;
  int64_t duration_ = 0;  // the battle's duration in seconds

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_escBtn, {this, &LeaveBattle});
    SetBtnClick(ui.m_ranking_reward, {this, [] { OpenPanel("FairyMagicRankAwardPanel"); }});
    SetBtnClick(ui.m_integral_ranking, {this, [] { OpenPanel("FairyTheRankingPanel"); }});
  }
  void OnStart() override {
    // Comes first, because ShowNextPrize reads the player's properties through it.
    player_ = MainPlayer();
    SetActive(ui.countGo, false);
    ShowBattle();
    ShowNextPrize();
    const Ref<RuleCfg> event = FindRule(BattleNow()->Get(prop::EventID));
    duration_ = event ? event->Int("ExecuteTime") : 0;
  }
  void Register() override {
    Listen<XianmoRank>(BattleNow(), {this, &FairyMagicCombatPanel::OnRank});
    // The first two values choose the next reward, and the level goes into its experience, so a
    // change of any of them can make the shown reward outdated.
    for (const char* value : {"FairyAutoScore", "RuneSchedule", "Level"})
      Listen(player_, value, {this, &FairyMagicCombatPanel::ShowNextPrize});
  }
  void OnRank(
      Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int row, int column, const Variant&) {
    // After a removal `row` no longer stands for the changed entry, so it must not be used to read
    // the ranking below.
    if (change == NetObjectRecordChangeTypes::RemoveRow) return;
    ShowBattle();
    // Kills, deaths and other columns only need the redraw above; a claim can follow only from a
    // change of points.
    if (column != XianmoRank::Column(&XianmoRank::score)) return;
    const int score = XianmoRank::Of(BattleNow())[row].score;
    if (score >= player_->Get(prop::FairyAutoScore) && score >= curShowAutoScore_) Send(ClaimShorePrize());
  }
  void OnUpdate() override {
    const int64_t left = duration_ - (ServerTimeManager::GetServerTime() - BattleNow()->Get(prop::StartTime)) / 1000;
    // The countdown stays hidden for the first minute: with a duration of 600 seconds it appears
    // at 539 left, and it disappears again when less than 1 is left.
    if (left < duration_ - 60) SetActive(ui.countGo, left >= 1);
    const WidgetOf<Text> count(ui.countGo->node, "count");
    // Exactly 60 seconds still count as seconds, while 61 are shown as 1 and 1.
    if (left > 60) SetText(count, GameItemUtil::GetLanguageThenFormat("PVPshuiyuPanel_21", {left / 60, left % 60}));
    else if (left >= 1) SetText(count, GameItemUtil::GetLanguageThenFormat("PVPshuiyuPanel_22", {left}));
  }

  void ShowBattle() {
    const auto ranks = XianmoRank::Of(BattleNow());
    // With an empty ranking the texts and the slider keep what they showed before.
    if (ranks.Count() == 0) return;
    // The sums start from the two values kept in the scene, and the points of the listed players
    // are added to them by camp.
    int64_t red = BattleNow()->Get(prop::RedLeaveScore), blue = BattleNow()->Get(prop::BlueLeaveScore);
    for (const XianmoRank& each : ranks) {
      if (each.camp == red_camp) red += each.score;
      if (each.camp == blue_camp) blue += each.score;
    }
    // A player who isn't listed gets a default row, which avoids reading the ranking at index -1.
    const XianmoRank own = OwnPlace() > 0 ? ranks[OwnPlace() - 1] : XianmoRank();
    SetText(ui.m_ranking_text, OwnPlace());
    SetText(ui.m_kill_text, own.kills);
    SetText(ui.m_dead_text, own.deaths);
    SetText(ui.m_integral_text, own.score);
    SetText(ui.m_red_integral, red);
    SetText(ui.m_blue_integral, blue);
    // The slider shows the red share: 30 red and 90 blue points give 0.25. Without any points it
    // stands in the middle, which also avoids a division by zero.
    SetSlider(ui.m_slider, red + blue == 0 ? 0.5f : float(red) / float(red + blue));
  }
  void ShowNextPrize() {
    const auto next = ConfigManager::Get<XianmoPrizeCfgLoader>()->NextAfter(
        player_->Get(prop::FairyAutoScore), player_->Get(prop::RuneSchedule));
    // Cleared before the early return below, so no old reward can be tapped once there is no next
    // one.
    prizes_.Clear(ui.m_award);
    SetActive(ui.m_award, bool(next));
    SetActive(ui.m_auto_get, bool(next));
    SetActive(ui.m_award_get_end, !next);
    if (!next) return;
    curShowAutoScore_ = next->Score;
    SetText(ui.m_auto_get, GameItemUtil::GetLanguageThenFormat("xianmoprize_score", {next->Score}));
    if (const auto items = ConfigManager::Get<CommonEventDropCfgLoader>()->GetDropItems(next->CommonDropID))
      for (const DropItem& item : *items) prizes_.Add(item.ItemID, std::to_string(item.Count));
    // The amount isn't fixed in the table: a formula chosen by the reward's ExpID and the player's
    // level is calculated for this player. It is added after the items and so takes the slot
    // behind them.
    const float experience = FormulaParserManager::CalcFormula(
        player_, ConfigManager::Get<AllocationExpCfgLoader>()->GetFormula(next->ExpID, player_->Get(prop::Level)));
    prizes_.Add(Named::Experience, GameItemUtil::FormatMoneyToString(int64_t(experience), 0));
  }
  void RewardItemClick(int, Ref<Node> picture) { prizes_.Tell(picture); }
};
REGISTER(FairyMagicCombatPanel);

struct FairyRankCellManifest {
  WIDGET(Text, rankText);
  WIDGET(Text, nameText);
  WIDGET(Text, campText);
  WIDGET(Text, killText);
  WIDGET(Text, deadText);
  WIDGET(Text, linkKillMostText);
  WIDGET(Text, scoreText);
  WIDGET(Text, fightpowerText);
};
class FairyRankCell : public CellOf<FairyRankCellManifest> {};
REGISTER(FairyRankCell);

struct FairyTheRankingPanelManifest {
  WIDGET(LoopScrollView, scrollviewRank, FairyRankCell);
  WIDGET(TriggerListener, m_confirmBtn);
  WIDGET(Text, selfrankText);
  WIDGET(Text, selfnameText);
  WIDGET(Text, selfcampText);
  WIDGET(Text, selfkillText);
  WIDGET(Text, selfdeadText);
  WIDGET(Text, selflinkKillMostText);
  WIDGET(Text, selfscoreText);
  WIDGET(Text, selffightpowerText);
};
// The full ranking, with the player's own row shown separately. It keeps no copy: cells and own
// row read the scene's record each time they are drawn.
class FairyTheRankingPanel : public UIBase {
  FairyTheRankingPanelManifest ui;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_confirmBtn, {this, [] { DestroyPanel("FairyTheRankingPanel"); }});
    ui.scrollviewRank->SetHandler({this, [](Ref<LoopViewPoolCell> cell, int index) {
      const auto ranks = XianmoRank::Of(BattleNow());
      const auto& its = cell.As<FairyRankCell>()->ui;
      // The ranking may have become shorter since the list was last resumed, so a cell beyond its
      // end is hidden instead of reading a missing row.
      SetActive(cell, index < ranks.Count());
      if (index < ranks.Count())
        Show(index + 1, ranks[index],
            {its.rankText, its.nameText, its.campText, its.killText, its.deadText, its.linkKillMostText, its.scoreText,
                its.fightpowerText});
    }});
  }
  void OnStart() override {
    ui.scrollviewRank->Resume(XianmoRank::Of(BattleNow()).Count());
    ShowOwn();
  }
  void Register() override {
    Listen<XianmoRank>(BattleNow(), {this, [this] {
      ui.scrollviewRank->ResumeInPlace(XianmoRank::Of(BattleNow()).Count());
      ShowOwn();
    }});
  }
  void ShowOwn() {  // keeps the last values if the player is no longer listed
    if (const int place = OwnPlace(); place > 0)
      Show(place, XianmoRank::Of(BattleNow())[place - 1],
          {ui.selfrankText, ui.selfnameText, ui.selfcampText, ui.selfkillText, ui.selfdeadText, ui.selflinkKillMostText,
              ui.selfscoreText, ui.selffightpowerText});
  }
  // Shared by the list's cells and the player's own row. Texts and values are paired by position,
  // so both callers must pass the eight texts in exactly the order of `values`.
  static void Show(int place, const XianmoRank& row, const std::array<Ref<Text>, 8>& texts) {
    const Variant values[] = {place, PlainText(row.name),
        GameItemUtil::GetLanguage(Format("fairy_camp_{0}", {row.camp})), row.kills, row.deaths, row.mostInARow,
        row.score, row.fightPower};
    for (size_t i = 0; i < texts.size(); ++i) SetText(texts[i], values[i]);
  }
};
REGISTER(FairyTheRankingPanel);

struct FairyRewardCellManifest {
  WIDGET(SImage, rankImage);
  WIDGET(Text, rankText);
  WIDGET(Rect, award);  // "item_0" and so on
};
class FairyRewardCell : public CellOf<FairyRewardCellManifest> {
 public:
  // Cells are used again for other bands, so all reward slots are hidden first; ShowBand then
  // shows just as many as it fills.
  void Reset() override {
    ShowNumbered(ui.award, "item_{0}", 0);
    CellOf::Reset();
  }
};
REGISTER(FairyRewardCell);

struct FairyMagicRankAwardPanelManifest {
  WIDGET(LoopScrollView, scrollviewReward, FairyRewardCell);
  WIDGET(TriggerListener, m_escBtn);
};
// Lists the rewards for places, one cell for each band of places. OnStart prepares the bands,
// ShowBand draws one and records which item lies in which slot, and OnClickEvent uses that record
// to open the tips.
class FairyMagicRankAwardPanel : public UIBase {
  HANDLER(OnClickEvent);
  struct FairyRankAwardInfo {
    std::string rank_content;
    std::vector<DropItem> list;
  };
  FairyMagicRankAwardPanelManifest ui;
  std::vector<FairyRankAwardInfo> fairyRankAwardInfoList_;
  std::map<int, std::map<std::string, int>> rankItemIdDic_;  // items by place and slot

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_escBtn, {this, [] { ClosePanel("FairyMagicRankAwardPanel"); }});
    ui.scrollviewReward->SetHandler({this, &FairyMagicRankAwardPanel::ShowBand});
  }
  void OnStart() override {
    fairyRankAwardInfoList_.clear();
    rankItemIdDic_.clear();
    // The first place that no band has covered yet. Each key is the last place of its band: keys
    // 1, 2, 3 and 10 give "1", "2", "3" and "4-10". This needs the keys in ascending order.
    int expected = 1;
    for (auto& [last, prize] : RuleUtils::GetFairyMailPrize()) {
      const std::string places = expected == last ? std::to_string(last) : Format("{0}-{1}", {expected, last});
      // A key below the expected place has no range to name, so its text stays empty: a first key
      // of 0 is less than 1, and the next band still starts at 1.
      fairyRankAwardInfoList_.push_back(
          {expected > last ? "" : GameItemUtil::GetLanguageThenFormat("xianmoprize_rank", {places}), prize});
      expected = last + 1;
    }
    ui.scrollviewReward->Resume(int(fairyRankAwardInfoList_.size()));
  }
  void ShowBand(Ref<LoopViewPoolCell> cell, int index) {
    SetActive(cell, index < int(fairyRankAwardInfoList_.size()));
    if (index >= int(fairyRankAwardInfoList_.size())) return;
    const FairyRankAwardInfo& band = fairyRankAwardInfoList_[size_t(index)];
    const auto& its = cell.As<FairyRewardCell>()->ui;
    cell->Reset();
    SetText(its.rankText, band.rank_content);
    // The first two bands have pictures of their own; the third and all later ones share number 3.
    SetPhoto(its.rankImage, Format("xianmo_rank_{0}", {std::min(index + 1, 3)}));
    // The name is the same number that `rankItemIdDic_` uses as its key, counted from 1, so the
    // cell can be matched with its items.
    cell->node->name = std::to_string(index + 1);
    Things prizes;
    prizes.Add(band.list);
    std::map<std::string, int> slots;
    for (const auto& [thing, count] : prizes) {
      if (!GameItemUtil::GetItemMainCfg(thing)) continue;
      // The size of `slots` counts the items placed so far, so unknown items leave no gap. When no
      // slot is returned, the remaining items are left out.
      const auto places = ShowNumbered(its.award, "item_{0}", int(slots.size()) + 1);
      if (places.empty()) break;
      FillSlot({places.back(), "icon", "bg", "frame", "value"}, thing, count);
      slots[places.back()->name] = thing;
    }
    // Replaces the whole entry, so drawing a band again leaves no items from the earlier drawing.
    rankItemIdDic_[index + 1] = slots;
  }
  void OnClickEvent(int, Ref<Node> slot) {
    // An unknown key creates an empty entry here, in which nothing is found, so the tap does
    // nothing.
    const auto& slots = rankItemIdDic_[KeyOf(slot)];
    if (const auto thing = FindAround(slots, slot); thing != slots.end()) TipsUtil::OnlyShowTipsByID(thing->second);
  }
};
REGISTER(FairyMagicRankAwardPanel);

struct FairyMagicPersonalSettlementPanelManifest {
  WIDGET(TriggerListener, m_escBtn);  // contains the text "time"
  WIDGET(TriggerListener, m_seeRank);
  WIDGET(Text, m_self_rank);
  WIDGET(Rect, dropList);
};
// The player's own result after the battle. Place and rewards are worked out here from the scene's
// ranking, so that record must still be there when the panel opens.
class FairyMagicPersonalSettlementPanel : public UIBase {
  using UIBase::Init;
  OPERATION(Init);
  HANDLER(RewardItemClick);
  FairyMagicPersonalSettlementPanelManifest ui;
  NumberedPrizes prizes_;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_escBtn, {this, &LeaveBattle});
    SetBtnClick(ui.m_seeRank, {this, [] { OpenPanel("FairyTheRankingPanel"); }});
  }
  void OnStart() override { prizes_.Clear(ui.dropList); }
  // Takes the time when the scene ends; further arguments are ignored, because the rules have the rewards.
  void Init(QuickVarList& args) {
    const auto [finish] = ArgumentsAs<int64_t>(args);
    // Without an end time the button shows no countdown.
    if (finish > 0)
      ShowTimeLeft({ui.m_escBtn->node, "time"}, finish, {.form = TimeForm::Seconds, .text = "stringui_71"});
    // Shows 0 if the player isn't in the ranking.
    SetText(ui.m_self_rank, OwnPlace());
    Things prizes;
    prizes.Add(RuleUtils::GetFairyMailRankPrize(OwnPlace()));
    // Cleared here as well as in OnStart, so a further call replaces the rewards instead of adding
    // to them.
    prizes_.Clear(ui.dropList);
    for (const auto& [thing, count] : prizes) prizes_.Add(thing, std::to_string(count));
  }
  void RewardItemClick(int, Ref<Node> picture) { prizes_.Tell(picture); }
};
REGISTER(FairyMagicPersonalSettlementPanel);
