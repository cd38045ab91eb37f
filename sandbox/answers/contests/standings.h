#pragma once  // To hold a contest with points, ranks, and prizes by letter: Contest(EventDefine::SheiYuPVP, {...})
#include "sandbox/answers/events/events.h"
#include "tables/event_prizes.h"

// Contests that run for a fixed time, however often players die. Each player has points and a rank. At the end a letter
// brings the prize for the rank, also to players who have left. Declare the event like any other, with BeginContest,
// and then the contest:
//
//   Event(EventDefine::SheiYuPVP,
//       {.way = Way::Waiting, .sides = Sides::Nobody, .began = BeginContest, .prizes = ForStaying});
//   Contest(EventDefine::SheiYuPVP, {.points = 10, .show = ShowPlaces, .prize = RuleUtils::GetSyzfMailDrop});
//
// "ExecuteTime" of the rule is the length in seconds.
namespace sandbox {

struct Standing {
  int64_t guid = 0;  // below 0: a fighter of the server
  std::string name;
  int level = 0, power = 0, camp = 0;
  int64_t score = 0;
  int kills = 0, deaths = 0, inARow = 0, mostInARow = 0;
  bool hasLastBlow = false;
};
using Standings = std::vector<Standing>;  // the best first

struct ContestKind {
  int points = 0;  // for defeating another player
  void (*show)(Scene&, const Standings&) = nullptr;  // sends the ranking to the clients, after each change
  RuleUtils::Drops (*prize)(const RuleCfg&, int place) = nullptr;
  void (*scored)(Player&, const RuleCfg&, int64_t score) = nullptr;
};
void Contest(EventDefine kind, ContestKind special);

const Standings& StandingsIn(Scene& scene);
int PlaceOf(Scene& scene, const Player& p);  // from 1 on; 0: no rank
void Score(Scene& scene, Player& who, const std::function<void(Standing&)>& change);

void BeginContest(Scene& scene, const RuleCfg& event);
void EndContest(Scene& scene);  // the camp with more points has won, or the first three players
// Returns the prizes of the rule, also after a defeat.
Amounts ForStaying(Scene&, Player& p, const RuleCfg& event, bool won);
// Adds fighters of the server, once for each scene. The event decides whether they fight for or against the first
// player.
void FillUp(Player& first, int players, double strength = 1);

// Shows a ranking in a record of the scene. Rows are never removed.
template <class Record>
void ShowRows(Scene& scene, const std::vector<Record>& all) {
  auto rows = Record::Of(scene);
  for (int i = 0; i < int(all.size()); ++i) {
    if (i < rows.Count()) rows.Set(i, all[size_t(i)]);
    else rows.Add(all[size_t(i)]);
  }
}
template <class Record>
void ShowRows(Scene& scene, const Standings& all, Record (*rowOf)(const Standing&)) {
  std::vector<Record> rows;
  for (const Standing& each : all) rows.push_back(rowOf(each));
  ShowRows(scene, rows);
}

}  // namespace sandbox
