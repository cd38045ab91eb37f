#include "features/offers/condition_activity_cell.h"
#include "net/network_manager.h"
#include "services/activities/activity_page.h"
#include "services/activities/activity_ranking.h"
#include "tables/activity_deals.h"
#include "ui/items/item_slot.h"

struct TimeLimitRechargeRankPanelManifest {
  WIDGET(Text, m_myRank);
};

// Who has topped up or spent most, and what each place will get. The server sends the prizes when it is over.
class TimeLimitRechargeRankPanel : public ActivityPage<activity_template_3Loader, ConditionActivityCell> {
  HANDLER(Claim);  // buttons of the cell, which are never there
  HANDLER(OnClickGoTo);
  void OnClickGoTo(int, Ref<Node>) {}
  TimeLimitRechargeRankPanelManifest ui;

  void Init() override {
    ActivityPage::Init();
    ReadManifest(ui);
  }
  void OnStart() override {
    ActivityPage::OnStart();
    SetText(ui.m_myRank, "");
    Send(AskWhoLeads{Activity()});
  }
  void Register() override {
    ActivityPage::Register();
    Listen<LeadingPlayers>({this, [this](const LeadingPlayers& leading) {
      const ActivityRanking ranking(leading);
      if (ranking.activity != Activity()) return;  // others are told to everybody, too
      const int place = ranking.PlaceOf(MainPlayer()->Get(prop::Name));
      SetText(ui.m_myRank, place < 1 ? GetLanguageText("RankMainPanel_6") : std::to_string(place));
    }});
  }

  void ShowRow(ConditionActivityCell& cell, const INewActvity& part, const RankActivityCfg& place) override {
    auto& its = cell.ui;
    const std::string places = std::to_string(place.RangeLeft()) +
        (place.RangeLeft() == place.RangeRight() ? "" : "-" + std::to_string(place.RangeRight()));
    const char* asks = place.type == ActivityRankType::Recharge ? "activity_Carnival_08"
        : place.type == ActivityRankType::Gold                  ? "text_ui_acitvity_9"
                                                                : "";
    SetText(its.desText, *asks ? GameItemUtil::GetLanguageThenFormat(asks, {places, place.Condition}) : places);
    // the first of all gets less when he has not spent enough for it
    SetText(its.stepText,
        place.type == ActivityRankType::Gold
            ? Format("{0}/{1}", {std::min<int>(part.Cur_step, place.Condition), place.Condition})
            : "");
    ShowItems(its.item, ForPlayer(place.itemInfoList));
    for (auto& button : {its.gotoBtn, its.exchangeBtn}) SetActive(button, false);
    SetActive(its.reachTrans, false);
    SetActive(its.effect, false);
  }
};
REGISTER(TimeLimitRechargeRankPanel);
