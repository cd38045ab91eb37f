// Contests in which each fights for himself: their points while they go on, and the end.
#include "core/config/system_cfg.h"
#include "core/open_with.h"
#include "net/server_time_manager.h"
#include "properties/contests.h"
#include "records/contests.h"
#include "records/events.h"
#include "records/scenes.h"
#include "tables/event_prizes.h"
#include "tables/items.h"
#include "ui/items/item_slot.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/panel.h"
#include "ui/text/time_left.h"

namespace {
constexpr int Best = 5;
Ref<NetObject> SceneNow() { return NetObjectManager::Scene(); }
Ref<RuleCfg> EventNow() { return FindRule(SceneNow()->Get(prop::EventID)); }
Things ThingsOf(const RuleUtils::Drops& drops) { return ForProfession(drops, MainPlayer()->Get(prop::Prof)); }
}  // namespace

struct ContestRankCellManifest {
  WIDGET(Text, rank);
  WIDGET(Text, name);
  WIDGET(Text, point);
};
class ContestRankCell : public CellOf<ContestRankCellManifest> {};
REGISTER(ContestRankCell);

struct ContestDisplayManifest {
  WIDGET(TriggerListener, infoBtn);
  WIDGET(TriggerListener, rankBtn);
  WIDGET(Rect, info);  // the two pages
  WIDGET(Rect, rank);
  WIDGET(Text, scoreText);
  WIDGET(Text, rankText);
  WIDGET(Text, my_rank);
  WIDGET(Text, my_name);
  WIDGET(Text, my_point);
  WIDGET(LoopVerticalScrollView, Content, ContestRankCell);  // the best five
  WIDGET(Text, countText);
};

// Over the place: the player's own points and place on one page, the best five on the other, and the time that is left.
class ContestDisplay : public UIBase {
 protected:
  ContestDisplayManifest page;
  std::vector<BestFive::Entry> best;

  void Init() override {
    ReadManifest(page);
    page.Content->SetHandler({this, [this](Ref<LoopViewPoolCell> cell, int index) {
      auto& its = cell.As<ContestRankCell>()->ui;
      const bool isThere = index < int(best.size());
      SetText(its.rank, isThere ? std::to_string(best[size_t(index)].place) : "");
      SetText(its.name, isThere ? PlainText(best[size_t(index)].name) : "");
      SetText(its.point, isThere ? std::to_string(best[size_t(index)].score) : "");
    }});
    SetTabButton(page.infoBtn, {this, [this](bool on) { SetActive(page.info, on); }});
    SetTabButton(page.rankBtn, {this, [this](bool on) { SetActive(page.rank, on); }});
  }
  void OnStart() override {
    page.infoBtn->DoSelect();
    SetActive(page.info, true);
    SetActive(page.rank, false);
    SetText(page.my_name, PlainText(MainPlayer()->Get(prop::Name)));
    page.Content->Resume(Best);
  }
  void ShowOwn(int place, int points) {
    SetText(page.scoreText, GameItemUtil::GetLanguageThenFormat("PVPshuiyuPanel_6", {points}));
    SetText(page.my_point, points);
    SetText(page.rankText, GameItemUtil::GetLanguageThenFormat("PVPshuiyuPanel_7", {place}));
    SetText(page.my_rank, place);
  }
};

struct ContestResultManifest {
  WIDGET(Text, scoreText);
  WIDGET(Text, rankText);
  WIDGET(Text, countText);
  WIDGET(Rect, dropList);
  WIDGET(TriggerListener, exitBtn);
};
class ContestResult : public UIBase {
 protected:
  ContestResultManifest ui;
  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.exitBtn, {this, [](int, Ref<Node>) { Send(LeaveInstance{}); }});
  }
  void Show(int points, int place, int64_t finish, const Things& things) {
    SetText(ui.scoreText, points);
    SetText(ui.rankText, place);
    ShowTimeLeft(ui.countText, finish, {.form = TimeForm::Seconds, .text = "SyzfWinPanel_1", .goesOn = true});
    SetActive(ui.dropList, !things.empty());
    ShowItems(ui.dropList, things);
    CallPanel("CloneCommonPanel", "SetBtnsActiveOrHide", {false});  // one way out is enough
  }
};

// ---- around the bells

struct SyzfPanelManifest {
  WIDGET(Rect, prizes);
};  // of the present place
class SyzfPanel : public ContestDisplay {
  SyzfPanelManifest ui;
  Ref<RuleCfg> m_ruleCfg;
  int rank = 1, score = 0;
  int64_t m_end = 0;
  bool isOver = false;

  void Init() override {
    ContestDisplay::Init();
    ReadManifest(ui);
  }
  void OnStart() override {
    ContestDisplay::OnStart();
    m_ruleCfg = EventNow();
    rank = 1;
    score = 0;
    isOver = false;
    ShowPlaces();
    m_end = m_ruleCfg ? SceneNow()->Get(prop::StartTime) + ParseLong(m_ruleCfg->GetProp("ExecuteTime")) * 1000 : 0;
    ShowTimeLeft(page.countText, m_end, {.write = [](int64_t left) {
      return GameItemUtil::GetLanguageThenFormat("PVPshuiyuPanel_21", {left / 60, left % 60});
    }});
  }
  void OnUpdate() override {  // in the last minute twentieths run beside the seconds
    constexpr int64_t minute = 60'000, twentieth = 50;
    const int64_t left = m_end - ServerTimeManager::GetServerTime();
    if (!isOver && left < minute)
      SetText(page.countText,
          left < 0 ? ""
                   : GameItemUtil::GetLanguageThenFormat(
                         "PVPshuiyuPanel_22", {left / 1000, Format("{0:D2}", {left % 1000 / twentieth})}));
  }
  void Register() override {
    Listen<SyzfRank>(SceneNow(), {this, &SyzfPanel::ShowPlaces});
    Listen<ContestEndsEarly>({this, [this](const ContestEndsEarly& end) { End(end.leaves, end.prizes); }});
    Listen<EventOver>({this, [this](const EventOver& end) { End(end.finishTime, end.prizes); }});
  }
  void ShowPlaces() {
    const auto ranks = SyzfRank::Of(SceneNow());
    best.clear();
    for (int row = 0; row < std::min(Best, ranks.Count()); ++row)
      best.push_back({row + 1, ranks[row].name, ranks[row].score});
    page.Content->Refresh();
    if (const int own = ranks.IndexOf(MainPlayer()->Get(prop::Name)); own >= 0) {
      rank = own + 1;
      score = ranks[own].score;
    }
    ShowOwn(rank, score);
    const Things prizes = m_ruleCfg ? ThingsOf(RuleUtils::GetSyzfMailDrop(*m_ruleCfg, rank)) : Things();
    SetActive(ui.prizes, !prizes.empty());
    ShowItems(ui.prizes, prizes);
  }
  void End(int64_t finish, const std::string& things) {  // for him alone, or for everybody: whichever comes first
    if (std::exchange(isOver, true)) return;
    StopTime(page.countText);
    SetText(page.countText, "");
    OpenWith("SyzfWinPanel", "Init", {score, rank, finish, things});
  }
};
REGISTER(SyzfPanel);

class SyzfWinPanel : public ContestResult {
  using ContestResult::Init;
  OPERATION(Init);
  void Init(QuickVarList& args) {
    const auto [score, place, leaves, prizes] = ArgumentsAs<int, int, int64_t, std::string>(args);
    Things things;
    for (auto [thing, count] : GameItemUtil::AnalyseItemString(prizes))
      if (!GameItemUtil::GetItemPhoto(thing).empty()) things.emplace_back(thing, count);
    Show(score, place, leaves, things);
  }
};
REGISTER(SyzfWinPanel);

// ---- the five fields

struct PVPChaosPanelManifest {
  WIDGET(Text, levelText);
  WIDGET(Text, killText);  // points, of those that lead upwards
  WIDGET(Slider, killImage);
  WIDGET(Text, prompttLabel);
};
class PVPChaosPanel : public ContestDisplay {
  PVPChaosPanelManifest ui;
  int field = 0, m_limitKill = 0;  // 0: nothing is above

  void Init() override {
    ContestDisplay::Init();
    ReadManifest(ui);
  }
  void OnStart() override {
    ContestDisplay::OnStart();
    field = SceneNow()->Get(prop::EventID);
    m_limitKill = SystemValueFor(field, "pvp_arena", "limit_score");
    SetText(ui.levelText, GameItemUtil::GetLanguageThenFormat("contest_field", {field % 10}));
    SetText(ui.prompttLabel, GetLanguageText("PVPChaosPanel_upgrade_" + std::to_string(field)));
    ShowPoints();
    if (const double end = ParseDouble(SceneNow()->Get(prop::DateTime)); end > 0)
      ShowTimeLeft(page.countText, ServerTimeManager::ConvertDoubleToDateTime(end), {.write = [](int64_t left) {
        return left < 60 ? GameItemUtil::GetLanguageThenFormat("public_8", {left})
                         : GameItemUtil::GetLanguageThenFormat("public_7", {left / 60, left % 60});
      }});
  }
  void Register() override {
    for (const char* value : {"EventRanking", "EventScore"})
      Listen(MainPlayer(), value, {this, &PVPChaosPanel::ShowPoints});
    Listen<BestFive>({this, [this](const BestFive& told) {
      best = told.best;
      best.resize(std::min(best.size(), size_t(Best)));
      page.Content->Refresh();
    }});
    Listen<EventOver>({this, [this](const EventOver& end) {
      StopTime(page.countText);
      SetText(page.countText, "");
      OpenWith("PVPhundunWinPanel", "Init", {Score(), Rank(), end.finishTime});
    }});
  }
  static int Rank() { return MainPlayer()->Get(prop::EventRanking); }  // from 0 on
  static int Score() { return MainPlayer()->Get(prop::EventScore); }
  void ShowPoints() {
    ShowOwn(Rank() + 1, Score());
    SetText(ui.killText, m_limitKill > 0 ? Format("{0}/{1}", {Score(), m_limitKill}) : std::to_string(Score()));
    SetSlider(ui.killImage, m_limitKill > 0 ? std::min(1.0f, float(Score()) / float(m_limitKill)) : 1);
  }
};
REGISTER(PVPChaosPanel);

class PVPhundunWinPanel : public ContestResult {
  using ContestResult::Init;
  OPERATION(Init);
  void Init(QuickVarList& args) {
    const auto [score, above, leaves] = ArgumentsAs<int, int, int64_t>(args);  // so many are better
    RuleUtils::Drops prizes = RuleUtils::GetArenaRankPrize(*MainPlayer());
    if (const Ref<RuleCfg> event = EventNow())
      for (const DropItem& more : RuleUtils::GetArenaLevelPrize(*event)) prizes.push_back(more);
    Show(score, above + 1, leaves, ThingsOf(prizes));
  }
};
REGISTER(PVPhundunWinPanel);
