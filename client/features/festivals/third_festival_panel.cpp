/*
 * Shows a fixed list of three places with names and rewards. OnStart sends a request, and the list
 * is drawn when PartySpenders arrives. The names come from that message and the rewards from the
 * ranking table, so a place without a player still shows what it offers.
 */
#include "features/festivals/party_page.h"
#include "ui/lists/loop_scroll_view.h"

struct ThirdFestivalPanelCellManifest {
  WIDGET(Rect, ranklist1, "rank_list_1");
  WIDGET(Rect, ranklist2, "rank_list_2");
  WIDGET(Rect, ranklist3, "rank_list_3");
  WIDGET(Text, name);
  WIDGET(Rect, items);
};
class ThirdFestivalPanelCell : public CellOf<ThirdFestivalPanelCellManifest> {};
REGISTER(ThirdFestivalPanelCell);

struct ThirdFestivalPanelManifest {
  WIDGET(Text, minnum);
  WIDGET(LoopVerticalScrollView, m_LVSV, ThirdFestivalPanelCell);
};

// The ranking of players who spent most at a festival: the first three places, and their rewards.
class ThirdFestivalPanel : public PartyPage {
  HANDLER(OnItemClick);
  static constexpr int places = 3;
  ThirdFestivalPanelManifest ui;
  std::vector<PartySpender> nameList_;

 public:
  ThirdFestivalPanel() : PartyPage("party_rank") {}

 private:
  void Init() override {
    ReadManifest(ui);
    ui.m_LVSV->SetHandler({this, &ThirdFestivalPanel::OnItemShow});
  }
  void OnStart() override {
    PartyPage::OnStart();
    auto first = ConfigManager::Get<PartyRankCfgLoader>()->GetCfgByLevelAndRank(WorldLevel(), 1);
    // The least amount to spend for the first place, or 0 if the table has no row for this world
    // level.
    SetText(ui.minnum, first ? first->CostMin : 0);
    // Keeps names from an earlier opening from being shown again.
    nameList_.clear();
    // With a part of the activity, GetRankInfo draws the list later. Without one it is drawn now,
    // with empty names.
    if (act_) Take();
    else ui.m_LVSV->Resume(places);
  }
  void Register() override { Listen<PartySpenders>({this, &ThirdFestivalPanel::GetRankInfo}); }
  void GetRankInfo(const PartySpenders& spenders) {
    nameList_ = spenders.places;
    ui.m_LVSV->Resume(places);
  }
  void OnItemShow(Ref<LoopViewPoolCell> cell, int index) {
    auto& its = cell.As<ThirdFestivalPanelCell>()->ui;
    // With two spenders, index 2 gives null: the name stays empty.
    const PartySpender* who = size_t(index) < nameList_.size() ? &nameList_[size_t(index)] : nullptr;
    SetActive(its.ranklist1, index == 0);
    SetActive(its.ranklist2, index == 1);
    SetActive(its.ranklist3, index == 2);
    SetText(its.name, who ? PlainText(who->player) : "");
    // Ranks in the table count from 1, rows from 0.
    auto row = ConfigManager::Get<PartyRankCfgLoader>()->GetCfgByLevelAndRank(WorldLevel(), index + 1);
    // The rewards fit the sex of the player in that place, or the viewer's own if the place is
    // empty.
    ShowRewards(its.items, row ? ForSex(row->itemInfoList, who ? who->sex : Sex()) : std::vector<ItemInfo>());
    // Must follow ShowRewards, because it reads the items that the slots now hold.
    for (const Ref<Node>& slot : its.items->node->Children())  // only equipment has a rank
      SetEquipRankNum({slot, "JieNum"}, FindLook(KeyOf(slot)).rank, KeyOf(slot));
  }
  void OnItemClick(int, Ref<Node> slot) { TipsUtil::OnlyShowTipsByID(KeyOf(slot)); }
};
REGISTER(ThirdFestivalPanel);
