// The arena's ranking, and the reward for each place.
#include "net/network_manager.h"
#include "records/arena.h"
#include "tables/arena.h"
#include "ui/items/reward_slot.h"
#include "ui/lists/list_rows.h"
#include "ui/panel.h"

// Lists the arena's ranking with the reward for each place, together with the player's own and
// target places. OnStart sends the request; the ArenaPlaceList that comes back fills the texts
// and, through ranks_, has ShowRank fill the rows. ShowReward serves both the rows and the two
// single places, and reads day_ from the same record.
struct ArenaRankCellManifest {
  WIDGET(Text, m_rank_text);
  WIDGET(Rect, m_ranking_1);
  WIDGET(Rect, m_ranking_2);
  WIDGET(Rect, m_ranking_3);
  WIDGET(Text, m_name_text);
  WIDGET(Rect, m_reward);
};
class ArenaRankCell : public CellOf<ArenaRankCellManifest> {};
REGISTER(ArenaRankCell);

struct ArenaRankPanelManifest {
  WIDGET(TriggerListener, m_Esc);
  WIDGET(Text, m_self_rank_text);
  WIDGET(Rect, m_self_reward);
  WIDGET(Text, m_target_rank_text);
  WIDGET(Rect, m_target_reward);
  WIDGET(LoopVerticalScrollView, m_RankScrollView, ArenaRankCell);
};
class ArenaRankPanel : public UIBase {
  ArenaRankPanelManifest ui;
  ListRows<ArenaPlaceList::Entry> ranks_;
  int day_ = 0;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_Esc, {this, [this] { Close(); }});
    ranks_.Use(ui.m_RankScrollView, {this, &ArenaRankPanel::ShowRank});
  }
  void OnStart() override { Send(SeeArenaPlaces()); }
  void Register() override {
    Listen<ArenaPlaceList>({this, [this](const ArenaPlaceList& told) {
      // Set before the rewards are shown, because ShowReward picks the band's reward for this day,
      // also for the rows.
      day_ = told.day;
      SetText(ui.m_self_rank_text, told.own);
      SetText(ui.m_target_rank_text, told.target);
      ShowReward(ui.m_self_reward, told.own);
      ShowReward(ui.m_target_reward, told.target);
      ranks_.Open(told.best);
    }});
  }
  void ShowReward(WidgetOf<Node> row, int rank) {
    auto band = ConfigManager::Get<ArenaRankAwardCfgLoader>()->GetConfig(rank);
    // A rank without a band is shown with an empty list of things.
    ShowAmounts(row, "item_{0}", band ? band->For<Things>(day_) : Things(), 0);
  }
  void ShowRank(Ref<LoopViewPoolCell> cell, const ArenaPlaceList::Entry& info) {
    auto& row = cell.As<ArenaRankCell>()->ui;
    cell->node->name = std::to_string(info.place);
    SetActive(row.m_ranking_1, info.place == 1);
    SetActive(row.m_ranking_2, info.place == 2);
    SetActive(row.m_ranking_3, info.place == 3);
    // The first three places have a node of their own instead of the number: place 2 shows
    // m_ranking_2, while 4 or 0 shows the text.
    SetActive(row.m_rank_text, info.place < 1 || info.place > 3);
    SetText(row.m_rank_text, info.place);
    SetText(row.m_name_text, PlainText(info.name));
    ShowReward(row.m_reward, info.place);
  }
};
REGISTER(ArenaRankPanel);
