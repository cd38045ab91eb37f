#include "services/activities/activity_rank_cell.h"

REGISTER(ActivityRankCell);

void ActivityRankCell::SetRankInfo(const ActivityRankInfo& info) {
  const bool isFree = info.PlayerName.empty();  // nobody has the place
  const int medal = isFree ? 0 : info.Rank;
  SetActive(ui.First, medal == 1);
  SetActive(ui.Second, medal == 2);
  SetActive(ui.Third, medal == 3);
  SetActive(ui.Rank, isFree || info.Rank > 3);
  SetText(ui.Rank, isFree ? "-" : std::to_string(info.Rank));
  SetText(ui.PlayerName, isFree ? "-" : PlainText(info.PlayerName));
  SetText(ui.Progress, isFree ? "-" : info.Progress);
}
