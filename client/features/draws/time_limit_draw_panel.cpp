/*
 * Runs a draw on a board of prizes, paid with tickets. GetTimeLimitList sets up one activity: the
 * time, the milestone reward, the tickets, the board and an empty log. A click on a draw button
 * sends the draw at once if there are enough tickets; otherwise tickets are bought first, directly
 * or through a window, and bought_ holds the number until the ticket count has risen. The result
 * comes back to OnDrawn, which queues the lights; isTweenTime_ blocks further draws and holds back
 * the log until they have finished.
 */
#include <set>

#include "features/draws/drawn.h"
#include "net/network_manager.h"
#include "platform/device/random.h"
#include "platform/widgets/slider.h"
#include "records/activities.h"
#include "services/activities/followed_activity.h"
#include "services/draws/draw_lights.h"
#include "tables/activity_deals.h"
#include "ui/buttons/kept_choice.h"
#include "ui/items/reward_slot.h"
#include "ui/items/tips_util.h"
#include "ui/openings/draws.h"
#include "ui/panel.h"

struct TimeLimitDrawPanelManifest {
  WIDGET(Text, m_time);
  WIDGET(Text, m_needItem);  // the player's tickets
  WIDGET(Rect, m_getBtn);
  WIDGET(Rect, m_finish);
  WIDGET(Slider, m_slider);
  WIDGET(Rect, m_sureItem);  // the certain reward for a number of draws
  WIDGET(LoopVerticalScrollView, m_loopView, FactionWarehouseMsgCell);
  WIDGET(Rect, isAutoBuyGo);
};

// A board of prizes. A light runs over it and stops at the prize that the player has won.
class TimeLimitDrawPanel : public UIBase {
  FIELD(Refs<Node>, ItemTransforms);  // the slots of the board
  FIELD(Refs<Node>, ItemSelectfors);  // the light on each slot
  OPERATION(GetTimeLimitList);
  OPERATION(IsTweenTime);
  OPERATION(DrawWhenBought);
  HANDLER(ClickOne);
  HANDLER(ClickTen);
  HANDLER(ClickReceive);
  HANDLER(OnClickExchange);
  HANDLER(OnAutoBoughtSelect);
  HANDLER(ClickItemShowTips);

  static constexpr const char* tickets = "LotteryBuyNumber";
  // Gives a reference to the kept choice, so assigning to it changes the choice itself.
  static bool& AutoBought() { return KeptChoice("draws/tickets", true); }

  void Init() override {
    ReadManifest(ui);
    ui.m_loopView->SetHandler(
        {this, [this](Ref<LoopViewPoolCell> line, int index) { ShowLogLine(line, logStrList_, index); }});
    // Kept in the order of ItemTransforms, since ShowAllRewardItem uses one index for both.
    for (const Ref<Node>& place : ItemTransforms) equips_.push_back(place->Find("equip"));
  }
  // A purchase that is still awaited must not start a draw after closing.
  void OnClose() override { bought_ = 0; }
  void OnStart() override { SetActive(ui.isAutoBuyGo, AutoBought()); }
  void Register() override {
    Listen<PrizeWinners>({this, &TimeLimitDrawPanel::OnLog});
    Listen<PrizesDrawn>({this, &TimeLimitDrawPanel::OnDrawn});
    Listen(MainPlayer(), tickets, {this, &TimeLimitDrawPanel::ShowTickets});
    // Bought tickets show up as a change of this count, which is the signal to send the waiting
    // draw.
    whileOpen_.Listen(MainPlayer(), tickets, {this, &TimeLimitDrawPanel::DrawForBought});
    whileOpen_.Listen(GameEventTypes::EngineServerErrorCode,
        {this, [this](GameEventTypes, QuickVarList&) { bought_ = 0; }});  // perhaps the server has refused to sell them
  }
  void UnRegister() override { followed_.Stop(); }
  // If the flag stayed set after the lights were cut short, Begin would go on refusing draws.
  void OnDisable() override { isTweenTime_ = false; }  // the lights stop, too

  void GetTimeLimitList(int activity) {
    // The activity and its table come first, because the methods called below read them.
    curActivityID_ = activity;
    template12Loader_ = FindActivity<activity_template_12Loader>(activity);
    ShowDrawTime(ui.m_time, activity, {{node, "botton/one_button"}, {node, "botton/ten_button"}});
    ShowLuckItem();
    ShowTickets();
    ShowAllRewardItem();
    // An update can move the progress or complete a milestone, so the milestone is chosen afresh.
    followed_.Begin(activity, {this, [this](ActivityUpdateType change, Ref<INewActvity>, int) {
      if (change == ActivityUpdateType::Update) ShowLuckItem();
    }});
    // Drops the lines of an earlier activity; OnLog fills the list again.
    logStrList_.clear();
    ui.m_loopView->Resume(0);
    Send(AskWhoLeads{activity});
  }

  int Tickets() const { return MainPlayer()->GetPropInt(tickets); }
  void ShowTickets() { SetText(ui.m_needItem, Tickets()); }

  // ---- certain rewards

  void ShowLuckItem() {
    // Shows the first milestone that is not completed: with three milestones and the first
    // completed, the second is shown. If the last part is a completed milestone too, the finish
    // mark replaces the button and the slider.
    constexpr int milestone = 2;
    const auto parts = NewActivityManage::GetSubActivityInfoS(curActivityID_);
    if (!parts || !template12Loader_) return;
    for (const Ref<INewActvity>& part : *parts) {
      const auto row = template12Loader_->GetActivityRow(part->ActivityKey);
      if (!row || row->treasureMark != milestone) continue;
      // Read before completed parts are skipped, so the price is known even when no milestone is
      // left.
      itemPrice_ = row->treasurePrice.Number(0);
      const bool isOver = part->Status == NewActivityStatus::Completed;
      if (isOver && part != parts->back()) continue;
      ShowMilestone(*part, *row);
      if (!isOver) return;
      SetActive(ui.m_getBtn, false);
      SetActive(ui.m_slider, false);
      SetActive(ui.m_finish, true);
    }
  }
  void ShowMilestone(const INewActvity& part, const TreasureRow& row) {
    activityKey_ = part.ActivityKey;
    if (!row.itemInfoList.empty()) ShowReward(ui.m_sureItem->node, row.itemInfoList[0]);
    // The casts keep the fraction: 3 of 10 gives 0.3, where whole numbers would give 0. A total of
    // zero is not divided by.
    SetSlider(ui.m_slider, part.Total_step > 0 ? float(part.Cur_step) / float(part.Total_step) : 0);
    SetText({ui.m_slider->node, "num"}, Format("{0}/{1}", {part.Cur_step, part.Total_step}));
    const bool isReached = part.Cur_step >= part.Total_step;  // also if it was reached earlier and not claimed yet
    SetActive(ui.m_getBtn, isReached);
    SetActive(ui.m_slider, !isReached);
  }

  // ---- the board

  void ShowAllRewardItem() {
    // While this is false, because the activity has no table, the draws and the other buttons do
    // nothing.
    loadRewardFinish_ = bool(template12Loader_);
    drawList_ = template12Loader_ ? template12Loader_->GetItemIDList() : std::vector<::Draw>();
    for (size_t i = 0; i < ItemTransforms.size(); ++i) {
      // Slots beyond the prizes are hidden, and prizes beyond the slots are not shown.
      SetActive(ItemTransforms[i], i < drawList_.size());
      if (i < drawList_.size()) ShowReward(equips_[i], ItemInfo{drawList_[i].id, drawList_[i].count});
    }
  }

  // ---- drawing

  void SendMsg(int times) { Send(DrawForTickets{.activity = curActivityID_, .times = times}); }
  void ClickOne(int, Ref<Node> button) { Begin(button, 1); }
  void ClickTen(int, Ref<Node> button) { Begin(button, 10); }
  void Begin(const Ref<Node>& button, int times) {
    if (!loadRewardFinish_ || isTweenTime_ || IsGrey(button)) return;
    // A new click replaces a draw that still waits for tickets; otherwise both could be sent.
    bought_ = 0;
    if (Tickets() >= times) SendMsg(times);
    else if (AutoBought()) Bought(times);
    else OpenPanel(BuyDraws{.activity = curActivityID_, .price = itemPrice_, .count = times});
    ShowTickets();
  }
  void Bought(int times) {
    // The price is widened to 64 bits before multiplying. When the purchase is sent, bought_ is
    // set along with it, so the next change of the ticket count can start the draw.
    if (MainPlayer()->GetPropLong(prop::GoldCoin) < int64_t(itemPrice_) * times) OpenPanel("RechargePromptUIPanel");
    else Send(BuyTickets{.activity = curActivityID_, .count = bought_ = times});
  }
  // Remembers how many draws the player wants, until the tickets for them are bought.
  void DrawWhenBought(int activity, int count) {
    if (activity == curActivityID_) bought_ = count;
  }
  void DrawForBought() {
    // The exchange clears the number before sending, so a later change of the count does not draw
    // again. With 3 tickets and 10 wanted, a count of 13 sends the draw for 10.
    if (bought_ > 0 && Tickets() >= bought_) SendMsg(std::exchange(bought_, 0));
  }

  bool IsTweenTime() const { return isTweenTime_; }  // a result is being shown
  void OnDrawn(const PrizesDrawn& drawn) {
    const std::vector<AwardItemInfo> won = ReadAwards(drawn);
    // The lights run only if the panel is visible.
    if (won.empty() || ItemSelectfors.empty() || !node->IsActive()) return;
    constexpr int flashes = 13, blinks = 5;
    isTweenTime_ = true;
    // The queue first turns all lights off. Each prize then adds 13 random flashes of two entries
    // and 5 blinks, 31 in all; with 12 lights, a draw that wins ten prizes gives 12 + 310 + 1 =
    // 323 entries.
    std::vector<DrawLights::Light> show;
    for (auto& light : ItemSelectfors) show.push_back({light, false, 0});
    std::set<size_t> lit;  // lights on prizes that were won before stay on
    for (const AwardItemInfo& prize : won) {
      for (int i = 0; i < flashes; ++i) {
        const size_t any = size_t(Random::Game().Int(0, int(ItemSelectfors.size()) - 1));
        show.push_back({ItemSelectfors[any], true, 0.05});
        // Puts the light back as it was: on if an earlier prize of this result lies there, else
        // off.
        show.push_back({ItemSelectfors[any], lit.contains(any), 0});
      }
      const size_t place = PlaceOf(prize);
      // An odd number of blinks runs on, off, on, off, on, so the light ends lit.
      for (int i = 0; i < blinks; ++i) show.push_back({ItemSelectfors[place], i % 2 == 0, 0.2});
      lit.insert(place);
    }
    if (drawn.times > 1) show.push_back({nullptr, true, 0.3});
    // The log may have changed while the lights ran; OnLog stored it and left showing it to this
    // callback.
    DrawLights::On(node)->Play(std::move(show), {this, [this] {
      isTweenTime_ = false;
      ui.m_loopView->Resume(int(logStrList_.size()));
    }});
  }
  size_t PlaceOf(const AwardItemInfo& won) const {
    // Compares the amount as well as the id, so one item in two amounts has two places. No match,
    // or a place without a light, gives 0, which is a valid index because OnDrawn has checked that
    // there are lights.
    const auto place = std::ranges::find_if(
        drawList_, [&](auto& prize) { return prize.id == won.AwardItemId && prize.count == won.AwardItenNum; });
    const size_t index = size_t(place - drawList_.begin());
    return index < std::min(drawList_.size(), ItemSelectfors.size()) ? index : 0;
  }
  void OnLog(const PrizeWinners& winners) {
    logStrList_ = ReadLog(winners);
    if (!isTweenTime_) ui.m_loopView->Resume(int(logStrList_.size()));
  }

  // ---- other buttons

  void ClickReceive() {
    if (loadRewardFinish_) OpenLog(logStrList_);
  }
  void OnClickExchange() {
    if (loadRewardFinish_) NewActivityManage::GetNewActivityGift(curActivityID_, activityKey_);
  }
  void OnAutoBoughtSelect() {
    if (!loadRewardFinish_) return;
    AutoBought() = !AutoBought();
    SetActive(ui.isAutoBuyGo, AutoBought());
  }
  void ClickItemShowTips(int, Ref<Node> slot) {
    if (loadRewardFinish_) TipsUtil::OnlyShowTipsByID(KeyOf(slot));
  }

  TimeLimitDrawPanelManifest ui;
  int curActivityID_ = 0;
  Ref<activity_template_12Loader> template12Loader_;
  FollowedActivity followed_;
  std::vector<::Draw> drawList_;
  Refs<Node> equips_;  // the slots on the board, each named after its item
  std::vector<std::string> logStrList_;
  int activityKey_ = 0, itemPrice_ = 0;  // for the milestone that is shown
  int bought_ = 0;  // draws that wait for their tickets
  bool loadRewardFinish_ = false, isTweenTime_ = false;
};
REGISTER(TimeLimitDrawPanel);
