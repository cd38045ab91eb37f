#include "base/log.h"
#include "features/offers/condition_activity_cell.h"
#include "net/network_manager.h"
#include "services/activities/activity_page.h"
#include "services/activities/activity_ranking.h"
#include "tables/activity_deals.h"
#include "ui/items/reward_slot.h"
#include "ui/items/tips_util.h"

struct TimeLimitRechargeRankPanelManifest {
  WIDGET(Text, m_time);
  WIDGET(Text, m_myRank);
  WIDGET(LoopVerticalScrollView, m_loopVertical, ConditionActivityCell);
};

// Who has topped up or spent most, and what each place will get. The server sends the prizes when it is over.
class TimeLimitRechargeRankPanel : public UIBase {
  OPERATION(GetActivityList);
  HANDLER(ClickItemShowTips);
  HANDLER(OnClickGoTo);  // buttons of the cell, which are never there
  HANDLER(OnClickExchange);
  void ClickItemShowTips(int, Ref<Node> slot) { TipsUtil::OnlyShowTipsByID(KeyOf(slot)); }
  void OnClickGoTo(int, Ref<Node>) {}
  void OnClickExchange(int, Ref<Node>) {}

  void Init() override {
    ReadManifest(ui);
    playerName = MainPlayer()->Get(prop::Name);
    ui.m_loopVertical->SetHandler({this, &TimeLimitRechargeRankPanel::ShowPlace});
  }
  void Register() override { Listen<LeadingPlayers>({this, &TimeLimitRechargeRankPanel::ShowOwnPlace}); }

  void GetActivityList(int activity) {
    curActivityID = activity;
    const auto parts = NewActivityManage::GetSubActivityInfoS(activity);
    activityList = parts ? *parts : NewActivityManage::Activities();
    template3Loader =
        ConfigManager::Get<PloyMenuLoader>()->GetActivityXMLLoader(activity).As<activity_template_3Loader>();
    ShowActivityTime(ui.m_time, activity);
    if (activityList.empty()) LogError("activity list count <= 0");
    ui.m_loopVertical->Resume(int(activityList.size()));
    Send(AskWhoLeads{activity});
  }
  void ShowOwnPlace(const LeadingPlayers& leading) {
    const ActivityRanking ranking(leading);
    if (ranking.activity != curActivityID) return;  // others are told to everybody, too
    const int place = ranking.PlaceOf(playerName);
    SetText(ui.m_myRank, place < 1 ? GetLanguageText("RankMainPanel_6") : std::to_string(place));
  }

  void ShowPlace(Ref<LoopViewPoolCell> cell, int index) {
    const Ref<INewActvity> part = index < int(activityList.size()) ? activityList[size_t(index)] : nullptr;
    const auto place = part && template3Loader ? template3Loader->GetActivityRow(part->ActivityKey) : nullptr;
    SetActive(cell, bool(place));
    if (!place) return;
    const auto& its = cell.As<ConditionActivityCell>()->ui;
    ShowRewards(its.item, ForPlayer(place->itemInfoList));
    cell->node->name = std::to_string(part->ActivityKey);
    const std::string places = std::to_string(place->RangeLeft()) +
        (place->RangeLeft() == place->RangeRight() ? "" : "-" + std::to_string(place->RangeRight()));
    const char* asks = place->type == ActivityRankType::Recharge ? "activity_Carnival_08"
        : place->type == ActivityRankType::Gold                  ? "text_ui_acitvity_9"
                                                                 : nullptr;
    SetText(its.desText, asks ? GameItemUtil::GetLanguageThenFormat(asks, {places, place->Condition}) : places);
    for (const Ref<Node>& other : {WidgetOf<Node>(its.stepText), WidgetOf<Node>(its.gotoBtn),
             WidgetOf<Node>(its.exchangeBtn), WidgetOf<Node>(its.reachTrans), WidgetOf<Node>(its.effect)})
      SetActive(other, false);
  }

  TimeLimitRechargeRankPanelManifest ui;
  std::string playerName;
  int curActivityID = 0;
  NewActivityManage::Activities activityList;
  Ref<activity_template_3Loader> template3Loader;
};
REGISTER(TimeLimitRechargeRankPanel);
