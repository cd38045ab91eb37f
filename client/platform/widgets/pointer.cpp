/*
 * Turns each frame's input into events for the nodes under the fingers. For touches and mouse
 * movement, Hover first finds the node below, then Press, DragOn and Lift use that result to
 * choose who gets Down, Drag, Up, Click and Drop. The wheel goes to the node found earlier. Keys
 * for the selected node follow after all of this. Fingers and selection live in one shared state,
 * which starts afresh when the scene run changes. Receivers are called in the middle of these
 * steps and may change the selection.
 */
#include "platform/widgets/pointer.h"

#include "base/clock.h"
#include "platform/input/input.h"
#include "platform/scene/scene.h"
#include "platform/widgets/canvas.h"

namespace {
constexpr float kDragFrom = 10;  // pixels that a finger must move before a drag starts
constexpr float kWheelStep = 100;

struct Finger {
  Ref<PointerEvent> event = New<PointerEvent>();
  std::vector<Ref<Node>> entered;  // the node under the finger and its parents, the innermost first
  Ref<Node> clickable;             // gets Click if the finger is lifted without having left it
  bool down = false;
};

// Fingers are boxed so that a Finger& stays valid when the vector grows.
struct State {
  int run = Scene::Run();
  std::vector<Ref<Box<Finger>>> fingers;
  Ref<Node> selected;
  int seenChanges = 0;
};
State state;

// Drops fingers and selection of an earlier run. Code that has just called this may use `state`
// directly.
State& Now() {
  if (state.run != Scene::Run()) state = State();
  return state;
}

Finger& FingerOf(int id) {
  for (auto& finger : Now().fingers)
    if (finger->value.event->finger == id) return finger->value;
  Finger& made = state.fingers.emplace_back(New<Box<Finger>>(Finger()))->value;
  made.event->finger = id;
  return made;
}

bool Deliver(const Ref<Node>& node, PointerKind kind, PointerEvent& event, bool switchedOffToo) {
  if (!node) return false;
  bool received = false;
  // Loops over a copy, because a receiver may add or remove components of the node.
  for (auto& component : std::vector(node->Components())) {
    auto* receiver = dynamic_cast<PointerReceiver*>(component.get());
    if (!receiver || !receiver->Receives().Has(kind) || !(switchedOffToo || component->IsShown())) continue;
    received = true;
    Guarded([&] { receiver->OnPointer(kind, event); });
  }
  return received;
}

// Must make the same test as Deliver without `switchedOffToo`, so that Receiver picks nodes that
// Send can reach.
bool Receives(const Node& node, PointerKind kind) {
  for (auto& component : node.Components())
    if (auto* receiver = dynamic_cast<PointerReceiver*>(component.get()))
      if (receiver->Receives().Has(kind) && component->IsShown()) return true;
  return false;
}

// Finds the node under the finger. Sends Exit to nodes that it has left and Enter to new ones.
void Hover(Finger& finger, bool gone = false) {
  PointerEvent& event = *finger.event;
  CanvasHit hit = gone ? CanvasHit() : Canvases::Meet(event.position);
  event.under = hit.node;
  event.camera = hit.camera;
  std::vector<Ref<Node>> now;
  for (Ref<Node> node = hit.node; node; node = node->Parent()) now.push_back(node);
  auto before = std::exchange(finger.entered, now);
  if (before == now) return;
  // Nodes on both paths get nothing: from button A to button B in the same panel, A gets Exit, B
  // gets Enter and the panel neither.
  for (auto& node : before)
    if (node && std::ranges::find(now, node) == now.end()) Pointers::Send(node, PointerKind::Exit, event);
  for (auto& node : now)
    if (node && std::ranges::find(before, node) == before.end()) Pointers::Send(node, PointerKind::Enter, event);
  // Coming back to the node doesn't restore the click. `pressed` stays, so the node still gets its
  // Up.
  if (finger.clickable && std::ranges::find(now, finger.clickable) == now.end()) finger.clickable = nullptr;
}

void Press(Finger& finger) {
  PointerEvent& event = *finger.event;
  finger.down = true;
  event.pressPosition = event.position;
  event.pressTime = FrameClock::RealNow();
  event.pressCamera = event.camera;
  event.dragging = false;
  Ref<Node> under = event.under;
  // A press outside the selected node ends the selection, before Down is sent. It doesn't select
  // the new node.
  if (Now().selected && Pointers::Receiver(under, PointerKind::Select) != state.selected) Pointers::Select(nullptr);
  // All three are looked up before Down goes out, so a receiver that changes the tree doesn't
  // change who gets the click or the drag.
  finger.clickable = Pointers::Receiver(under, PointerKind::Click);
  event.pressed = Pointers::Receiver(under, PointerKind::Down);
  event.dragged = Pointers::Receiver(under, PointerKind::Drag);
  Pointers::Send(event.pressed, PointerKind::Down, event);
  // Set after Down was sent. Without this, DragOn would find no pressed node for a button that
  // only receives Click, and scrolling a list by that button would also click it.
  if (!event.pressed) event.pressed = finger.clickable;
  Pointers::Send(event.dragged, PointerKind::PotentialDrag, event);
}

void DragOn(Finger& finger) {
  PointerEvent& event = *finger.event;
  if (!event.dragged) return;
  if (!event.dragging) {
    // Measures the straight distance from the press: 6 pixels across and 8 up make 10 and start
    // the drag. After that, moving back doesn't stop it.
    if (glm::distance(event.position, event.pressPosition) < kDragFrom) return;
    event.dragging = true;
    Pointers::Send(Ref<Node>(event.dragged), PointerKind::BeginDrag, event);  // the receiver may pass the drag on
  }
  // The drag takes over, such as when the player scrolls a list by dragging one of its buttons.
  if (event.pressed && event.pressed != event.dragged) {
    // Cleared before Up is sent, so that neither the next movement nor Lift sends a second Up.
    Pointers::Send(std::exchange(event.pressed, nullptr), PointerKind::Up, event);
    finger.clickable = nullptr;
  }
  Pointers::Send(event.dragged, PointerKind::Drag, event);
}

// After a cancelled touch, Up and EndDrag still go out, but `under` and `clickable` are already
// empty, so Click and Drop reach nobody.
void Lift(Finger& finger) {
  PointerEvent& event = *finger.event;
  finger.down = false;
  Pointers::Send(event.pressed, PointerKind::Up, event);
  // Looked up after Up, so a button that was hidden by its Up receiver isn't clicked.
  Ref<Node> target = Pointers::Receiver(event.under, PointerKind::Click);
  if (finger.clickable && finger.clickable == target) Pointers::Send(target, PointerKind::Click, event);
  if (event.dragging) {
    // Drop comes before EndDrag and before the fields are cleared, so the target can still read
    // `dragged`.
    Pointers::Send(Pointers::Receiver(event.under, PointerKind::Drop), PointerKind::Drop, event);
    Pointers::Send(event.dragged, PointerKind::EndDrag, event);
  }
  event.pressed = event.dragged = finger.clickable = nullptr;
  event.dragging = false;
}

void Take(const Input::Event& input) {
  Finger& finger = FingerOf(input.id);
  Ref<PointerEvent> event = finger.event;
  if (input.kind == Input::Event::Kind::Wheel) {
    event->scroll = input.place * kWheelStep;
    // For the wheel, `place` holds steps and no position, so the event goes to the node that the
    // last Hover found.
    Pointers::Send(Pointers::Receiver(event->under, PointerKind::Scroll), PointerKind::Scroll, *event);
    event->scroll = {0, 0};
    return;
  }
  using Phase = Input::Phase;
  // A new finger has no earlier position. A first touch at 300 200 gets the delta 0 0, not 300
  // 200.
  bool appears = finger.entered.empty() && !finger.down;
  event->delta = appears ? Vec2(0) : input.place - event->position;
  event->position = input.place;
  Hover(finger, input.phase == Phase::Cancel);  // leaves everything first, so that nothing is clicked, dropped or sent
  if (input.phase == Phase::Down && !finger.down) Press(finger);
  // Up may also bring a new position. That last piece of the drag is sent before Lift ends it.
  if (finger.down && (input.phase == Phase::Move || input.phase == Phase::Up) && event->delta != Vec2(0))
    DragOn(finger);
  if (input.phase != Phase::Up && input.phase != Phase::Cancel) return;
  if (finger.down) Lift(finger);
  // The mouse keeps hovering after its button is released. Other fingers are gone, so their nodes
  // get Exit and the record is removed.
  if (input.id == Input::mouse) return;
  Hover(finger, true);
  std::erase_if(Now().fingers, [&](auto& each) { return each->value.event == event; });
}

// Reads the selection again before each key, because a receiver may have selected another node or
// none. Later keys in the same frame then go there.
void TellSelected() {
  if (!Now().selected) return;
  PointerEvent event;
  Pointers::Send(state.selected, PointerKind::UpdateSelected, event);
  for (auto [key, x, y] : {std::tuple{"Left", -1, 0}, {"Right", 1, 0}, {"Up", 0, 1}, {"Down", 0, -1}}) {
    if (!Input::WentDown(key)) continue;
    event.scroll = Vec2(x, y);
    Pointers::Send(Now().selected, PointerKind::Move, event);
  }
  if (Input::WentDown("Return")) Pointers::Send(Now().selected, PointerKind::Submit, event);
  if (Input::WentDown("Escape")) Pointers::Send(Now().selected, PointerKind::Cancel, event);
}
}  // namespace

// Input goes first, so that the check for changed canvases also sees what its receivers did.
// Fingers are copied for that loop, because receivers run in it.
void Pointers::Deliver() {
  for (const Input::Event& event : Input::NextFrame()) Take(event);
  // The screen may have changed under a resting finger.
  if (std::exchange(Now().seenChanges, Canvases::Changes()) != Canvases::Changes())
    for (auto& finger : std::vector(state.fingers)) Hover(finger->value);
  TellSelected();
}

// Uses an event of its own, so real fingers keep their presses. It sends no Down or Up and doesn't
// look for a parent that receives Click.
void Pointers::Click(const Ref<Node>& node) {
  Ref<PointerEvent> event = New<PointerEvent>();
  event->finger = -1;
  event->under = event->pressed = node;
  ::Deliver(node, PointerKind::Click, *event, true);
}

bool Pointers::Send(const Ref<Node>& node, PointerKind kind, PointerEvent& event) {
  return ::Deliver(node, kind, event, false);
}

// Starts with the node itself. For a label on a button in a list, Click finds the button and Drag
// finds the list.
Ref<Node> Pointers::Receiver(Ref<Node> node, PointerKind kind) {
  while (node && !Receives(*node, kind)) node = node->Parent();
  return node;
}

// Only takes away the click. Up and a running drag still reach their nodes.
void Pointers::ForgetPress(const Ref<Node>& node) {
  for (auto& finger : Now().fingers)
    if (Ref<Node>& pressed = finger->value.clickable; pressed && pressed->IsBelow(node.get())) pressed = nullptr;
}

// The new selection is stored before Deselect goes out. If a receiver of Deselect selects
// something else, that choice stays and `node` gets no Select.
void Pointers::Select(Ref<Node> node) {
  if (node == Now().selected) return;
  PointerEvent event;
  Ref<Node> before = std::exchange(state.selected, node);
  Send(before, PointerKind::Deselect, event);
  if (Now().selected == node) Send(node, PointerKind::Select, event);
}
Ref<Node> Pointers::Selected() { return Now().selected; }

Ref<Node> Pointers::At(Vec2 position) { return Canvases::Meet(position).node; }
