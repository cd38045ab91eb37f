/*
 * Collects input as it is reported and hands it on one frame at a time. The reporting functions
 * append to the last batch in `waiting`. NextFrame takes the first batch and works out touches,
 * held keys and typing from it, so those queries stay the same until its next call. The composing
 * text and the text area skip the queue and change at once.
 */
#include "platform/input/input.h"

#include <algorithm>
#include <deque>
#include <set>

#include "platform/scene/scene.h"

namespace {
struct Arrived {  // the input for one frame
  std::vector<Input::Event> events;
  std::vector<std::pair<std::string, bool>> keys;
  std::vector<Input::Typing> typed;
};
struct State {
  int run = Scene::Run();
  // Has at least one batch at all times, because NextFrame adds an empty one after taking the
  // last. So back() and front() need no check.
  std::deque<Arrived> waiting{1};  // rarely more than one
  std::vector<Input::Typing> typed;
  std::vector<Input::Touch> touches;
  // Holds names in the player's layout, whereas `held` holds places, so one key can appear under
  // different strings.
  std::set<std::string, std::less<>> pressed;  // up to the latest key event, while `held` is as of this frame
  std::set<std::string, std::less<>> held, wentDown, wentUp;
  std::string composing;
  std::optional<Box2> textArea;
  bool isForText = false;
};
State state;

State& Now() {  // the state is cleared when a new run starts
  if (state.run != Scene::Run()) state = State();
  return state;
}
}  // namespace

static bool IsPressed(const char* left, const char* right) {
  return Now().pressed.contains(left) || Now().pressed.contains(right);
}

void Input::Finger(int id, Phase phase, float x, float y) {
  // A press may leave the text field. In a slow frame, what was typed before it still belongs there.
  if (phase == Phase::Down && Now().textArea && !Now().waiting.back().typed.empty()) Now().waiting.emplace_back();
  // Fetched after the line above, which may have started a new batch. If "A" was typed before this
  // press, the press goes to the second batch and takes effect one frame later.
  auto& waiting = Now().waiting.back().events;
  bool follows = !waiting.empty() && waiting.back().kind == Event::Kind::Finger && waiting.back().id == id &&
      waiting.back().phase == phase && (phase == Phase::Move || phase == Phase::Hover);
  if (follows) waiting.back().place = {x, y};  // of several moves in a row, only the last one counts
  else waiting.push_back({Event::Kind::Finger, id, phase, {x, y}});
}
void Input::Wheel(float x, float y) {
  Now().waiting.back().events.push_back({Event::Kind::Wheel, mouse, Phase::Hover, {x, y}});
}
void Input::Key(std::string_view name, bool down, std::string_view place) {
  State& now = Now();
  now.waiting.back().keys.emplace_back(place.empty() ? name : place, down);
  if (!down) {
    now.pressed.erase(std::string(name));
    return;
  }
  // Comes before the modifiers are read, so pressing Left Shift is itself typed with `shift` set.
  now.pressed.emplace(name);
  now.waiting.back().typed.push_back({std::string(name), "", IsPressed("Left Shift", "Right Shift"),
      IsPressed("Left Ctrl", "Right Ctrl"), !now.composing.empty()});
}
void Input::Text(std::string_view typed) {
  auto& waiting = Now().waiting.back().typed;
  // Some layouts report a letter for Ctrl+V, too. Without the key of a letter, the text comes from an input method.
  const bool isShortcut = !waiting.empty() && waiting.back().key.size() == 1 && IsPressed("Left Ctrl", "Right Ctrl");
  // With Ctrl held, a "V" followed by the text "v" leaves just the key. Once a text was added, the
  // last entry has no key, so further text is kept.
  if (!isShortcut) waiting.push_back({.text = std::string(typed)});
}
void Input::Composing(std::string_view text) { Now().composing = text; }

const std::vector<Input::Touch>& Input::Touches() { return Now().touches; }
std::optional<Input::Touch> Input::FindTouch(int id) {
  for (const Touch& touch : Touches())
    if (touch.id == id) return touch;
  return std::nullopt;
}

bool Input::IsHeld(std::string_view key) { return Now().held.contains(key); }
bool Input::WentDown(std::string_view key) { return Now().wentDown.contains(key); }
bool Input::WentUp(std::string_view key) { return Now().wentUp.contains(key); }
const std::vector<Input::Typing>& Input::Typed() { return Now().typed; }
const std::string& Input::ComposingText() { return Now().composing; }
bool Input::IsForText() { return Now().isForText || Now().textArea; }
void Input::SetTextArea(std::optional<Box2> area) { Now().textArea = area; }
const std::optional<Box2>& Input::TextArea() { return Now().textArea; }

// Only a press starts a touch, so a hovering mouse never appears here. Deltas add up within a
// frame: a finger at (0, 0) that moves to (3, 0) and lifts at (5, 0) gets (5, 0).
static void Follow(std::vector<Input::Touch>& touches, const Input::Event& event) {
  auto touch = std::ranges::find(touches, event.id, &Input::Touch::id);
  if (touch == touches.end()) {
    if (event.phase == Input::Phase::Down) touches.push_back({event.id, event.phase, event.place, {0, 0}});
    return;
  }
  touch->delta += event.place - touch->position;
  touch->position = event.place;
  touch->phase = event.phase;
}

std::vector<Input::Event> Input::NextFrame() {
  State& now = Now();
  // Lifted touches go before the new events are applied, so each stays visible for one frame.
  std::erase_if(
      now.touches, [](const Touch& touch) { return touch.phase == Phase::Up || touch.phase == Phase::Cancel; });
  for (Touch& touch : now.touches) {
    touch.delta = {0, 0};
    touch.phase = Phase::Move;
  }
  Arrived arrived = std::move(now.waiting.front());
  now.waiting.pop_front();
  if (now.waiting.empty()) now.waiting.emplace_back();
  for (const Event& event : arrived.events)
    if (event.kind == Event::Kind::Finger) Follow(now.touches, event);

  now.wentDown.clear();
  now.wentUp.clear();
  // A repeated press isn't new to `held`, so it doesn't count as going down again. A key pressed
  // and released within one batch is in both `wentDown` and `wentUp`, but not in `held`.
  for (auto& [name, down] : arrived.keys) {
    if (down && now.held.insert(name).second) now.wentDown.insert(name);
    if (!down && now.held.erase(name)) now.wentUp.insert(name);
  }
  now.typed = std::move(arrived.typed);
  now.isForText = now.textArea.has_value();
  return std::move(arrived.events);
}
