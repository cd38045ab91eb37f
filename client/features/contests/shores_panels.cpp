// The battle of two camps: how it stands and what the next points bring, who has done what, what the places bring, and
// the end.
#include "core/texts/numbers.h"
#include "net/server_time_manager.h"
#include "properties/contests.h"
#include "records/contests.h"
#include "records/scenes.h"
#include "tables/contests.h"
#include "tables/drops.h"
#include "tables/event_prizes.h"
#include "tables/items.h"
#include "tables/named.h"
#include "ui/items/item_slot.h"
#include "ui/lists/list_rows.h"
#include "ui/panel.h"
#include "ui/text/time_left.h"

namespace {
constexpr int red_camp = 4, blue_camp = 5;
Ref<NetObject> BattleNow() { return NetObjectManager::Scene(); }
std::string OwnName() { return MainPlayer()->Get(prop::Name); }
struct Camps {
  int64_t red, blue;
};
Camps PointsOfCamps() {
  Camps points{BattleNow()->Get(prop::RedLeaveScore), BattleNow()->Get(prop::BlueLeaveScore)};
  for (const XianmoRank& each : XianmoRank::Of(BattleNow()))
    if (each.camp == red_camp || each.camp == blue_camp)
      (each.camp == red_camp ? points.red : points.blue) += each.score;
  return points;
}
void LeaveBattle() { Send(LeaveInstance{}); }
Things AddedUp(const Things& drops) {  // what stands there twice is added up
  Things things;
  things.Add(drops);
  return things;
}
}  // namespace

struct FairyMagicCombatPanelManifest {
  WIDGET(TriggerListener, m_escBtn);
  WIDGET(Slider, m_slider);
  WIDGET(Text, m_red_integral);
  WIDGET(Text, m_blue_integral);
  WIDGET(Text, m_kill_text);
  WIDGET(Text, m_dead_text);
  WIDGET(Text, m_ranking_text);
  WIDGET(Text, m_integral_text);
  WIDGET(Text, m_auto_get);        // which points are next,
  WIDGET(Rect, m_award);           // and what they bring
  WIDGET(Rect, m_award_get_end);
  WIDGET(Text, count);
};
class FairyMagicCombatPanel : public UIBase {
  FairyMagicCombatPanelManifest ui;
  int curShowAutoScore = 0;  // 0: there is nothing more to reach

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_escBtn, {this, [](int, Ref<Node>) { LeaveBattle(); }});
  }
  void OnStart() override {
    ShowBattle();
    ShowNextPrize();
    const Ref<RuleCfg> event = FindRule(BattleNow()->Get(prop::EventID));
    if (event)
      ShowTimeLeft(ui.count, BattleNow()->Get(prop::StartTime) + ParseLong(event->GetProp("ExecuteTime")) * 1000,
          {.write = [](int64_t left) {
        return left > 60 ? GameItemUtil::GetLanguageThenFormat("PVPshuiyuPanel_21", {left / 60, left % 60})
            : left > 0   ? GameItemUtil::GetLanguageThenFormat("PVPshuiyuPanel_22", {left})
                         : "";
      }});
  }
  void Register() override {
    Listen<XianmoRank>(BattleNow(), {this, [this] {
      ShowBattle();
      Claim();
    }});
    for (const char* value : {"FairyAutoScore", "RuneSchedule", "Level"})
      Listen(MainPlayer(), value, {this, [this] {
        ShowNextPrize();
        Claim();
      }});
  }
  void ShowBattle() {
    const auto ranks = XianmoRank::Of(BattleNow());
    if (ranks.Count() == 0) return;
    const auto [red, blue] = PointsOfCamps();
    const int row = ranks.IndexOf(OwnName());
    const XianmoRank own = row < 0 ? XianmoRank{} : ranks[row];
    SetText(ui.m_ranking_text, row + 1);
    SetText(ui.m_kill_text, own.kills);
    SetText(ui.m_dead_text, own.deaths);
    SetText(ui.m_integral_text, own.score);
    SetText(ui.m_red_integral, red);
    SetText(ui.m_blue_integral, blue);
    SetSlider(ui.m_slider, red + blue == 0 ? 0.5f : float(red) / float(red + blue));
  }
  void ShowNextPrize() {
    Ref<NetObject> player = MainPlayer();
    auto next = ConfigManager::Get<XianmoPrizeCfgLoader>()->NextAfter(
        player->Get(prop::FairyAutoScore), player->Get(prop::RuneSchedule));
    curShowAutoScore = next ? next->Score : 0;
    SetActive(ui.m_award, bool(next));
    SetActive(ui.m_auto_get, bool(next));
    SetActive(ui.m_award_get_end, !next);
    if (!next) return;
    SetText(ui.m_auto_get, GameItemUtil::GetLanguageThenFormat("xianmoprize_score", {next->Score}));
    Things prizes = AddedUp(ConfigManager::Get<CommonEventDropCfgLoader>()->GetDropItems(next->CommonDropID));
    const int64_t learned = ExperienceOf(*next, player->Get(prop::Level));
    if (learned > 0 && GameItemUtil::GetItemMainCfg(Named::Experience)) prizes.emplace_back(Named::Experience, learned);
    ShowItems(ui.m_award, prizes);
  }
  void Claim() {  // as soon as his own points reach it; the answer shows the next
    const auto own = XianmoRank::Find(BattleNow(), OwnName());
    if (curShowAutoScore == 0 || !own || own->score < curShowAutoScore) return;
    Send(ClaimShorePrize());
  }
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
  WIDGET(LoopVerticalScrollView, scrollviewRank, FairyRankCell);
  WIDGET(LoopVerticalScrollView, own, FairyRankCell);  // the player's line, if he is there
};
class FairyTheRankingPanel : public UIBase {
  FairyTheRankingPanelManifest ui;

  void Init() override {
    ReadManifest(ui);
    ui.scrollviewRank->SetHandler({this, &FairyTheRankingPanel::ShowFighter});
    ui.own->SetHandler({this, [this](Ref<LoopViewPoolCell> cell, int) { ShowFighter(cell, OwnRow()); }});
  }
  static int OwnRow() { return XianmoRank::Of(BattleNow()).IndexOf(OwnName()); }
  void ShowFighter(Ref<LoopViewPoolCell> cell, int index) {
    auto& its = cell.As<FairyRankCell>()->ui;
    const XianmoRank row = XianmoRank::Of(BattleNow())[index];
    SetText(its.rankText, index + 1);
    SetText(its.nameText, PlainText(row.name));
    SetText(its.campText, GameItemUtil::GetLanguage("fairy_camp_" + std::to_string(row.camp)));
    SetText(its.killText, row.kills);
    SetText(its.deadText, row.deaths);
    SetText(its.linkKillMostText, row.mostInARow);
    SetText(its.scoreText, row.score);
    SetText(its.fightpowerText, row.fightPower);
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
  void ShowOwn() { ui.own->Resume(OwnRow() < 0 ? 0 : 1); }
};
REGISTER(FairyTheRankingPanel);

struct FairyRewardCellManifest {
  WIDGET(SImage, rankImage);
  WIDGET(Text, rankText);
  WIDGET(Rect, award);
};
class FairyRewardCell : public CellOf<FairyRewardCellManifest> {};
REGISTER(FairyRewardCell);

struct FairyMagicRankAwardPanelManifest {
  WIDGET(LoopVerticalScrollView, scrollviewReward, FairyRewardCell);
};
class FairyMagicRankAwardPanel : public UIBase {
  FairyMagicRankAwardPanelManifest ui;
  struct FairyRankAwardInfo {
    std::string rank_content;
    Things list;
  };
  ListRows<FairyRankAwardInfo> prizes;

  void Init() override {
    ReadManifest(ui);
    prizes.Use(ui.scrollviewReward, {this, [](Ref<LoopViewPoolCell> cell, const FairyRankAwardInfo& band, int index) {
      constexpr int medals = 3;
      auto& its = cell.As<FairyRewardCell>()->ui;
      SetText(its.rankText, band.rank_content);
      SetPhoto(its.rankImage, "xianmo_rank_" + std::to_string(std::min(index + 1, medals)));
      ShowItems(its.award, band.list);
    }});
  }
  void OnStart() override {
    std::vector<FairyRankAwardInfo> bands;
    int expected = 1;
    for (auto& [last, prize] : RuleUtils::GetFairyMailPrize()) {
      const std::string places = expected == last ? std::to_string(last) : Format("{0}-{1}", {expected, last});
      bands.push_back({GameItemUtil::GetLanguageThenFormat("xianmoprize_rank", {places}), AddedUp(prize)});
      expected = last + 1;
    }
    prizes.Open(bands);
  }
};
REGISTER(FairyMagicRankAwardPanel);

struct FairyMagicPersonalSettlementPanelManifest {
  WIDGET(TriggerListener, m_escBtn);
  WIDGET(Text, time);
  WIDGET(Text, outcome);  // which shore has won
  WIDGET(Text, m_self_rank);
  WIDGET(Rect, dropList);
};
class FairyMagicPersonalSettlementPanel : public UIBase {
  using UIBase::Init;
  OPERATION(Init);
  FairyMagicPersonalSettlementPanelManifest ui;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_escBtn, {this, [](int, Ref<Node>) { LeaveBattle(); }});
  }
  void Init(QuickVarList& args) {
    const auto [leaves] = ArgumentsAs<int64_t>(args);
    const int place = XianmoRank::Of(BattleNow()).IndexOf(OwnName()) + 1;
    ShowTimeLeft(ui.time, leaves, {.form = TimeForm::Seconds, .text = "stringui_71"});
    const auto [red, blue] = PointsOfCamps();
    const bool isBlue = MainPlayer()->Get(prop::Camp) == blue_camp;
    const int64_t own = isBlue ? blue : red, others = isBlue ? red : blue;
    SetText(ui.outcome,
        GameItemUtil::GetLanguageThenFormat(own > others ? "shores_won"
                : own < others                           ? "shores_lost"
                                                         : "shores_even",
            {own, others}));
    SetText(ui.m_self_rank, place > 0 ? std::to_string(place) : "-");
    const Things prizes = place > 0 ? AddedUp(RuleUtils::GetFairyMailRankPrize(place)) : Things();
    SetActive(ui.dropList, !prizes.empty());
    ShowItems(ui.dropList, prizes);
    CallPanel("CloneCommonPanel", "SetBtnsActiveOrHide", {false});  // one way out is enough
  }
};
REGISTER(FairyMagicPersonalSettlementPanel);
