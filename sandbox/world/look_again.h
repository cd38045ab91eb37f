#pragma once  // To act when something of a player ends, such as a title for a week: LookAgain(p, until, EndOld)
#include <map>

#include "sandbox/world/player.h"
#include "sandbox/world/world.h"

namespace sandbox {

struct LooksAhead {
  using EndsWithServer = void;
  std::map<void (*)(Player&), int64_t> at;
};

// Calls `look` at the time `at`. If it is asked for several times, the latest `at` counts. The call may come earlier;
// `look` then asks again for the right time.
inline void LookAgain(Player& p, int64_t at, void (*look)(Player&)) {
  constexpr int64_t longest = 30 * LengthOfDay;
  if (std::exchange(p.State<LooksAhead>().at[look], at) == at) return;
  p.world.After(double(std::min(at - p.world.Now(), longest)) / 1000, {&p, [&p, at, look] {
    int64_t& planned = p.State<LooksAhead>().at[look];
    if (planned != at) return;
    planned = 0;
    look(p);
  }});
}

}  // namespace sandbox
