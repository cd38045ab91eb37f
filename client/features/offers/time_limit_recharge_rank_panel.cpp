/*
 * Fills a panel with the reward rows of one activity and with the player's own place in its
 * ranking. GetActivityList shows rows and time first and then asks the server who leads; the
 * answer comes later to ShowOwnPlace, which writes the place and leaves the rows alone. ShowRow
 * draws a row from its table entry, so the rows don't wait for the answer.
 */
#include "kits/activities/condition_activity_cell.h"
#include "net/network_manager.h"
#include "services/activities/activity_ranking.h"
#include "services/activities/activity_rows.h"
#include "tables/activity_deals.h"
#include "ui/items/reward_slot.h"
#include "ui/items/tips_util.h"

struct TimeLimitRechargeRankPanelManifest {
  WIDGET(Text, m_time);
  WIDGET(Text, m_myRank);
  WIDGET(LoopVerticalScrollView, m_loopVertical, ConditionActivityCell);
};

// The ranking of players who paid or spent most, with the reward for each place. The server sends the rewards at the
// end.
class TimeLimitRechargeRankPanel : public ActivityRows<activity_template_3Loader> {
  OPERATION(GetActivityList);
  HANDLER(ClickItemShowTips);
  HANDLER(OnClickGoTo);  // for buttons of the cell, which no sheet has
  HANDLER(OnClickExchange);
  void ClickItemShowTips(int, Ref<Node> slot) { TipsUtil::OnlyShowTipsByID(KeyOf(slot)); }
  void OnClickGoTo() {}
  void OnClickExchange() {}

  void Init() override {
    ReadManifest(ui);
    // ShowOwnPlace looks for the player in the ranking by this name, which is read once when the
    // panel is set up.
    playerName_ = MainPlayer()->Get(prop::Name);
    UseRows(ui.m_loopVertical);
  }
  void Register() override { Listen<LeadingPlayers>({this, &TimeLimitRechargeRankPanel::ShowOwnPlace}); }

  void GetActivityList(int activity) {
    ShowRowsOf(activity);
    ShowActivityTime(ui.m_time, activity);
    Send(AskWhoLeads{activity});
  }
  void ShowOwnPlace(const LeadingPlayers& leading) {
    const ActivityRanking ranking(leading);
    if (ranking.activity != shownActivity_) return;  // the server also sends the rankings of other activities
    const int place = ranking.PlaceOf(playerName_);
    // Places count from 1. A lower number means that there is no place to show, and a text stands
    // in for it.
    SetText(ui.m_myRank, place < 1 ? GetLanguageText("RankMainPanel_6") : std::to_string(place));
  }

  void ShowRow(const Ref<LoopViewPoolCell>& cell, const INewActvity&, const RankActivityCfg& place) override {
    const auto& its = cell.As<ConditionActivityCell>()->ui;
    ShowRewards(its.item, ForPlayer(place.itemInfoList));
    // A row for one place reads "1", a row for the places 2 to 5 reads "2-5".
    const std::string places = std::to_string(place.RangeLeft()) +
        (place.RangeLeft() == place.RangeRight() ? "" : "-" + std::to_string(place.RangeRight()));
    // For other types `asks` stays null, and the row shows its places without a condition.
    const char* asks = place.type == ActivityRankType::Recharge ? "activity_Carnival_08"
        : place.type == ActivityRankType::Gold                  ? "text_ui_acitvity_9"
                                                                : nullptr;
    SetText(its.desText, asks ? GameItemUtil::GetLanguageThenFormat(asks, {places, place.Condition}) : places);
    // The cell type has more widgets than a ranking needs, so these are switched off whenever a
    // row is drawn.
    for (const Ref<Node>& other : {WidgetOf<Node>(its.stepText), WidgetOf<Node>(its.gotoBtn),
             WidgetOf<Node>(its.exchangeBtn), WidgetOf<Node>(its.reachTrans), WidgetOf<Node>(its.effect)})
      SetActive(other, false);
  }

  TimeLimitRechargeRankPanelManifest ui;
  std::string playerName_;
};
REGISTER(TimeLimitRechargeRankPanel);
