/*
 * Draws the server's random numbers and decides whether attempts succeed. Two separate generators
 * are created at first use, and the dice word seeds both again. The fortune word stores a result
 * with the player, which the next attempt uses up.
 */
#include "sandbox/answers/forge/luck.h"

#include "base/log.h"
#include "base/watched_step.h"
#include "platform/device/frame_time.h"
#include "sandbox/answers/answers.h"

namespace sandbox {

static std::minstd_rand& Chance() {
  static std::minstd_rand chance(FrameTime::NewSeed());
  return chance;
}
struct Fortune {
  FIELD(int, next);
};  // 0 by chance, 1 the next attempt succeeds, 2 it fails

std::mt19937& BoxRandom() {
  static std::mt19937 dice{FrameTime::NewSeed()};
  return dice;
}
int Roll(int from, int to) { return std::uniform_int_distribution(std::min(from, to), std::max(from, to))(Chance()); }
bool Succeeds(Player& p, double rate) {
  if (rate > 2)
    LogErrorOnce(Format("{0}: a chance of {1} is always: 0.3 is thirty in a hundred", {WatchedStep::Latest(), rate}));
  // Reading the forced result also clears it, so it holds for one attempt only. No random number
  // is drawn for it.
  const int wanted = std::exchange(p.State<Fortune>().next, 0);
  const bool succeeds = wanted ? wanted == 1 : std::uniform_real_distribution<>()(Chance()) < rate;
  if (!succeeds) Gets(p, "a try");
  return succeeds;
}

ANSWERS {
  Word("dice NUMBER: sets the seed, so that chance gives the same results each time", [](World&, Args a) {
    Chance().seed(unsigned(a.Int(0)));
    BoxRandom().seed(unsigned(a.Int(0)));
  });
  Word("fortune 1|2: makes the next random attempt succeed (1) or fail (2)",
      [](Player& p, Args a) { p.State<Fortune>().next = a.Int(0); });
}

}  // namespace sandbox
