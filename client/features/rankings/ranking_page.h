#pragma once  // To build a screen that pages through rankings, shows who leads them and where the player stands: RankingPage, the part ranking_page
#include "figures/ui_model.h"
#include "records/rankings.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/panel.h"

struct RankTypeCellManifest {
  WIDGET(Text, m_name);
};
class RankTypeCell : public CellOf<RankTypeCellManifest> {};

struct RankingPageManifest {
  WIDGET(UIModel, m_uiModel);  // who leads it, his guild, power and name
  WIDGET(TriggerListener, m_Exit);
  WIDGET(TriggerListener, m_before);
  WIDGET(TriggerListener, m_next);
  WIDGET(LoopVerticalScrollView, m_types_View, RankTypeCell);
  WIDGET(Text, m_page);
  WIDGET(Text, m_type_name);  // what counts there
  WIDGET(Text, m_self_rank);  // the player's own row
  WIDGET(Text, m_self_name);
  WIDGET(Text, m_self_prof);
  WIDGET(SImage, m_self_grade);
  WIDGET(Text, m_self_type_name);
  WIDGET(Text, m_self_type_name_value);
  WIDGET(Rect, topLevelImage);  // a level beyond the top
  WIDGET(Text, m_guild_text);
  WIDGET(Rect, m_no_guild);
  WIDGET(Text, m_fight_text);
  WIDGET(Text, m_name_text);
  WIDGET(Rect, m_rank_0);
  WIDGET(Rect, m_rank_1);
  WIDGET(Rect, m_rank_2);
  WIDGET(Rect, m_rank_3);
  WIDGET(Rect, m_rank_4);
  WIDGET(Rect, m_rank_5);
  WIDGET(Rect, m_rank_6);
};

// Rankings by the seven. A tap on somebody shows him. An empty answer leaves the page that is shown. Whoever opens it
// says which ranking: ShowPanelInfo, with its number in the list.
class RankingPage : public UIBase {
 protected:
  // and the texts of a row that say what counts, and which style somebody has
  RankingPage(std::vector<Ranking> rankings, const char* value, const char* style)
      : rankings_(std::move(rankings)),
        value_(value),
        style_(style) {}

  void Init() override;
  void OnStart() override;
  void Register() override;

  OPERATION(ShowPanelInfo);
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
  Ranking Shown() const { return rankings_[size_t(curSelectRankType)]; }
  void HideRows();
  void Ask();
  void OnRanking(const QuickVarList& args);
  void SetRankInfo(size_t index, const RankedPlayer& player);
  void SetSelfInfo(int place);
  static Value ValueOf(Ranking ranking, const RankedPlayer& player);
  static Value OwnValue(Ranking ranking);

  const std::vector<Ranking> rankings_;
  const char *const value_, *const style_;
  RankingPageManifest ui;
  Refs<Node> m_rankList;
  std::vector<std::string> checkInfoDic;  // who stands in which row
  int curSelectRankType = 0, curPage = 1;
};
