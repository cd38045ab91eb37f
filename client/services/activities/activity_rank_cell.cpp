/*
 * Shows ranks 1 to 3 as one of three medals and any later rank as a number, beside the player's
 * name and progress.
 */
#include "services/activities/activity_rank_cell.h"

REGISTER(ActivityRankCell);

void ActivityRankCell::SetRankInfo(const ActivityRankInfo& info) {
  SetActive(ui.First, info.Rank == 1);
  SetActive(ui.Second, info.Rank == 2);
  SetActive(ui.Third, info.Rank == 3);
  SetActive(ui.Rank, info.Rank > 3);
  SetText(ui.Rank, std::to_string(info.Rank));
  SetText(ui.PlayerName, PlainText(info.PlayerName));
  SetText(ui.Progress, info.Progress);
}
