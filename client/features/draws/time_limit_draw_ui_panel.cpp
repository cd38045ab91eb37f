#include "features/draws/draw_page.h"
#include "net/network_manager.h"
#include "properties/draws.h"
#include "services/activities/activity_ranking.h"
#include "tables/activity_deals.h"
#include "ui/items/item_slot.h"
#include "ui/openings/draws.h"
#include "ui/widgets/node_looks.h"

struct TimeLimitDrawUIPanelManifest {
  WIDGET(Text, m_myNum);  // points
  WIDGET(Rect, reward);   // the board
  WIDGET(LoopVerticalScrollView, m_LVSV, ActivityRankCell);
};

// Each draw brings points, too: they buy things, and whoever has drawn most of them leads.
class TimeLimitDrawUIPanel : public DrawPage {
 public:
  TimeLimitDrawUIPanel() : DrawPage({"XSCJBuyNumber", true}) {}

 private:
  HANDLER(ClickExchangeButton);
  HANDLER(OnAllRankBtnClick);
  TimeLimitDrawUIPanelManifest ui;
  std::vector<ItemInfo> won_;
  ActivityRanking ranking_;

  // From the main screen it is the first that is open.
  int Chosen() override {
    if (const auto [activity] = Given<int>(); activity > 0) return activity;
    for (auto& activity : ConfigManager::Get<PloyMenuLoader>()->GetData())
      if (activity->ModelStyle == 11 && NewActivityManage::IsActivityOpen(activity->ActivityId))
        return activity->ActivityId;
    return 0;
  }
  Ref<activity_template_11Loader> Table() const { return Menu().As<activity_template_11Loader>(); }
  int TicketPrice() const override {
    const auto prizes = Table() ? Table()->GetActivitydrawList() : activity_template_11Loader::Rows();
    return prizes.empty() ? 0 : prizes[0]->needGradeNum.Number(0);
  }

  void Init() override {
    DrawPage::Init();
    ReadManifest(ui);
    ui.m_LVSV->SetHandler({this, &TimeLimitDrawUIPanel::UpdateRankInfo});
  }
  void OnStart() override {
    won_.clear();
    ranking_ = {};
    ui.m_LVSV->Resume(0);
    DrawPage::OnStart();
  }
  void Register() override {
    DrawPage::Register();
    Listen<LeadingPlayers>({this, [this](const LeadingPlayers& leading) {
      if (leading.activity != Activity()) return;
      ranking_ = ActivityRanking(leading);
      ui.m_LVSV->ResumeInPlace(int(ranking_.places.size()));
    }});
    Listen(MainPlayer(), prop::TotalRemainScore, {this, &TimeLimitDrawUIPanel::ShowPoints});
  }
  void ShowPoints() { SetText(ui.m_myNum, MainPlayer()->Get(prop::TotalRemainScore)); }

  void ShowMore() override {
    ShowPoints();
    const auto prizes = Table() ? Table()->GetActivitydrawList() : activity_template_11Loader::Rows();
    const auto places = ShowChildren(ui.reward->node, int(prizes.size()));
    for (size_t i = 0; i < prizes.size(); ++i) {
      const ItemInfo prize = prizes[i]->itemInfoList.empty() ? ItemInfo() : prizes[i]->itemInfoList[0];
      ShowItem({places[i], "equip"}, prize.configid, prize.number);
      SetActive({places[i], "select"}, std::ranges::count(won_, prize.configid, &ItemInfo::configid) > 0);
    }
  }
  void ShowWon(const std::vector<ItemInfo>& won) override {
    won_ = won;
    ShowMore();
    EndDraw();
  }

  void UpdateRankInfo(Ref<LoopViewPoolCell> cell, int index) {
    cell.As<ActivityRankCell>()->SetRankInfo(ranking_.places.at(size_t(index)));
  }

  void ClickExchangeButton(int, Ref<Node>) { OpenPanel(SpendDrawPoints{.activity = Activity()}); }
  void OnAllRankBtnClick(int, Ref<Node>) { OpenPanel(SeeDrawRanks{.activity = Activity()}); }
};
REGISTER(TimeLimitDrawUIPanel);
