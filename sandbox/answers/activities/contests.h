#pragma once  // To let players compete in an activity: AddContest, EndContest
// To know who leads a contest: CurrentRanking, ShownRanking
// To send the prizes of a contest: SendPrizes
#include "sandbox/answers/activities/activities.h"
#include "tables/activity_deals.h"

// An activity of template 3: a ranking with a prize for each place. Its file only says what counts:
//
//   AddContest(21012, [](Player& p) -> int64_t { return p.Get(prop::Level); });
//
// Clients ask for the list and for the leader's look. When the contest is over, SendPrizes sends a letter to all
// winners.
namespace sandbox {

// `unit`: how much of the result counts as 1 in the document. `shown`: what the list shows instead of the result.
void AddContest(int activity, int64_t (*reached)(Player&), int64_t unit = 1, int64_t (*shown)(Player&) = nullptr);
// Returns all players with a result, the best first.
std::vector<std::pair<int64_t, Ref<Player>>> CurrentRanking(World& world, int activity);

// The ranking as its page shows it. After the end of a contest it no longer changes.
struct ContestPlace {
  FIELD(std::string, name);
  FIELD(int, reached);
};
struct ContestList {
  FIELD(std::vector<ContestPlace>, places);
  FIELD(std::vector<int>, leader);  // the look of the first
};
ContestList ShownRanking(World& world, int activity);
void TellAll(World& world, int activity);  // sends the ranking to everybody online
void EndContest(World& world, int activity);
void ShowLeader(Player& p, const Player& leader);  // sends the leader's look
void SendPrizes(World& world, const activity_template_3Loader& activity);
// Sends the prize of the best row, from `place` on, whose condition `reached` meets. Sends nothing if there is none.
void SendPrize(Player& player, const activity_template_3Loader& activity, int place, int64_t reached);

}  // namespace sandbox
