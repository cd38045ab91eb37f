#pragma once
#include "services/activities/followed_activity.h"
#include "services/activities/level_reward_cell.h"
#include "tables/activity_deals.h"
#include "ui/panel.h"

// Windows that the points draw opens and fills: items for points, and the rewards for places in the ranking.

using PointsRows = activity_template_11Loader::Rows;

// A window with a cell for each of some rows of the activity. The cells' nodes are named after the rows' keys.
class PointsWindow : public UIBase {
 public:
  virtual void InitData(const PointsRows& rows, int activity);

 protected:
  HANDLER(ClickExit);
  void ClickExit() { Close(); }
  void UnRegister() override { followed_.Stop(); }
  void ShowRowsIn(const Ref<LoopScrollView>& list);  // to be called in Init
  virtual void ShowRow(const Ref<LoopViewPoolCell>& cell, const PointsRow& row) = 0;
  static int KeyAt(const Ref<Node>& button) { return KeyOf(button->GetAbove<LoopViewPoolCell>()); }

  int activityID_ = 0;

 private:
  Ref<LoopScrollView> list_;
  PointsRows rows_;
  FollowedActivity followed_;
};

struct PointsRedeemPanelManifest {
  WIDGET(LoopVerticalScrollView, m_loopView, PointsRedeemCell);
  WIDGET(Text, myNum);
};
class PointsRedeemPanel : public PointsWindow {
 public:
  void InitData(const PointsRows& rows, int activity) override;

 private:
  HANDLER(ClickExcharge);
  HANDLER(ClickItemShowTips);
  void Init() override;
  void Register() override;
  void ShowPoints();
  void ShowRow(const Ref<LoopViewPoolCell>& cell, const PointsRow& row) override;
  void ClickExcharge(int, Ref<Node> button);
  void ClickItemShowTips(int, Ref<Node> icon);  // `icon` is in a slot named after its item
  PointsRedeemPanelManifest ui;
};

struct PrizeRankRecordsPanelManifest {
  WIDGET(LoopVerticalScrollView, m_loopView, LevelRewardCell);
};
class PrizeRankRecordsPanel : public PointsWindow {
  HANDLER(ClickExcharge);
  HANDLER(ClickItemShowTips);
  void Init() override;
  void ShowRow(const Ref<LoopViewPoolCell>& cell, const PointsRow& row) override;
  void ClickExcharge(int, Ref<Node> button);
  void ClickItemShowTips(int, Ref<Node> slot);
  PrizeRankRecordsPanelManifest ui;
};
