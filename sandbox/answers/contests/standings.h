#pragma once  // To have a contest in which everybody gathers points, with places, and prizes by letter: Contest(EventDefine::SheiYuPVP, {...})
#include "sandbox/answers/events/events.h"
#include "tables/event_prizes.h"

// Contests that go on for a while, whoever falls meanwhile: each player has points and a place, and at the end a
// letter brings the prize for it, also to who has left before. The event itself is one as any other, which begins with
// BeginContest:
//
//   Event(EventDefine::SheiYuPVP,
//       {.way = Way::Waiting, .sides = Sides::Nobody, .began = BeginContest, .prizes = ForStaying});
//   Contest(EventDefine::SheiYuPVP, {.points = 10, .show = ShowPlaces, .prize = RuleUtils::GetSyzfMailDrop});
//
// The rule says with "ExecuteTime" how many seconds it goes on.
namespace sandbox {

struct Standing {
  int64_t guid = 0;  // below 0: whom the server leads
  std::string name;
  int level = 0, power = 0, camp = 0;
  int64_t score = 0;
  int kills = 0, deaths = 0, inARow = 0, mostInARow = 0;
  bool hasLastBlow = false;
};
using Standings = std::vector<Standing>;  // the best first

struct ContestKind {
  int points = 0;  // for another player who is felled
  void (*show)(Scene&, const Standings&) = nullptr;  // to the clients, after each change
  RuleUtils::Drops (*prize)(const RuleCfg&, int place) = nullptr;
  void (*scored)(Player&, const RuleCfg&, int64_t score) = nullptr;
};
void Contest(EventDefine kind, ContestKind special);

const Standings& StandingsIn(Scene& scene);
int PlaceOf(Scene& scene, const Player& p);  // from 1 on; 0: he has none
void Score(Scene& scene, Player& who, const std::function<void(Standing&)>& change);

void BeginContest(Scene& scene, const RuleCfg& event);
void EndContest(Scene& scene);  // the camp with more points has won, or the first three
Amounts ForStaying(Scene&, Player& p, const RuleCfg& event, bool won);  // the prizes of the rule, whoever has won
// warriors of the server, once a scene; beside or against the first player, as the event has it
void FillUp(Player& first, int players, double strength = 1);

// Rows of a record that clients read, in this order; there are never fewer than before.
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
