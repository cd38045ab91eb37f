#include "features/festivals/party_page.h"
#include "ui/items/item_slot.h"

struct ThirdFestivalPanelCellManifest {
  WIDGET(Rect, rank_list_1);
  WIDGET(Rect, rank_list_2);
  WIDGET(Rect, rank_list_3);
  WIDGET(Text, name);
  WIDGET(Rect, items);
};
class ThirdFestivalPanelCell : public CellOf<ThirdFestivalPanelCellManifest> {};
REGISTER(ThirdFestivalPanelCell);

struct ThirdFestivalPanelManifest {
  WIDGET(Text, minnum);
  WIDGET(LoopVerticalScrollView, m_LVSV, ThirdFestivalPanelCell);
};

// Who has spent most at a festival: the first three places, and what they give.
class ThirdFestivalPanel : public PartyPage {
  struct RankInfo { std::string name; int sex = 0; };
  static constexpr int places = 3;
  ThirdFestivalPanelManifest ui;
  std::vector<RankInfo> m_nameList;

 public:
  ThirdFestivalPanel() : PartyPage("party_rank") {}

 private:
  void Init() override {
    ReadManifest(ui);
    ui.m_LVSV->SetHandler({this,
        [this](Ref<LoopViewPoolCell> cell, int index) { ShowPlace(*cell.As<ThirdFestivalPanelCell>(), index); }});
  }
  void OnStart() override {
    m_nameList.clear();
    PartyPage::OnStart();
    ui.m_LVSV->Resume(places);
    if (Own()) Ask();
  }
  void Register() override {
    PartyPage::Register();
    Listen(SERVER_CUSTOMMSG_GRAND_MSG, {this, &ThirdFestivalPanel::GetRankInfo}, Hears::WhileShown);
  }
  void ShowPart() override {
    auto first = ConfigManager::Get<PartyRankCfgLoader>()->GetCfgByLevelAndRank(WorldLevel(), 1);
    const int least = first ? first->CostMin : 0;
    SetText(ui.minnum, Format("{0}/{1}", {Own() ? std::min(Own()->Cur_step, least) : 0, least}));
  }
  void GetRankInfo(SERVER_CUSTOM_MESSAGE_ENUM, QuickVarList& ranking) {
    if (ranking.GetInt(0) != 1) return;
    m_nameList.clear();
    for (int i = 1; i < ranking.Count(); i += 2) m_nameList.push_back({ranking.GetString(i), ranking.GetInt(i + 1)});
    ui.m_LVSV->ResumeInPlace(places);
  }
  void ShowPlace(ThirdFestivalPanelCell& cell, int index) {
    const RankInfo* who = size_t(index) < m_nameList.size() ? &m_nameList[size_t(index)] : nullptr;
    SetActive(cell.ui.rank_list_1, index == 0);
    SetActive(cell.ui.rank_list_2, index == 1);
    SetActive(cell.ui.rank_list_3, index == 2);
    SetText(cell.ui.name, who ? PlainText(who->name) : GetLanguageText("party_rank_free"));
    auto row = ConfigManager::Get<PartyRankCfgLoader>()->GetCfgByLevelAndRank(WorldLevel(), index + 1);
    ShowItems(cell.ui.items, row ? ForSex(row->itemInfoList, who ? who->sex : Sex()) : std::vector<ItemInfo>());
  }
};
REGISTER(ThirdFestivalPanel);
