#include "platform/widgets/unmeant_taps.h"

#include "base/clock.h"
#include "platform/scene/scene.h"

namespace {
struct Pause {
  double end;
  Ref<Node> node;  // none: a place
  Box2 area;
};
std::vector<Pause> pauses;
int run = 0;

std::vector<Pause>& Now() {
  if (std::exchange(run, Scene::Run()) != run) pauses.clear();
  std::erase_if(pauses, [](const Pause& pause) { return FrameClock::RealNow() >= pause.end; });
  return pauses;
}
}  // namespace

void UnmeantTaps::IgnoreOn(const Ref<Node>& node, float seconds) {
  if (node) Now().push_back({FrameClock::RealNow() + seconds, node, {}});
}
void UnmeantTaps::IgnoreIn(const Box2& area, float seconds) { Now().push_back({FrameClock::RealNow() + seconds, nullptr, area}); }

bool UnmeantTaps::Ignores(const Ref<Node>& under, Vec2 position) {
  return std::ranges::any_of(Now(), [&](const Pause& pause) {
    return pause.area.Contains(position) || (pause.node && under && under->IsBelow(pause.node.get()));
  });
}
