#pragma once  // To show who leads in an activity, and at which place the player stands: ActivityRanking
#include <vector>

#include "net/wire/messages.h"
#include "services/activities/activity_rank_cell.h"

// The server's answer 615 to the question who leads in an activity:
//
//   NetworkManager::SendCustom(CLIENT_CUSTOMMSG_NEW_ACTIVITY_RANK_REF, {activity});
//   Listen(SERVER_CUSTOMMSG_NEW_ACTIVITY_RANK_REF, {this, [this](SERVER_CUSTOM_MESSAGE_ENUM, QuickVarList& args) {
//     ranking_ = ActivityRanking(args);
//   }});
struct ActivityRanking {
  int activity = 0;
  std::vector<ActivityRankInfo> places;

  ActivityRanking() = default;
  explicit ActivityRanking(QuickVarList& args);
  int PlaceOf(std::string_view player) const;  // the last that has the name; 0: he isn't listed
};
