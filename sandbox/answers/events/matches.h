#pragma once  // To search opponents for a contest before players enter it: OnMatch
#include "sandbox/answers/answers.h"
#include "tables/scene_kind.h"

namespace sandbox {

// Clients have one request to search for any contest, and one to stop. Each kind of contest declares its functions:
//
//   OnMatch(EventDefine::CrossServer, {.seek = Seek, .stop = [](Player& p) { ... }});
//
// `stop` returns whether the player was searching there. If a player searches for two contests, the first declared kind
// stops, because its window covers the other one.
struct Matching {
  void (*seek)(Player&, int event, bool asTeam) = nullptr;
  bool (*stop)(Player&) = nullptr;
};
void OnMatch(EventDefine kind, Matching answers);

}  // namespace sandbox
