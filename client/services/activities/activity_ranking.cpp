#include "services/activities/activity_ranking.h"

#include <ranges>

ActivityRanking::ActivityRanking(QuickVarList& args) : activity(args.GetInt(0)) {
  for (int i = 1; i < args.Count(); i += 3)
    places.push_back({args.GetInt(i), args.GetString(i + 1), std::to_string(args.GetInt(i + 2))});
}
int ActivityRanking::PlaceOf(std::string_view player) const {
  for (auto& one : places | std::views::reverse)
    if (!one.PlayerName.empty() && one.PlayerName == player) return one.Rank;
  return 0;
}
