#pragma once  // To build a screen that pages through rankings, shows who leads them and where the player stands: RankingPage, the part ranking_page
#include "figures/other_player.h"
#include "figures/ui_model.h"
#include "records/rankings.h"
#include "ui/lists/chosen_rows.h"
#include "ui/panel.h"

struct RankTypeCellManifest {
  WIDGET(Text, m_name);
};
class RankTypeCell : public CellOf<RankTypeCellManifest> {};

struct RankingPageManifest {
  WIDGET(UIModel, m_uiModel);  // who leads it, his guild, power and name
  WIDGET(Text, m_guild_text);
  WIDGET(Rect, m_no_guild);
  WIDGET(Text, m_fight_text);
  WIDGET(Text, m_name_text);
  WIDGET(TriggerListener, m_before);
  WIDGET(TriggerListener, m_next);
  WIDGET(Text, m_page);
  WIDGET(LoopVerticalScrollView, m_types_View, RankTypeCell);
  WIDGET(Text, m_type_name);  // what counts there
  WIDGET(Text, m_self_rank);  // the player's own row
  WIDGET(Text, m_self_name);
  WIDGET(Text, m_self_prof);
  WIDGET(SImage, m_self_grade);
  WIDGET(Text, m_self_type_name);
  WIDGET(Text, m_self_type_name_value);
  WIDGET(Rect, topLevelImage);  // a level beyond the top
  WIDGET(Rect, m_rank_0);
  WIDGET(Rect, m_rank_1);
  WIDGET(Rect, m_rank_2);
  WIDGET(Rect, m_rank_3);
  WIDGET(Rect, m_rank_4);
  WIDGET(Rect, m_rank_5);
  WIDGET(Rect, m_rank_6);
};

// Rankings by the seven. A tap on somebody shows him. An empty answer leaves the page that is shown.
class RankingPage : public UIBase {
 protected:
  explicit RankingPage(std::vector<Ranking> rankings) : rankings_(std::move(rankings)) {}

  void Init() override;
  void OnStart() override;
  void Register() override;

  OPERATION(ShowPanelInfo);  // its number in the list: from the first page on
  HANDLER(TriggerSelected);
  HANDLER(CheckInfo);
  void ShowPanelInfo(int showType);
  void TriggerSelected(int, Ref<Node> cell);
  void CheckInfo(int, Ref<Node> row);

 private:
  struct Value {
    std::string text;
    bool isBeyondTop = false;
  };
  Ranking Shown() const {
    return rankings_[size_t(std::clamp(types_.Chosen() ? *types_.Chosen() : 0, 0, int(rankings_.size()) - 1))];
  }
  bool IsEmpty(int type) const;
  void ShowRanking();  // the chosen one, from its first page on
  void Clear();
  void Ask(int page);
  void OnRanking(const QuickVarList& args);
  void ShowRow(const Ref<Node>& row, const RankedPlayer& player) const;
  void ShowLeader(const RankedPlayer& player);
  void ShowOwn();
  static Value ValueOf(Ranking ranking, const RankedPlayer& player, int topLevel);
  static RankedPlayer OwnValue(Ranking ranking);

  const std::vector<Ranking> rankings_;
  RankingPageManifest ui;
  ChosenRows<int> types_;
  std::vector<Ref<Node>> m_rankList;
  std::vector<std::string> checkInfoDic;  // who stands in which row
  std::optional<PlayerLook> leader_;  // as he stands there
  int curPage = 1;
  std::optional<int> ownPlace_;  // once the server has told it
};
