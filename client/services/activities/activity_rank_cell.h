#pragma once  // To show an entry of a ranking, with medals for the first three: ActivityRankCell
#include "ui/panel.h"

struct ActivityRankInfo {
  int Rank = 0;  // starts at 1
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
