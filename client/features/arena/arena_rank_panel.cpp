// Who leads in the arena, and what each place earns.
#include "net/network_manager.h"
#include "tables/arena.h"
#include "ui/items/item_slot.h"
#include "ui/lists/list_rows.h"
#include "ui/panel.h"

struct RankInfo {
  int rank = 0;
  std::string name;
};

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
  WIDGET(Text, m_self_rank_text);
  WIDGET(Rect, m_self_reward);
  WIDGET(Text, m_target_rank_text);
  WIDGET(Rect, m_target_reward);
  WIDGET(LoopVerticalScrollView, m_RankScrollView, ArenaRankCell);
};
class ArenaRankPanel : public UIBase {
  ArenaRankPanelManifest ui;
  ListRows<RankInfo> ranks;
  int day_ = 0;

  void Init() override {
    ReadManifest(ui);
    ranks.Use(ui.m_RankScrollView, {this, &ArenaRankPanel::ShowRank});
  }
  void OnStart() override { NetworkManager::SendCustom(CLIENT_CUSTOMMSG_REQUEST_ARENA_RANK_DATA); }
  void Register() override {
    Listen(SERVER_CUSTOMMSG_ARENA_RANK_DATA, {this, [this](SERVER_CUSTOM_MESSAGE_ENUM, QuickVarList& args) {
      day_ = args.GetInt(0);
      SetText(ui.m_self_rank_text, args.GetInt(1));
      SetText(ui.m_target_rank_text, args.GetInt(2));
      ShowReward(ui.m_self_reward, args.GetInt(1));
      ShowReward(ui.m_target_reward, args.GetInt(2));
      std::vector<RankInfo> all;
      for (int i = 3; i + 1 < args.Count(); i += 2) all.push_back({args.GetInt(i), args.GetString(i + 1)});
      ranks.Open(all);
    }});
  }
  void ShowReward(WidgetOf<Node> row, int rank) {
    auto band = ConfigManager::Get<ArenaRankAwardCfgLoader>()->GetConfig(rank);
    ShowItems(row, band ? band->For<Things>(day_) : Things());
  }
  void ShowRank(Ref<LoopViewPoolCell> cell, const RankInfo& info) {
    auto& row = cell.As<ArenaRankCell>()->ui;
    SetActive(row.m_ranking_1, info.rank == 1);
    SetActive(row.m_ranking_2, info.rank == 2);
    SetActive(row.m_ranking_3, info.rank == 3);
    SetActive(row.m_rank_text, info.rank > 3);
    SetText(row.m_rank_text, info.rank);
    SetText(row.m_name_text, PlainText(info.name));
    ShowReward(row.m_reward, info.rank);
  }
};
REGISTER(ArenaRankPanel);
