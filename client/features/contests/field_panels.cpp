// The five fields, where each player fights alone and rises to the next field with enough points: the ranking, and the
// result.
#include "core/config/system_cfg.h"
#include "core/open_with.h"
#include "features/contests/best_five.h"
#include "net/server_time_manager.h"
#include "properties/contests.h"
#include "records/events.h"
#include "records/scenes.h"
#include "tables/event_prizes.h"
#include "ui/items/drop_cell.h"
#include "ui/items/tips_util.h"
#include "ui/panel.h"
#include "ui/text/time_left.h"

struct PVPChaosPanelManifest {
  WIDGET(TriggerListener, infoBtn);
  WIDGET(TriggerListener, prizeBtn);
  WIDGET(Rect, infoGo);  // `infoGo` and `Rank` are the two pages
  WIDGET(Rect, Rank);
  WIDGET(Text, levelText);
  WIDGET(Text, nextLevelText);
  WIDGET(Text, killText);  // the points, out of those for the next field
  WIDGET(Image, killImage);
  WIDGET(Text, scoreText);
  WIDGET(Text, rankText);
  WIDGET(Rect, maxLevelBtnGo);
  WIDGET(Text, timeShow);
  WIDGET(Text, prompttLabel);
  WIDGET(Rect, Content, "Rank/Content");
  WIDGET(Text, my_rank);
  WIDGET(Text, my_point);
  WIDGET(Text, my_name);
};

// Shown in a field: its level and the player's points on one page, the best five on the other, and the time left.
class PVPChaosPanel : public UIBase {
  PVPChaosPanelManifest ui;
  // `rank_` holds the number of better players, so the place on screen is `rank_ + 1`.
  // `limitKill_` is the score needed for the next field, and 0 means there is none.
  int event_ = 0, limitKill_ = 0, rank_ = 1, score_ = 0;
  DateTime dateTime_;  // when the contest ends

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.infoBtn, {this, [this] {
      // A tap while this page is already open does nothing; the hint is written again only when
      // the page really changes.
      if (ui.infoGo->node->IsActiveSelf()) return;
      TurnTo(true);
      ShowHint();
    }});
    SetBtnClick(ui.prizeBtn, {this, [this] {
      if (!ui.Rank->node->IsActiveSelf()) TurnTo(false);
    }});
  }
  void TurnTo(bool info) {
    SetActive(ui.infoGo, info);
    SetActive(ui.Rank, !info);
  }
  void OnStart() override {
    const Ref<NetObject> scene = NetObjectManager::Scene();
    event_ = scene->Get(prop::EventID);
    dateTime_ = ServerTimeManager::ConvertDoubleToDateTime(ParseDouble(scene->Get(prop::DateTime)));
    SetActive(ui.timeShow, true);
    // Has to be known before ShowScore runs, because both the text and the bar there depend on the
    // limit.
    limitKill_ = SystemValueFor(event_, "pvp_arena", "limit_score");
    ShowRank(MainPlayer()->Get(prop::EventRanking));
    ShowScore(MainPlayer()->Get(prop::EventScore));
    SetText(ui.my_name, PlainText(MainPlayer()->Get(prop::Name)));
    // The last digit of the event's ID serves as the level: an ID ending in 3 shows 3, and 4 as
    // the next level while there is a limit.
    SetText(ui.levelText, event_ % 10);
    SetText(ui.nextLevelText, limitKill_ > 0 ? std::to_string(event_ % 10 + 1) : "");
    SetActive(ui.maxLevelBtnGo, false);
    ShowHint();
  }
  void Register() override {
    // The listener isn't bound to one property, so the name decides. Both values go through the
    // same methods that drew them at the start.
    Listen(MainPlayer(), {this, [this](Ref<NetObject>, const std::string& name, const Variant&, const Variant& now) {
      if (name == prop::EventRanking) ShowRank(now.GetInt());
      if (name == prop::EventScore) ShowScore(now.GetInt());
    }});
    Listen<BestFive>({this, [this](const BestFive& told) { ShowBestFive(ui.Content, told.best); }});
    Listen<EventOver>({this, [this](const EventOver& end) {
      SetActive(ui.timeShow, false);
      // Hands on the number of better players rather than the place; the result panel adds the 1
      // itself.
      OpenWith("PVPhundunWinPanel", "Init", {score_, rank_, end.finishTime});
    }});
  }
  void ShowHint() { SetText(ui.prompttLabel, GetLanguageText(Format("PVPChaosPanel_upgrade_{0}", {event_}))); }
  void ShowRank(int above) {  // `above` is the number of better players
    rank_ = above;
    SetText(ui.rankText, rank_ + 1);
    SetText(ui.my_rank, rank_ + 1);
  }
  void ShowScore(int points) {
    score_ = points;
    SetText(ui.scoreText, score_);
    SetText(ui.my_point, score_);
    // 0: this is the highest field.
    SetTextFormat(ui.killText, limitKill_ > 0 ? "{0}/{1}" : "{0}", {score_, limitKill_});
    // With 30 points of 120 the bar is filled to 0.25, and with 150 it stops at 1. Without a limit
    // the division is skipped and the bar is full.
    if (ui.killImage) ui.killImage->fillAmount = limitKill_ > 0 ? std::min(1.0f, float(score_) / float(limitKill_)) : 1;
  }
  void OnUpdate() override {
    constexpr int minute = 60, hour = 3600;
    const int64_t left = (dateTime_ - ServerTimeManager::GetCurrDateTime()).milliseconds / 1000;
    // With an hour or more left, or once the end has passed, the text keeps what it last showed.
    // 125 seconds give 2 and 5, while 59 seconds use the shorter text.
    if (left < 0 || left >= hour) return;
    if (left < minute) SetLanguageTextFormat(ui.timeShow, "public_8", {left});
    else SetLanguageTextFormat(ui.timeShow, "public_7", {left / minute, left % minute});
  }
};
REGISTER(PVPChaosPanel);

struct PVPhundunWinPanelManifest {
  WIDGET(Text, scoreText);
  WIDGET(Text, rankText);
  WIDGET(Text, countText);
  WIDGET(TriggerListener, exitBtn);
  WIDGET(LoopScrollView, dropView, BossHomeDropCell);
};
// The result of a field. The rewards are looked up from the main player and not passed in, so
// PVPChaosPanel hands over just the points, the rank and the end time, in that order.
class PVPhundunWinPanel : public UIBase {
  OPERATION(Init);
  PVPhundunWinPanelManifest ui;
  RuleUtils::Drops dropItem_;

  void Init() override {
    ReadManifest(ui);
    ui.dropView->SetHandler({this, [this](Ref<LoopViewPoolCell> cell, int index) {
      cell->Reset();
      if (size_t(index) >= dropItem_.size()) return;
      const int thing = dropItem_[size_t(index)].ItemID;
      SetDropItem(cell, thing);
      // Keeps the item's ID itself, so a later tap doesn't have to look into `dropItem_` again.
      TriggerListener::Get(cell->node)->AddEventListener(PointerKind::Click, {this, [thing] {
        TipsUtil::OnlyShowTipsByID(thing);
      }});
    }});
    SetBtnClick(ui.exitBtn, {this, [] { Send(LeaveInstance{}); }});
  }
  void Init(QuickVarList& args) {
    // `above` is the number of better players.
    const auto [score, above, finish] = ArgumentsAs<int, int, int64_t>(args);
    SetText(ui.scoreText, score);
    SetText(ui.rankText, above + 1);
    if (finish > 0) ShowTimeLeft(ui.countText, finish, {.form = TimeForm::Seconds, .text = "SyzfWinPanel_1"});
    dropItem_ = RuleUtils::GetArenaRankPrize(*MainPlayer());
    // Comes after `dropItem_` is set, because the cell handler reads the items from it.
    ui.dropView->Resume(int(dropItem_.size()));
  }
};
REGISTER(PVPhundunWinPanel);
