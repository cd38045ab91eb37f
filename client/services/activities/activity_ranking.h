#pragma once  // To show who leads in an activity, and at which place the player stands: ActivityRanking
#include <vector>

#include "records/activities.h"
#include "services/activities/activity_rank_cell.h"

// The server's answer to the question who leads in an activity:
//
//   Send(AskWhoLeads{activity});
//   Listen<LeadingPlayers>({this, [this](const LeadingPlayers& leading) { ranking_ = ActivityRanking(leading); }});
struct ActivityRanking {
  int activity = 0;
  std::vector<ActivityRankInfo> places;

  ActivityRanking() = default;
  explicit ActivityRanking(const LeadingPlayers& leading);
  int PlaceOf(std::string_view player) const;  // the last that has the name; 0: he isn't listed
};
