#pragma once  // To show who leads in an activity, and the player's own rank: ActivityRanking
#include <vector>

#include "records/activities.h"
#include "services/activities/activity_rank_cell.h"

// The server's ranking for an activity:
//
//   Send(AskWhoLeads{activity});
//   Listen<LeadingPlayers>({this, [this](const LeadingPlayers& leading) { ranking_ = ActivityRanking(leading); }});
struct ActivityRanking {
  int activity = 0;
  std::vector<ActivityRankInfo> places;

  ActivityRanking() = default;
  explicit ActivityRanking(const LeadingPlayers& leading);
  int PlaceOf(std::string_view player) const;  // if a name occurs twice, the last rank; 0: not in the ranking
};
