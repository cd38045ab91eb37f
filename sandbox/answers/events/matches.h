#pragma once  // To answer players who seek others for a contest, before they go there: OnMatch
#include "sandbox/answers/answers.h"
#include "tables/scene_kind.h"

namespace sandbox {

// One command asks for all contests, and one ends the search. Each kind says what it does about them:
//
//   OnMatch(EventDefine::CrossServer, {.seek = Seek, .stop = [](Player& p) { ... }});
//
// `stop` says whether he has sought there. Of two searches the first kind's ends: its window lies over the other one.
struct Matching {
  void (*seek)(Player&, int event, bool asTeam) = nullptr;
  bool (*stop)(Player&) = nullptr;
};
void OnMatch(EventDefine kind, Matching answers);

}  // namespace sandbox
