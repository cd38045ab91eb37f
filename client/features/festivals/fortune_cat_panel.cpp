/*
 * Plays turns of a lucky draw for gold. RefreshTimes picks the table row of the next turn, and
 * OnClickStartLuck locks the panel and asks the server for the result. OnFortuneResult starts the
 * wheels and sets the time of their stop, and OnUpdate then calls StandStill, which unlocks the
 * panel. While `isTurning_` is set, the gold texts and the list of winners hold back their news,
 * so they don't give the result away. The number of turns left is updated at once.
 */
#include "net/network_manager.h"
#include "net/patience.h"
#include "properties/festivals.h"
#include "records/activities.h"
#include "records/festivals.h"
#include "records/player_records.h"
#include "services/activities/activity_time.h"
#include "services/activities/new_activity_manage.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/consume_helper.h"
#include "ui/motion/digit_wheel.h"
#include "ui/panel.h"
#include "ui/text/time_left.h"

struct FortuneCatRecordCellManifest {
  WIDGET(Text, record);
  WIDGET(Text, value);
};
class FortuneCatRecordCell : public CellOf<FortuneCatRecordCellManifest> {};
REGISTER(FortuneCatRecordCell);

struct FortuneCatPanelManifest {
  WIDGET(Text, openTime);
  WIDGET(Text, surplusTime);
  WIDGET(Text, canNumber);
  WIDGET(Text, needGold);
  WIDGET(Text, maxCanGetGold);
  WIDGET(Text, selfGold);
  WIDGET(Text, getTotalGold);
  WIDGET(Rect, digits);  // contains the wheels
  WIDGET(Rect, effect, "effect");
  WIDGET(TriggerListener, startLuckBtn);
  WIDGET(LoopVerticalScrollView, scrollView, FortuneCatRecordCell);
};

// The fortune cat takes gold and mostly gives back more. The VIP level limits the number of turns. Five wheels show the
// result; nothing else changes until they stop.
class FortuneCatPanel : public UIBase {
  // Five wheels, the highest digit first; if empty, those in "digits" are used.
  FIELD(Refs<NewNumberTrunView>, m_numContent);
  static constexpr int purr = 8000100;
  FortuneCatPanelManifest ui;
  Ref<NetObject> player_ = MainPlayer();
  // Null if no activity is open at the cat's position. RefreshTimes then works with an empty list
  // of turns.
  Ref<activity_template_19Loader> turns_;
  int cat_act_id_ = 0;
  std::vector<CatPayment> fortuneList_;
  bool isTurning_ = false;  // until one second after the wheels stop
  double standsAt_ = 0;  // when the wheels will stop; 0: the result hasn't arrived yet
  Patience asked_{1};  // while it may still arrive
  // Tells OnClickStartLuck why the button is grey: no turns left, or too little gold.
  bool hasTurns_ = false;

  void Init() override {
    ReadManifest(ui);
    // The wheels are taken in the order of the children, so the first child must be the highest
    // digit.
    if (m_numContent.empty() && ui.digits)
      for (auto& digit : ui.digits->node->Children()) m_numContent.push_back(digit->GetBelow<NewNumberTrunView>());
    SetBtnClick(ui.startLuckBtn, {this, &FortuneCatPanel::OnClickStartLuck});
    ui.scrollView->SetHandler({this, [this](Ref<LoopViewPoolCell> cell, int index) {
      const CatPayment& lucky = fortuneList_.at(size_t(index));
      auto& row = cell.As<FortuneCatRecordCell>()->ui;
      SetText(row.record, GameItemUtil::GetLanguageThenFormat("FortuneCatPanel_4", {PlainText(lucky.player)}));
      SetText(row.value, lucky.gold);
    }});
  }
  void OnStart() override {
    const auto open = NewActivityManage::OpenAt(ActivityPos::FortuneCat);
    cat_act_id_ = open.empty() ? 0 : open.front()->ActivityId;
    turns_ = open.empty() ? nullptr : open.front().As<activity_template_19Loader>();
    // Without an activity the texts and wheels stay as they are, and nothing is asked from the
    // server.
    if (cat_act_id_ == 0) return;
    for (auto& wheel : m_numContent) wheel->ShowNumber(0);
    ShowOpenTime();
    RefreshTimes();
    StandStill();
    Send(AskWhoLeads{cat_act_id_});
  }
  void Register() override {
    Listen(player_, prop::GoldCoin, {this, &FortuneCatPanel::RefreshShowInfo});
    Listen(GameEventTypes::ActivityStatusChange, {this, &FortuneCatPanel::ShowOpenTime});
    for (const char* property : {"LuckyCatCurCount", "VIPLevel"})
      Listen(player_, property, {this, &FortuneCatPanel::RefreshTimes});
    Listen<CatPaid>({this, &FortuneCatPanel::OnFortuneResult});
    Listen<CatPayments>({this, &FortuneCatPanel::OnFortuneRecord});
  }

  void ShowOpenTime() {
    const auto info = INewActvity::GetOpenInfo(cat_act_id_);
    if (!info) return;
    const DateTime &from = info->startTime, &to = info->endTime;
    SetLanguageTextFormat(ui.openTime, "FortuneCatPanel_6",
        {from.Month(), from.Day(), from.ToString("HH:mm"), to.Month(), to.Day(), to.ToString("HH:mm")});
    ShowTimeLeft(ui.surplusTime, ServerTimeIn(GameItemUtil::GetRemainTimeByActID(cat_act_id_)),
        {.form = TimeForm::Parts, .text = "activity_Cumulative_04"});
  }

  // ---- the next turn

  void RefreshTimes() {
    const auto turns = turns_ ? turns_->GetCfgByVIPLevel(player_->Get(prop::VIPLevel)) : std::vector<Row<WheelTurn>>();
    // The count is limited to the number of rows, or the unsigned subtraction below would wrap
    // around. With 5 rows, a count of 2 selects turns[2] and shows 3 of 5 left. A count of 7
    // becomes 5, shows 0 of 5 and keeps the last row's values.
    const size_t used = std::min(turns.size(), size_t(player_->Get(prop::LuckyCatCurCount)));
    const bool isLeft = used < turns.size();
    // after the last turn, its values stay visible
    const Row<WheelTurn> next = isLeft ? turns[used] : turns.empty() ? nullptr : turns.back();
    SetLanguageTextFormat(ui.canNumber, "EmoshenyuanPanel_13", {turns.size() - used, turns.size()});
    SetText(ui.maxCanGetGold, next ? next->maxValue : 0);
    SetText(ui.needGold, next ? next->needValue : 0);
    hasTurns_ = isLeft;
    // `next` is null just when there are no rows. `isLeft` is false then, so the test ends before
    // `next` is read.
    SetGrey(ui.startLuckBtn, !isLeft || player_->Get(prop::GoldCoin) < next->needValue);
  }
  // Does nothing during a turn. StandStill calls it again afterwards, so no change is lost.
  void RefreshShowInfo() {
    if (isTurning_) return;
    SetText(ui.selfGold, player_->Get(prop::GoldCoin));
    SetText(ui.getTotalGold, player_->Get(prop::LuckyCatIncGold));
  }
  void OnClickStartLuck() {
    if (isTurning_) return;
    if (!hasTurns_) return GameItemUtil::ShowSystemMessageByLanguage("system_91000178");
    // There are turns left here, so a grey button means too little gold.
    if (IsGrey(ui.startLuckBtn)) {
      OpenPanel("RechargePromptUIPanel");
      return;
    }
    // Set before the answer arrives, so that a second click can't send a second request.
    isTurning_ = true;
    // Makes OnUpdate wait for the answer with `asked_` rather than for the wheels.
    standsAt_ = 0;
    PlayUIEffect(purr, ui.effect, SortTypeEnum::FRONT, true);
    // `turns_` can't be null here, because `hasTurns_` is set just when it has supplied rows.
    NewActivityManage::GetNewActivityGift(cat_act_id_, turns_->GetOneWheelTypeActId());
    asked_.Begin();
  }

  // ---- the result of a turn

  void OnFortuneResult(const CatPaid& paid) {
    constexpr float slowest = 10;
    int left = paid.gold;
    // Takes the digits from the right. With five wheels, 1234 gives 4 to the last wheel and 0 to
    // the first. The second argument grows from 10 for the first wheel to 50 for the last.
    for (size_t i = m_numContent.size(); i-- > 0; left /= 10)
      m_numContent[i]->PlayMoveNumber(left % 10, slowest * float(i + 1));
    // Set again, because the answer may come after `asked_` has run out and StandStill has cleared
    // the flag.
    isTurning_ = true;
    standsAt_ = FrameClock::Now() + 1;
  }
  void OnFortuneRecord(const CatPayments& latest) {
    // During a turn the new list is just stored, and StandStill shows it.
    fortuneList_ = latest.payments;
    if (!isTurning_) ui.scrollView->ResumeInPlace(int(fortuneList_.size()));
  }
  void OnUpdate() override {
    // A turn ends when the wheels' time has come or, if no result has arrived, when the patience
    // is over. Without the second case a lost answer would lock the panel.
    if (isTurning_ && (standsAt_ > 0 ? FrameClock::Now() >= standsAt_ : !asked_.Lasts())) StandStill();
  }
  // Gives up a running turn when the panel is hidden, so the button works when it is shown again.
  void OnDisable() override { isTurning_ = false; }
  void StandStill() {
    // Must be cleared first, because RefreshShowInfo returns while it is set.
    isTurning_ = false;
    RefreshShowInfo();
    ui.scrollView->Resume(int(fortuneList_.size()));
  }
  void OnClose() override { StopUIEffect(purr, ui.effect); }
};
REGISTER(FortuneCatPanel);
