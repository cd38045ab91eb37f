#pragma once  // To build a panel that shows rankings page by page: RankingPage, the part ranking_page
#include "figures/ui_model.h"
#include "records/rankings.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/panel.h"

struct RankTypeCellManifest {
  WIDGET(Text, m_name);
};
class RankTypeCell : public CellOf<RankTypeCellManifest> {};

struct RankingPageManifest {
  WIDGET(UIModel, m_uiModel);  // the leader of the ranking, with guild, fight power and name
  WIDGET(TriggerListener, m_Exit);
  WIDGET(TriggerListener, m_before);
  WIDGET(TriggerListener, m_next);
  WIDGET(LoopVerticalScrollView, m_types_View, RankTypeCell);
  WIDGET(Text, m_page);
  WIDGET(Text, m_type_name);  // the name of the ranked value
  WIDGET(Text, m_self_rank);  // the "m_self_" widgets are the player's own row
  WIDGET(Text, m_self_name);
  WIDGET(Text, m_self_prof);
  WIDGET(SImage, m_self_grade);
  WIDGET(Text, m_self_type_name);
  WIDGET(Text, m_self_type_name_value);
  WIDGET(Rect, topLevelImage);  // shown for levels beyond the highest one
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

// Shows rankings, seven rows per page, with the leader and the player's own place. A tap on a row opens that player's
// data. An empty answer leaves the page unchanged. The caller selects the ranking by ShowPanelInfo, with its index in
// the list.
class RankingPage : public UIBase {
 protected:
  // `value` and `style` are the names of texts in a row, for the ranked value and the player's fighting style.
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
  Ranking Shown() const { return rankings_[size_t(curSelectRankType_)]; }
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
  Refs<Node> rankList_;
  std::vector<std::string> checkInfoDic_;  // the player's name in each row
  int curSelectRankType_ = 0, curPage_ = 1;
};
