#include "platform/widgets/unmeant_taps.h"

#include "base/clock.h"
#include "platform/scene/scene.h"
#include "platform/widgets/canvas.h"
#include "platform/widgets/image.h"
#include "platform/widgets/pointer.h"
#include "platform/widgets/selectable.h"

// Has to be read before it takes a tap, as long as it is switched on, and shows how long that still takes.
class NeedsReading : public Component {
 public:
  FIELD(Ref<Image>, veil);  // over the button: its face comes out as the time passes
  void Refuse() { refusedAt_ = FrameClock::RealNow(); }  // a tap

 protected:
  void OnUpdate() override;
  void OnDisable() override { if (veil) veil->node->SetActive(false); }

 private:
  double refusedAt_ = -1;
};
REGISTER(NeedsReading);

namespace {
struct Pause {
  double end;
  Ref<Node> node;  // none: a place
  Box2 area;
  double longest = 0;  // for a place: its end, however long somebody taps on
  double rest = UnmeantTaps::moment;  // without a tap there it ends
  bool hasGone = false;  // the node, from that place
  bool hasPaid = false;  // with that, by a tap: another one elsewhere ends it
  bool isAboutWords = false;  // on the node: what can be tapped within it keeps its own
  double begin = FrameClock::RealNow();

  bool IsOnNode() const { return node && !hasGone; }
  bool IsAbout(const Node& below) const {
    if (!below.IsBelow(node.get())) return false;
    const Ref<Selectable> button = isAboutWords ? below.GetAbove<Selectable>() : nullptr;
    return !button || Ref<Node>(button->node) == node;
  }
  bool HasComeBack() const { return hasGone && node && node->IsActive(); }
  bool Holds(const Ref<Node>& under, Vec2 position) const {
    if (IsOnNode()) return under && IsAbout(*under);
    return area.Contains(position) && !HasComeBack();
  }
};
std::vector<Pause> pauses;
struct Clicked {
  Ref<Node> button;
  double at = 0;
  std::vector<std::string> words;  // that it had at each click of this run
} lastClick;
struct Said {
  Ref<Node> button;
  Ref<Graphic> text;
  std::string before;  // since words were last looked at
  double at = FrameClock::RealNow();
};
std::vector<Said> said;
struct Tapped {
  Vec2 at;
  double time;
  bool isIgnored;
};
std::vector<Tapped> latestTaps;  // of all fingers, as far back as they count
constexpr double longestReading = 3;  // however long somebody taps on
double groundRests = 0;  // until then
double tidied = 0;  // then
int run = 0;

std::vector<Pause>& PausesNow() {
  if (std::exchange(run, Scene::Run()) != run) {
    pauses.clear();
    lastClick = {};
    said.clear();
    latestTaps.clear();
    groundRests = 0;
  }
  if (std::exchange(tidied, FrameClock::RealNow()) == FrameClock::RealNow()) return pauses;
  std::erase_if(pauses, [](const Pause& pause) {
    return FrameClock::RealNow() >= std::max(pause.end, pause.begin + longestReading);
  });
  std::erase_if(latestTaps, [](const Tapped& tap) {
    return FrameClock::RealNow() >= tap.time + longestReading + UnmeantTaps::reading;
  });
  return pauses;
}

// Where a tap may come down that is meant for it: a thumb is as wide.
Box2 Around(const Node& button) {
  constexpr float thumb = 100;  // canvas units
  const Ref<Canvas> canvas = Canvas::Of(button);
  const float more = canvas ? thumb * canvas->PixelsPerUnit() : thumb;
  const Box2 area = ScreenArea(*button.GetRect());
  return {area.x - more, area.y - more, area.width + 2 * more, area.height + 2 * more};
}

// When a button can have been read that has come, moved or changed with this pause. What nobody has tapped there in the
// second before needs no reading: he comes to it with his eyes.
double EndOfReading(const Pause& pause, const Ref<Node>& button) {
  const bool isUncovered = !pause.IsOnNode();  // by what took the taps there
  if (isUncovered ? pause.HasComeBack() || UnmeantTaps::IsRepeated(button) : !pause.IsAbout(*button))
    return 0;
  const Box2 around = Around(*button);
  double end = 0;
  for (const Tapped& tap : latestTaps) {
    if (!around.Contains(tap.at)) continue;
    const bool isBefore = tap.time <= pause.begin && tap.time > pause.begin - UnmeantTaps::reading;
    if (isBefore && (!isUncovered || pause.area.Contains(tap.at))) end = pause.begin + UnmeantTaps::reading;
    if (tap.time > pause.begin && tap.time < end && tap.isIgnored)
      end = std::min(tap.time + UnmeantTaps::reading, pause.begin + longestReading);
  }
  return end;
}
double EndOfReading(const Ref<Node>& button) {
  double end = 0;
  if (button && button->GetRect() && !latestTaps.empty())
    for (const Pause& pause : PausesNow()) end = std::max(end, EndOfReading(pause, button));
  return end;
}
Ref<NeedsReading> ToBeRead(const Ref<Node>& under) {
  const Ref<NeedsReading> button = under ? under->GetAbove<NeedsReading>() : nullptr;
  return button && button->IsEnabled() ? button : nullptr;
}

std::string WithoutDigits(std::string words) {
  std::erase_if(words, [](char letter) { return letter >= '0' && letter <= '9'; });
  return words;
}
std::string WordsOn(const Ref<Node>& button) {
  std::string words;
  for (auto& graphic : button->GetAllBelow<Graphic>(false)) words += graphic->Caption() + '\n';
  return WithoutDigits(words);
}
}  // namespace

void NeedsReading::OnUpdate() {
  constexpr double answer = 0.15;  // seconds
  if (!veil || (pauses.empty() && !veil->node->IsActiveSelf())) return;
  const double now = FrameClock::RealNow(), left = EndOfReading(Ref<Node>(node)) - now;
  const Ref<Selectable> button = node->Get<Selectable>();
  veil->node->SetActive(left > 0 && !(button && button->IsMuted()));  // what can't be done needs none
  if (left <= 0) return;
  const float light = now - refusedAt_ < answer ? 0.7f : 1;
  veil->SetTint({light, light, light, float(std::min(left / UnmeantTaps::reading, 1.0))});
}

void UnmeantTaps::NeedsReading(const Ref<Node>& button, bool needs) {
  if (button) button->GetOrAdd<::NeedsReading>()->SetEnabled(needs);
}

void UnmeantTaps::IgnoreOn(const Ref<Node>& node, float seconds) {
  if (!node) return;
  PausesNow().push_back({FrameClock::RealNow() + seconds, node, {}});
  Pointers::Forget(node);
}
void UnmeantTaps::AcceptOn(const Ref<Node>& node) {
  std::erase_if(PausesNow(), [&](const Pause& pause) { return pause.node && pause.node == node && !pause.hasGone; });
  std::erase_if(said, [&](const Said& text) { return text.button == node; });
}
void UnmeantTaps::HasSaid(const Ref<Graphic>& text, std::string words) {
  const Ref<Node> button = text->node->Get<Selectable>() ? Ref<Node>(text->node) : text->node->Parent();
  PausesNow();
  if (button && button->Get<Selectable>() && !std::ranges::count(said, text, &Said::text))
    said.push_back({button, text, std::move(words)});
}
void UnmeantTaps::LookAtWords() {
  if (said.empty()) return;
  PausesNow();
  for (const Said& each : std::exchange(said, {})) {
    const Ref<Node>& button = each.button;
    if (!button || !button->IsActive() || !each.text) continue;
    if (WithoutDigits(each.text->Caption()) == WithoutDigits(each.before)) continue;
    std::erase_if(pauses, [&](const Pause& pause) { return pause.node == button && pause.isAboutWords; });
    if (IsRepeated(button) && std::ranges::count(lastClick.words, WordsOn(button)) > 0) continue;  // he knows them
    IgnoreOn(button);
    Pause& pause = pauses.back();
    pause.isAboutWords = true;
    pause.begin = each.at;
    pause.end = each.at + moment;
  }
}
void UnmeantTaps::IgnoreIn(const Box2& area, float seconds) {
  constexpr double more = 1.5;  // seconds
  const double end = FrameClock::RealNow() + seconds;
  PausesNow().push_back({end, nullptr, area, end + more});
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
  PausesNow().push_back({.end = FrameClock::RealNow() + moment, .node = button, .area = area, .hasGone = true});
}
void UnmeantTaps::HasGonePaid(const Ref<Node>& button) {
  constexpr float near = 60;    // pixels
  constexpr double rest = 1.5;  // seconds
  if (!IsRepeated(button) || latestTaps.empty()) return;
  const Vec2 at = latestTaps.back().at;
  pauses.push_back({.end = FrameClock::RealNow() + rest,
      .node = button,
      .area = {at.x - near, at.y - near, 2 * near, 2 * near},
      .longest = std::numeric_limits<double>::infinity(),
      .rest = rest,
      .hasGone = true,
      .hasPaid = true});
}
bool UnmeantTaps::IgnoresTap(const Ref<Node>& under, Vec2 position) {
  std::erase_if(PausesNow(), [&](const Pause& pause) { return pause.hasPaid && !pause.area.Contains(position); });
  const bool isIgnored = Ignores(under, position);
  latestTaps.push_back({position, FrameClock::RealNow(), isIgnored});
  if (const auto button = ToBeRead(under); button && isIgnored) button->Refuse();
  if (isIgnored)
    for (Pause& pause : PausesNow())
      if (pause.area.Contains(position))
        pause.end = std::max(pause.end, std::min(FrameClock::RealNow() + pause.rest, pause.longest));
  return isIgnored;
}
void UnmeantTaps::IgnoreOnGround(float seconds) {
  PausesNow();
  groundRests = std::max(groundRests, FrameClock::RealNow() + seconds);
}
bool UnmeantTaps::IgnoresGround() {
  PausesNow();
  return FrameClock::RealNow() < groundRests;
}

bool UnmeantTaps::Ignores(const Ref<Node>& under, Vec2 position) {
  LookAtWords();
  const double now = FrameClock::RealNow();
  const auto holds = [&](const Pause& pause) { return now < pause.end && pause.Holds(under, position); };
  if (std::ranges::any_of(PausesNow(), holds)) return true;
  const auto button = ToBeRead(under);
  return button && now < EndOfReading(button->node);
}

void UnmeantTaps::NoteClick(const Ref<Node>& button) {
  if (!IsRepeated(button)) lastClick = {button, 0, {}};
  lastClick.at = FrameClock::RealNow();
  const std::string words = button ? WordsOn(button) : "";
  if (!std::ranges::count(lastClick.words, words)) lastClick.words.push_back(words);
}
bool UnmeantTaps::IsRepeated(const Ref<Node>& button) {
  constexpr double rhythm = 2;  // seconds, with the answer of a server between two taps
  PausesNow();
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
