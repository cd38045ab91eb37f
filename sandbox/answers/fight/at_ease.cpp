/*
 * Holds back a call until the player rests: Wait looks once a second and schedules itself again,
 * while the awaited set keeps a function from being queued twice. AfterHunt only waits if the
 * player fights or NoteHunted was called shortly before.
 */
#include "sandbox/answers/fight/at_ease.h"

#include <set>

#include "sandbox/world/scene.h"
#include "sandbox/world/world.h"

namespace sandbox {
namespace {
struct Ease {
  using EndsWithServer = void;
  int64_t huntedAt = 0;
  std::set<void (*)(Player&)> awaited;
};
constexpr int Rests = 4;  // seconds

void Wait(Player& p, void (*then)(Player&), Vec3 at, int rested) {
  p.world.After(1, {&p, [&p, then, at, rested] {
    const bool isBusy = p.Get(prop::FightState) || p.Get(prop::Dead) || !p.IsShown() || p.scene->row.IsVisited() ||
        glm::distance(p.at, at) > 0.5f;
    // A busy second sets the count back to 0. At rest, the checks see 0, 1, 2, 3 and 4, and the
    // fifth makes the call.
    if (p.client && (isBusy || rested < Rests)) return Wait(p, then, p.at, isBusy ? 0 : rested + 1);
    // Removed before the call, so that the function can ask to wait again.
    p.State<Ease>().awaited.erase(then);
    then(p);
  }});
}
}  // namespace

void WhenAtEase(Player& p, void (*then)(Player&)) {
  if (p.State<Ease>().awaited.insert(then).second) Wait(p, then, p.at, 0);
}

void AfterHunt(Player& p, void (*then)(Player&)) {
  constexpr int64_t pause = 10'000;  // milliseconds
  const bool hunts = p.Get(prop::FightState) || p.world.Now() - p.State<Ease>().huntedAt <= pause;
  if (hunts) WhenAtEase(p, then);
  else then(p);
}
void NoteHunted(Player& p) { p.State<Ease>().huntedAt = p.world.Now(); }

}  // namespace sandbox
