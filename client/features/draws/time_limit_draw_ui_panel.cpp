/*
 * Runs a draw that gives points, with a board of prizes, a ranking and two further windows.
 * OnStart looks for the open activity and passes it to GetTimeLimitList, which loads the rows that
 * the board, the price and the exchange window use. Results, winners and the ranking arrive as
 * messages: results mark their prizes on the board at once, winners are kept for the log window,
 * and the ranking refills the list.
 */
#include "base/log.h"
#include "features/draws/drawn.h"
#include "features/draws/points_windows.h"
#include "net/network_manager.h"
#include "properties/draws.h"
#include "services/activities/activity_ranking.h"
#include "ui/buttons/kept_choice.h"
#include "ui/items/reward_slot.h"
#include "ui/items/tips_util.h"
#include "ui/openings/draws.h"
#include "ui/widgets/node_looks.h"

struct TimeLimitDrawUICellManifest {
  WIDGET(Text, grade);
  WIDGET(Text, name);
  WIDGET(Text, num);
  WIDGET(Rect, bg1);
  WIDGET(Rect, bg2);
  WIDGET(SImage, gradeImage);
};
class TimeLimitDrawUICell : public CellOf<TimeLimitDrawUICellManifest> {};
REGISTER(TimeLimitDrawUICell);

struct TimeLimitDrawUIPanelManifest {
  WIDGET(Text, m_time);
  WIDGET(Text, m_needNum);  // the player's tickets
  WIDGET(Text, m_myNum);    // the player's points
  WIDGET(Rect, reward);     // the board
  WIDGET(Rect, goImage);
  WIDGET(LoopVerticalScrollView, m_LVSV, TimeLimitDrawUICell);
  WIDGET(TriggerListener, m_rankButton);
};

// A draw that also gives points. Points buy items, and the players with most draws lead the ranking.
class TimeLimitDrawUIPanel : public UIBase {
  OPERATION(GetTimeLimitList);
  OPERATION(GetTimeLimitActivityID);
  HANDLER(ClickButton);

  void Init() override {
    ReadManifest(ui);
    ui.m_LVSV->SetHandler({this, &TimeLimitDrawUIPanel::UpdateRankInfo});
    SetBtnClick(ui.m_rankButton, {this, &TimeLimitDrawUIPanel::OnAllRankBtnClick});
  }
  void OnStart() override {  // the main screen opens the panel without the activity's ID
    const int activity = GetTimeLimitActivityID();
    SetActive(ui.goImage, AutoBought());
    LogInfo(Format("TimeLimitActivityID:{0}", {activity}));
    if (activity == 0) LogError("not fount TimeLimitActivity");
    GetTimeLimitList(activity);
  }
  void Register() override {
    Listen<LeadingPlayers>({this, &TimeLimitDrawUIPanel::OnRanking});
    Listen<PrizeWinners>({this, [this](const PrizeWinners& winners) { logStrList_ = ReadLog(winners); }});
    Listen<PrizesDrawn>({this, [this](const PrizesDrawn& drawn) {
      // Replaces the earlier prizes, so the marks show the last draw alone.
      awardData_ = ReadAwards(drawn);
      ShowPrizes();
    }});
    // Both counts share one method, so a change of either shows both again.
    for (const char* name : {"TotalRemainScore", tickets})
      Listen(MainPlayer(), name, {this, &TimeLimitDrawUIPanel::ShowCounts});
  }

  static int GetTimeLimitActivityID() {
    // Takes the first open activity with style 11; a result of 0 tells the caller that there is
    // none.
    for (auto& activity : ConfigManager::Get<PloyMenuLoader>()->GetData())
      if (activity->ModelStyle == 11 && NewActivityManage::IsActivityOpen(activity->ActivityId))
        return activity->ActivityId;
    return 0;
  }
  void GetTimeLimitList(int activity) {
    curActivityID_ = activity;
    // Table() reads curActivityID_, so the id is set first. If the activity is closed or has no
    // table, the rest of the panel stays as it is.
    const auto loader = NewActivityManage::IsActivityOpen(activity) ? Table() : nullptr;
    if (!loader) return;
    ShowCounts();
    ShowDrawTime(ui.m_time, activity, {{node, "botton/drawOne_button"}, {node, "botton/drawTen_button"}});
    drawList_ = loader->GetActivitydrawList();
    ConvertList_ = loader->GetActivityConvertList();
    // The first draw row gives the ticket price for the whole activity; without rows it is 0.
    itemPrice_ = drawList_.empty() ? 0 : drawList_[0]->needGradeNum.Number(0);
    ShowPrizes();
    Send(AskWhoLeads{activity});
  }

  Ref<activity_template_11Loader> Table() const { return FindActivity<activity_template_11Loader>(curActivityID_); }
  static constexpr const char* tickets = "XSCJBuyNumber";
  static int Tickets() { return MainPlayer()->GetPropInt(tickets); }
  static bool& AutoBought() { return KeptChoice("draws/tickets for points", true); }
  void ShowCounts() {
    SetText(ui.m_myNum, MainPlayer()->Get(prop::TotalRemainScore));
    SetText(ui.m_needNum, Tickets());
  }

  void ShowPrizes() {
    // The board shows as many children as there are prizes, so places[i] belongs to drawList_[i].
    const auto places = ShowChildren(ui.reward->node, int(drawList_.size()));
    for (size_t i = 0; i < drawList_.size(); ++i) {
      const ItemInfo prize = drawList_[i]->itemInfoList.empty() ? ItemInfo() : drawList_[i]->itemInfoList[0];
      ShowReward(places[i], prize);
      // Marks by item id alone, whatever the amount; an item won twice still gets one mark.
      SetActive({places[i], "select"}, std::ranges::count(awardData_, prize.configid, &AwardItemInfo::AwardItemId) > 0);
    }
  }

  // ---- the ranking

  void OnRanking(const LeadingPlayers& leading) {
    // A ranking for an activity other than the current one is dropped.
    if (leading.activity != curActivityID_) return;
    updateRankInfoList_ = ActivityRanking(leading).places;
    ui.m_LVSV->Resume(int(updateRankInfoList_.size()));
  }
  void UpdateRankInfo(Ref<LoopViewPoolCell> cell, int index) {
    // at() throws for an index outside the vector, so the list has to be resumed with this
    // vector's size, as OnRanking does.
    const ActivityRankInfo& info = updateRankInfoList_.at(size_t(index));
    const auto& its = cell.As<TimeLimitDrawUICell>()->ui;
    // Ranks below 4 get a picture in place of the number: rank 2 uses ranking_list_2, while rank 4
    // shows "4". A place without a player's name shows dashes and no medal.
    const bool isNobody = info.PlayerName.empty(), hasMedal = !isNobody && info.Rank < 4;
    SetActive(its.gradeImage, hasMedal);
    SetActive(its.grade, !hasMedal);
    if (hasMedal) SetPhoto(its.gradeImage, Format("ranking_list_{0}", {info.Rank}));
    SetText(its.grade, isNobody ? "-" : std::to_string(info.Rank));
    SetText(its.name, isNobody ? "-" : PlainText(info.PlayerName));
    SetText(its.num, isNobody ? "-" : info.Progress);
    // One of the two backgrounds is on, alternating with the rank: bg2 for 1 and 3, bg1 for 2 and
    // 4.
    SetActive(its.bg2, info.Rank % 2 != 0);
    SetActive(its.bg1, info.Rank % 2 == 0);
  }

  // ---- buttons

  void ClickButton(int, Ref<Node> button) {
    // One handler serves several buttons and tells them apart by node name, so renaming a node in
    // the panel would disconnect it.
    const std::string name = button->name;
    if (name == "drawOne_button") Draw(1);
    if (name == "drawTen_button") Draw(10);
    if (name == "receive_button") OpenLog(logStrList_);
    if (name == "exchange_button") OpenWindow<PointsRedeemPanel>("PointsRedeemPanel", ConvertList_);
    if (name == "icon") TipsUtil::OnlyShowTipsByID(KeyOf(button));
    // From here on, the click was on the button that switches automatic buying.
    if (name != "Selected_button") return;
    AutoBought() = !AutoBought();
    SetActive(ui.goImage, AutoBought());
  }
  void OnAllRankBtnClick() {
    // These rows are looked up at the click, as GetTimeLimitList does not keep them.
    if (const auto loader = Table())
      OpenWindow<PrizeRankRecordsPanel>("PrizeRankRecordsPanel", loader->GetActivityrankList());
  }
  template <class Window>
  void OpenWindow(const char* name, const PointsRows& rows) {
    // InitData fills the window's list, so the window's Init must have set that list by then.
    if (Ref<Window> window = PanelManager::OpenPanel<Window>(name)) window->InitData(rows, curActivityID_);
  }
  void Draw(int times) {
    // ShowDrawTime greys both buttons together, so one grey button is enough to refuse either
    // draw.
    if (IsGrey({node, "botton/drawOne_button"}) || IsGrey({node, "botton/drawTen_button"})) return;
    // Asks for the full number and not the shortfall: with 4 tickets, a draw of ten buys 10 and
    // not 6.
    if (Tickets() < times) {
      if (!AutoBought()) {
        OpenPanel(BuyDraws{.activity = curActivityID_, .price = itemPrice_, .count = times});
        return;
      }
      // Widened before multiplying, so that a high price times ten does not overflow int.
      if (MainPlayer()->GetPropLong(prop::GoldCoin) < int64_t(itemPrice_) * times) {
        OpenPanel("RechargePromptUIPanel");
        return;
      }
      // Sent before the draw, which spends these tickets; the new ticket count is not awaited
      // here.
      Send(BuyTickets{.activity = curActivityID_, .count = times});
    }
    Send(DrawForTickets{.activity = curActivityID_, .times = times});
    ShowCounts();
  }

  TimeLimitDrawUIPanelManifest ui;
  int curActivityID_ = 0, itemPrice_ = 0;
  PointsRows drawList_, ConvertList_;
  std::vector<AwardItemInfo> awardData_;  // the prizes of the last draw
  std::vector<std::string> logStrList_;
  std::vector<ActivityRankInfo> updateRankInfoList_;
};
REGISTER(TimeLimitDrawUIPanel);
