#include "sandbox/answers/forge/luck.h"

#include <random>

#include "sandbox/answers/answers.h"

namespace sandbox {

static std::minstd_rand chance(7);
struct Fortune { FIELD(int, next); };  // 0 as it comes, 1 the next one succeeds, 2 it fails

int Roll(int from, int to) { return std::uniform_int_distribution(from, to)(chance); }
bool Succeeds(Player& p, double rate) {
  const int wanted = std::exchange(p.State<Fortune>().next, 0);
  return wanted ? wanted == 1 : std::uniform_real_distribution<>()(chance) < rate;
}

ANSWERS {
  Word("fortune 1|2: the next thing that may fail succeeds, or fails", [](Player& p, Args a) { p.State<Fortune>().next = a.Int(0); });
}

}  // namespace sandbox
