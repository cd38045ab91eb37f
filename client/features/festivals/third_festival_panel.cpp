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
  static constexpr int places = 3;
  ThirdFestivalPanelManifest ui;
  std::vector<PartySpender> m_nameList;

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
    Listen<PartySpenders>({this, &ThirdFestivalPanel::GetRankInfo});
  }
  void ShowPart() override {
    auto first = ConfigManager::Get<PartyRankCfgLoader>()->GetCfgByLevelAndRank(WorldLevel(), 1);
    const int least = first ? first->CostMin : 0;
    SetText(ui.minnum, Format("{0}/{1}", {Own() ? std::min(Own()->Cur_step, least) : 0, least}));
  }
  void GetRankInfo(const PartySpenders& spenders) {
    m_nameList = spenders.places;
    ui.m_LVSV->ResumeInPlace(places);
  }
  void ShowPlace(ThirdFestivalPanelCell& cell, int index) {
    const PartySpender* who = size_t(index) < m_nameList.size() ? &m_nameList[size_t(index)] : nullptr;
    SetActive(cell.ui.rank_list_1, index == 0);
    SetActive(cell.ui.rank_list_2, index == 1);
    SetActive(cell.ui.rank_list_3, index == 2);
    SetText(cell.ui.name, who ? PlainText(who->player) : GetLanguageText("party_rank_free"));
    auto row = ConfigManager::Get<PartyRankCfgLoader>()->GetCfgByLevelAndRank(WorldLevel(), index + 1);
    ShowItems(cell.ui.items, row ? ForSex(row->itemInfoList, who ? who->sex : Sex()) : std::vector<ItemInfo>());
  }
};
REGISTER(ThirdFestivalPanel);
