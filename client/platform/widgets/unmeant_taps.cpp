#include "platform/widgets/unmeant_taps.h"

#include "base/clock.h"
#include "platform/scene/scene.h"
#include "platform/widgets/pointer.h"
#include "platform/widgets/selectable.h"

namespace {
struct Pause {
  double end;
  Ref<Node> node;  // none: a place
  Box2 area;
  double longest = 0;  // for a place: its end, however long somebody taps on
};
std::vector<Pause> pauses;
double groundRests = 0;  // until then
double tidied = 0;  // then
int run = 0;

std::vector<Pause>& Now() {
  if (std::exchange(run, Scene::Run()) != run) {
    pauses.clear();
    groundRests = 0;
  }
  if (std::exchange(tidied, FrameClock::RealNow()) != FrameClock::RealNow())
    std::erase_if(pauses, [](const Pause& pause) { return FrameClock::RealNow() >= pause.end; });
  return pauses;
}
}  // namespace

void UnmeantTaps::IgnoreOn(const Ref<Node>& node, float seconds) {
  if (!node) return;
  Now().push_back({FrameClock::RealNow() + seconds, node, {}});
  Pointers::Forget(node);
}
void UnmeantTaps::AcceptOn(const Ref<Node>& node) {
  std::erase_if(Now(), [&](const Pause& pause) { return pause.node && pause.node == node; });
}
void UnmeantTaps::SaysOtherWords(const Ref<Node>& text) {
  const Ref<Node> button = text->Get<Selectable>() ? text : text->Parent();
  if (button && button->IsActive() && button->Get<Selectable>()) IgnoreOn(button);
}
void UnmeantTaps::IgnoreIn(const Box2& area, float seconds) {
  constexpr double more = 1.5;  // seconds
  const double end = FrameClock::RealNow() + seconds;
  Now().push_back({end, nullptr, area, end + more});
}
void UnmeantTaps::GoOnIn(Vec2 position) {
  for (Pause& pause : Now())
    if (pause.area.Contains(position))
      pause.end = std::max(pause.end, std::min(FrameClock::RealNow() + moment, pause.longest));
}
void UnmeantTaps::IgnoreOnGround(float seconds) {
  Now();
  groundRests = std::max(groundRests, FrameClock::RealNow() + seconds);
}
bool UnmeantTaps::IgnoresGround() {
  Now();
  return FrameClock::RealNow() < groundRests;
}

bool UnmeantTaps::Ignores(const Ref<Node>& under, Vec2 position) {
  return std::ranges::any_of(Now(), [&](const Pause& pause) {
    return pause.area.Contains(position) || (pause.node && under && under->IsBelow(pause.node.get()));
  });
}
