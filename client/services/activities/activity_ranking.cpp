/*
 * Turns the server's list of leaders into entries that a cell can show, and finds a player's rank
 * by name.
 */
#include "services/activities/activity_ranking.h"

#include <ranges>

ActivityRanking::ActivityRanking(const LeadingPlayers& leading) : activity(leading.activity) {
  for (const LeadingPlayer& player : leading.players)
    places.push_back({player.place, player.name, std::to_string(player.reached)});
}
// An empty name gives 0, even if an entry has no name.
int ActivityRanking::PlaceOf(std::string_view player) const {
  for (auto& one : places | std::views::reverse)
    if (!one.PlayerName.empty() && one.PlayerName == player) return one.Rank;
  return 0;
}
