#pragma once  // To show a place of a ranking in a list: a medal for the first three, the name, what was reached: ActivityRankCell
#include "ui/panel.h"

struct ActivityRankInfo {
  int Rank = 0;  // from 1 on
  std::string PlayerName, Progress;
};

struct ActivityRankCellManifest {
  WIDGET(Text, Rank);
  WIDGET(Rect, First);
  WIDGET(Rect, Second);
  WIDGET(Rect, Third);
  WIDGET(Text, PlayerName);
  WIDGET(Text, Progress);
};
class ActivityRankCell : public CellOf<ActivityRankCellManifest> {
 public:
  void SetRankInfo(const ActivityRankInfo& info);
};
