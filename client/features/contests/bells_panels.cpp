// The contest around the bells, where each player fights alone: the current ranking, and the result.
#include "core/open_with.h"
#include "features/contests/best_five.h"
#include "net/server_time_manager.h"
#include "records/events.h"
#include "records/scenes.h"
#include "tables/event_prizes.h"
#include "platform/scene/scene.h"
#include "tables/items.h"
#include "tables/things.h"
#include "ui/items/drop_cell.h"
#include "ui/items/quality.h"
#include "ui/look/narrow_layout.h"
#include "ui/panel.h"
#include "ui/text/time_left.h"

struct SyzfPanelManifest {
  WIDGET(Text, scoreText);
  WIDGET(Text, rankText);
  WIDGET(Text, countText);
  WIDGET(Text, my_rank);
  WIDGET(Text, my_point);
  WIDGET(Text, my_name);
  WIDGET(LoopHorizontalScrollView, scrollView, BossHomeDropCell);  // the reward for the current place
  WIDGET(Rect, countGo);
  WIDGET(Rect, info);  // `info` and `rank` are the two pages
  WIDGET(Rect, rank);
  WIDGET(Rect, Content, "rank/Content");
  WIDGET(TriggerListener, infoBtn);
  WIDGET(TriggerListener, rankBtn);
};

// Shown during the contest: the player's points and place on one page, the best five on the other, and the time left.
class SyzfPanel : public UIBase {
  SyzfPanelManifest ui;
  Ref<RuleCfg> ruleCfg_;
  std::string name_;
  int duration_ = 0;  // the contest's duration in seconds
  int rank_ = 1, score_ = 0;
  RuleUtils::Drops dropItems_;
  double timeLastUpdate_ = 0;
  int numCur_ = 19;  // runs beside the last seconds
  bool hasLeft_ = false, isOver_ = false;

  void Init() override {
    ReadManifest(ui);
    ui.scrollView->SetHandler({this, [this](Ref<LoopViewPoolCell> cell, int index) {
      cell->Reset();
      if (size_t(index) < dropItems_.size()) SetDropItem(cell, dropItems_[size_t(index)].ItemID);
    }});
    SetBtnClick(ui.infoBtn, {this, [this] { TurnTo(true); }});
    SetBtnClick(ui.rankBtn, {this, [this] { TurnTo(false); }});
  }
  void TurnTo(bool info) {
    SetActive(ui.info, info);
    SetActive(ui.rank, !info);
  }
  void OnStart() override {
    name_ = MainPlayer()->Get(prop::Name);
    ruleCfg_ = FindRule(NetObjectManager::Scene()->Get(prop::EventID));
    duration_ = ruleCfg_ ? ruleCfg_->Int("ExecuteTime") : 0;
    hasLeft_ = isOver_ = false;
    SetText(ui.my_name, PlainText(name_));
    ShowOwn();
  }
  void Register() override {
    Listen<SyzfRank>(NetObjectManager::Scene(), {this, [this] {
      if (hasLeft_) return;
      std::vector<BestFive::Entry> all;
      for (const SyzfRank& each : SyzfRank::Of(NetObjectManager::Scene()))
        all.push_back({int32_t(all.size()) + 1, each.name, each.score});
      ShowBestFive(ui.Content, all);
      ShowOwn();
    }});
    Listen<ContestEndsEarly>({this, [this](const ContestEndsEarly& end) {
      hasLeft_ = true;
      End(end.leaves, end.prizes);
    }});
    Listen<EventOver>({this, [this](const EventOver& end) { End(end.finishTime, end.prizes); }});
  }
  void ShowOwn() {
    const auto ranks = SyzfRank::Of(NetObjectManager::Scene());
    const int own = ranks.IndexOf(name_);
    if (own < 0) return;
    rank_ = own + 1;
    score_ = ranks[own].score;
    SetLanguageTextFormat(ui.scoreText, "PVPshuiyuPanel_6", {score_});
    SetText(ui.my_point, score_);
    SetLanguageTextFormat(ui.rankText, "PVPshuiyuPanel_7", {rank_});
    SetText(ui.my_rank, rank_);
    dropItems_ = ruleCfg_ ? RuleUtils::GetSyzfMailDrop(*ruleCfg_, rank_) : RuleUtils::Drops();
    ui.scrollView->Resume(int(dropItems_.size()));  // also clears the list if this place has no reward
  }
  void OnUpdate() override {
    constexpr int minute = 60, steps = 20;
    constexpr double step = 0.05;
    const int64_t left =
        duration_ - (ServerTimeManager::GetServerTime() - NetObjectManager::Scene()->Get(prop::StartTime)) / 1000;
    if (left < 0) return SetActive(ui.countGo, false);
    if (left >= minute) return SetLanguageTextFormat(ui.countText, "PVPshuiyuPanel_21", {left / minute, left % minute});
    if (FrameClock::Now() - timeLastUpdate_ < step) return;
    timeLastUpdate_ = FrameClock::Now();
    SetLanguageTextFormat(ui.countText, "PVPshuiyuPanel_22", {left, numCur_});
    numCur_ = (numCur_ + steps - 1) % steps;
  }
  // Called when the player or all players are finished; only the first call counts.
  void End(int64_t finish, const std::string& things) {
    if (std::exchange(isOver_, true)) return;
    ShowOwn();  // the last points may arrive together with the end
    OpenWith("SyzfWinPanel", "Init", {score_, rank_, finish, things});
  }
};
REGISTER(SyzfPanel);

struct SyzfWinPanelManifest {
  WIDGET(Text, scoreText);
  WIDGET(Text, rankText);
  WIDGET(Text, countText);
  WIDGET(Rect, dropList);
  WIDGET(Rect, dropItem);  // the template of a reward
  WIDGET(TriggerListener, exitBtn);
};
class SyzfWinPanel : public UIBase {
  OPERATION(Init);
  SyzfWinPanelManifest ui;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.exitBtn, {this, [] { Send(LeaveInstance{}); }});
  }
  void Init(QuickVarList& args) {
    const auto [score, rank, finish, prizes] = ArgumentsAs<int, int, int64_t, std::string>(args);
    SetText(ui.scoreText, score);
    SetText(ui.rankText, rank);
    if (finish > 0) ShowTimeLeft(ui.countText, finish, {.form = TimeForm::Seconds, .text = "SyzfWinPanel_1"});
    for (auto [thing, count] : GameItemUtil::AnalyseItemString(prizes)) {
      if (!ui.dropItem || !GameItemUtil::GetItemMainCfg(thing)) continue;
      Ref<Node> item = NarrowLayout::CopyInto(ui.dropList->node, ui.dropItem->node);
      item->SetActive(true);
      FillSlot({item, "icon", "bg1", "bg2", "num"}, thing, count);
    }
  }
};
REGISTER(SyzfWinPanel);
