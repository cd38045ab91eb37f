#pragma once  // To keep a player from flooding others with lines or requests: IsFlood<Talker>(p)
#include "sandbox/answers/answers.h"

namespace sandbox {

// Returns true for more than ten calls in ten seconds. The counter is a state of the feature:
//
//   struct Talker { FIELD(int64_t, since); FIELD(int, lines); };
template <class Counter>
bool IsFlood(Player& p) {
  Counter& counter = p.State<Counter>();
  if (p.world.Now() - counter.since > 10'000) counter = {p.world.Now(), 0};
  return ++counter.lines > 10;
}

}  // namespace sandbox
