#include "platform/widgets/unmeant_taps.h"

#include "base/clock.h"
#include "platform/scene/scene.h"
#include "platform/widgets/canvas.h"
#include "platform/widgets/pointer.h"
#include "platform/widgets/selectable.h"

// Has to be read before it takes a tap, as long as it is switched on.
class NeedsReading : public Component {};
REGISTER(NeedsReading);

namespace {
struct Pause {
  double end;
  Ref<Node> node;  // none: a place
  Box2 area;
  double longest = 0;  // for a place: its end, however long somebody taps on
  bool hasGone = false;  // the node, from that place
  bool isExpected = false;  // by whoever has just tapped there: there is nothing new to read
  double begin = FrameClock::RealNow();

  bool Holds(const Ref<Node>& under, Vec2 position) const {
    if (hasGone) return area.Contains(position) && !(node && node->IsActive());
    return area.Contains(position) || (node && under && under->IsBelow(node.get()));
  }
};
std::vector<Pause> pauses;
struct Clicked {
  Ref<Node> button;
  double at = 0;
} lastClick;
struct Tapped {
  Vec2 at{-1};
  double time = 0;
  bool isIgnored = false;
} lastTap;
constexpr double longestReading = 3;  // however long somebody taps on
double groundRests = 0;  // until then
double tidied = 0;  // then
int run = 0;

std::vector<Pause>& Now() {
  if (std::exchange(run, Scene::Run()) != run) {
    pauses.clear();
    lastClick = {};
    lastTap = {};
    groundRests = 0;
  }
  if (std::exchange(tidied, FrameClock::RealNow()) != FrameClock::RealNow())
    std::erase_if(pauses, [](const Pause& pause) {
      return FrameClock::RealNow() >= std::max(pause.end, pause.begin + longestReading);
    });
  return pauses;
}

// Whether it has to be read, and the finger was there already.
bool LiesUnderFinger(const Ref<Node>& under) {
  const Ref<NeedsReading> button = under ? under->GetAbove<NeedsReading>() : nullptr;
  return button && button->IsEnabled() && button->node->GetRect() &&
      ScreenArea(*button->node->GetRect()).Contains(lastTap.at);
}
double EndOfReading(const Pause& pause) {
  const bool hasLooked = lastTap.time > pause.begin && !lastTap.isIgnored;
  if (pause.isExpected || hasLooked) return pause.end;
  return std::min(std::max(pause.begin, lastTap.time) + UnmeantTaps::reading, pause.begin + longestReading);
}
}  // namespace

void UnmeantTaps::NeedsReading(const Ref<Node>& button, bool needs) {
  if (button) button->GetOrAdd<::NeedsReading>()->SetEnabled(needs);
}

void UnmeantTaps::IgnoreOn(const Ref<Node>& node, float seconds) {
  if (!node) return;
  Now().push_back({FrameClock::RealNow() + seconds, node, {}});
  Pointers::Forget(node);
}
void UnmeantTaps::AcceptOn(const Ref<Node>& node) {
  std::erase_if(Now(), [&](const Pause& pause) { return pause.node && pause.node == node && !pause.hasGone; });
}
void UnmeantTaps::SaysOtherWords(const Ref<Node>& text) {
  const Ref<Node> button = text->Get<Selectable>() ? text : text->Parent();
  if (!button || !button->IsActive() || !button->Get<Selectable>()) return;
  const bool isExpected = IsRepeated(button);  // its price says by itself when it is another one
  IgnoreOn(button);
  pauses.back().isExpected = isExpected;
}
void UnmeantTaps::IgnoreIn(const Box2& area, float seconds) {
  constexpr double more = 1.5;  // seconds
  const double end = FrameClock::RealNow() + seconds;
  Now().push_back({end, nullptr, area, end + more});
}
// One that fills the screen takes taps for what it shows, see PanelManager.
void UnmeantTaps::HasGone(const Ref<Node>& button) {
  constexpr float largest = 0.25f;  // of the screen
  const Ref<Canvas> canvas = button->GetRect() ? Canvas::Of(*button) : nullptr;
  const Ref<Camera> camera = canvas ? canvas->GetCamera() : nullptr;
  if (!camera) return;
  const Box2 area = ScreenArea(*button->GetRect());
  const Vec2 screen = camera->PixelSize();
  if (area.width * area.height > largest * screen.x * screen.y) return;
  Now().push_back({.end = FrameClock::RealNow() + moment, .node = button, .area = area, .hasGone = true});
}
bool UnmeantTaps::IgnoresTap(const Ref<Node>& under, Vec2 position) {
  const bool isIgnored = Ignores(under, position);
  lastTap = {position, FrameClock::RealNow(), isIgnored};
  if (isIgnored)
    for (Pause& pause : Now())
      if (pause.area.Contains(position))
        pause.end = std::max(pause.end, std::min(FrameClock::RealNow() + moment, pause.longest));
  return isIgnored;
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
  const bool isToBeRead = LiesUnderFinger(under);
  return std::ranges::any_of(Now(), [&](const Pause& pause) {
    return pause.Holds(under, position) &&
        FrameClock::RealNow() < std::max(pause.end, isToBeRead ? EndOfReading(pause) : 0);
  });
}

void UnmeantTaps::NoteClick(const Ref<Node>& button) {
  Now();
  lastClick = {button, FrameClock::RealNow()};
}
bool UnmeantTaps::IsRepeated(const Ref<Node>& button) {
  constexpr double rhythm = 2;  // seconds, with the answer of a server between two taps
  Now();
  return button && lastClick.button == button && FrameClock::RealNow() - lastClick.at < rhythm;
}

// ---- buttons

static constexpr double blink = 0.1;  // seconds: nobody sees less

void Standing::Appears(const Ref<Node>& button) {
  shownAt_ = FrameClock::RealNow();
  if (shownAt_ - hiddenAt_ > blink) UnmeantTaps::IgnoreOn(button);
}
void Standing::Goes(const Ref<Node>& button) {
  hiddenAt_ = FrameClock::RealNow();
  UnmeantTaps::HasGone(button);
}
void Standing::Look(const Ref<Node>& button) {
  const int stamp = button->PlacementStamp();
  if (std::exchange(stamp_, stamp) == stamp || !button->GetRect()) return;
  const auto before = std::exchange(corners_, button->GetRect()->WorldCorners());
  if (FrameClock::RealNow() - shownAt_ <= blink) return;  // it finds its place
  const Vec3 way = (corners_[0] + corners_[2] - before[0] - before[2]) / 2.0f;
  const auto leaves = [&](Vec3 side) { return std::abs(glm::dot(way, side)) > glm::dot(side, side) / 2; };
  if (leaves(before[3] - before[0]) || leaves(before[1] - before[0])) UnmeantTaps::IgnoreOn(button);
}
