#pragma once  // To keep a player from pouring words or questions over others: IsFlood<Talker>(p)
#include "sandbox/answers/answers.h"

namespace sandbox {

// Ten in ten seconds are a talk, more are a flood. The counter is a state of the feature's own:
//
//   struct Talker { FIELD(int64_t, since); FIELD(int, lines); };
template <class Counter>
bool IsFlood(Player& p) {
  Counter& counter = p.State<Counter>();
  if (p.world.Now() - counter.since > 10'000) counter = {p.world.Now(), 0};
  return ++counter.lines > 10;
}

}  // namespace sandbox
