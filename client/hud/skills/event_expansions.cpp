/*
 * Turns touches on a button's eventTarget into events for the button's own node. The item creates
 * an expansion for an event type when it is first asked for; OnEntry attaches its handlers, and
 * OnLevel removes them. The stick follows one finger from press to release and puts its push into
 * the event. The variant with a cancel area decides at release between Up and Cancel.
 */
#include "hud/skills/event_expansions.h"

#include "platform/widgets/canvas.h"

REGISTER(UIEventExpandItem);

using enum PointerKind;

// ---- receiving and forwarding events

void UIEventExpandBase::Listen(
    const Ref<Node>& target, std::initializer_list<PointerKind> kinds, const Handler& handler) {
  // Targets are optional: without one, nothing is attached and nothing needs removing.
  if (!target) return;
  Ref<EventTrigger> trigger = target->GetOrAdd<EventTrigger>();
  for (PointerKind kind : kinds) {
    trigger->Add(kind, handler);
    // Kept so that OnLevel can remove exactly what was added here.
    listening_.push_back({trigger, kind, handler});
  }
}
void UIEventExpandBase::OnLevel() {
  // The exchange empties the list first, so a second call finds nothing to remove. A trigger may
  // be gone by now.
  for (auto& [target, kind, handler] : std::exchange(listening_, {}))
    if (target) target->Remove(kind, handler);
}
void UIEventExpandBase::Deliver(PointerKind kind, PointerEvent& event) {
  // If both are the same node, it has had the event already, and sending it again would call the
  // forwarding handler once more, without end.
  if (owner_->eventTarget != owner_->node) Pointers::Send(owner_->node, kind, event);
}

void UIEventExpandClick::OnEntry() {
  Listen(owner_->eventTarget, {Click}, {this, [this](PointerKind, PointerEvent& event) { OnEventClick(event); }});
}
void UIEventExpandHoldPress::OnEntry() {
  Listen(owner_->eventTarget, {Down, Up, Click},
      {this, [this](PointerKind kind, PointerEvent& event) { Deliver(kind, event); }});
}

// ---- the stick

void UIEventExpandJoyStick::OnEntry() {
  const Ref<Node> stick = owner_->joyStickTarget;
  // No handler is attached without a stick, so OnTouch can use joyStickTarget unchecked.
  if (!stick) return;
  dragIcon_ = stick->Find("joyicon");
  Listen(owner_->eventTarget, {Down, Up, Drag}, {this, &UIEventExpandJoyStick::OnTouch});
}

// Keeps the place within `radius` of the centre and replaces event.delta by the push, whose length
// is at most 1. With centre (100, 100), radius 50 and a touch at (200, 100), it returns (150, 100)
// and the push is (1, 0).
Vec2 UIEventExpandJoyStick::CalculatePosition(PointerEvent& event, Vec2 centre, float radius) {
  Vec2 way = event.position - centre;
  // The second test matters for a radius of 0, where a touch on the centre would divide by zero.
  if (const float length = glm::length(way); length >= radius && length > 0) way *= radius / length;
  event.delta = radius > 0 ? way / radius : Vec2(0);
  return centre + way;
}
void UIEventExpandJoyStick::MoveIcon(Vec2 pixels, const PointerEvent& event) {
  if (!dragIcon_ || !event.pressCamera) return;
  if (auto place = ScreenToPlane(*owner_->joyStickTarget, pixels, *event.pressCamera)) dragIcon_->SetPosition(*place);
}

void UIEventExpandJoyStick::OnTouch(PointerKind kind, PointerEvent& event) {
  if (kind == Down) {
    // While one finger holds the stick, a press by another is ignored.
    if (touchID_ != nobody && !Follows(event)) return;
    owner_->joyStickTarget->SetActive(true);
    // The centre is measured at the press and then serves for the whole touch.
    const Box2 area = ScreenArea(*owner_->joyStickTarget->GetRect());
    joystickPos_ = {area.x + area.width / 2, area.y + area.height / 2};
    touchID_ = event.finger;
    MoveIcon(event.position, event);
    // Called for the push that it writes into the event; the place it returns isn't needed here.
    CalculatePosition(event, joystickPos_, owner_->skillRadius);
    OnEventDown(event);
  } else if (Follows(event)) {
    const Vec2 place = CalculatePosition(event, joystickPos_, owner_->skillRadius);
    if (kind == Drag) {
      MoveIcon(place, event);
      return OnEventDrag(event);
    }
    // Reached when the followed finger lifts. The stick is freed for the next finger after the
    // event has been handled.
    OnEventClick(event);
    touchID_ = nobody;
    ActivityUp();
  }
}
void UIEventExpandJoyStick::ActivityUp() {
  if (hideStickTarget && owner_->joyStickTarget) owner_->joyStickTarget->SetActive(false);
}
void UIEventExpandJoyStick::ResetIconPosition() {
  if (dragIcon_) dragIcon_->SetLocalPosition(Vec3(0));
}

// ---- the cancel area

void UIEventExpandJoyStickAndCancel::OnEntry() {
  UIEventExpandJoyStick::OnEntry();
  // Entering or leaving the icon is what OnZone listens for; it needs both the stick and the
  // cancel area.
  if (owner_->joyStickTarget && owner_->cancelTarget)
    Listen(
        owner_->cancelTarget->Find("skill_cancel_ico"), {Enter, Exit}, {this, &UIEventExpandJoyStickAndCancel::OnZone});
  enterCancel_ = false;
}
void UIEventExpandJoyStickAndCancel::OnLevel() {
  UIEventExpandJoyStick::OnLevel();
  enterCancel_ = false;
}
void UIEventExpandJoyStickAndCancel::ShowZone(bool show) {
  if (owner_->cancelTarget) owner_->cancelTarget->SetActive(show);
}
void UIEventExpandJoyStickAndCancel::OnEventDown(PointerEvent& event) {
  UIEventExpandJoyStick::OnEventDown(event);
  ShowZone(true);
  // Each touch starts outside the cancel area, whatever the last one did.
  enterCancel_ = false;
}
void UIEventExpandJoyStickAndCancel::OnEventClick(PointerEvent& event) {
  // One release gives one event: Cancel if the finger is over the icon, otherwise Up. The area is
  // hidden afterwards in both cases.
  Deliver(enterCancel_ ? Cancel : Up, event);
  ShowZone(false);
}

// ---- the event types of a button

Ref<UIEventExpandBase> UIEventExpandItem::ChangeToEventType(UIEventExpandEnum kind) {
  // None and Count only mark the ends of the range and have no expansion; the test also keeps the
  // index below within the array.
  if (kind <= UIEventExpandEnum::None || kind >= UIEventExpandEnum::Count) return nullptr;
  // A reference into the array, so the assignments below also store the new expansion for later
  // calls.
  Ref<UIEventExpandBase>& expansion = expandArray_[size_t(kind)];
  if (!expansion) switch (kind) {
      case UIEventExpandEnum::Click: expansion = New<UIEventExpandClick>(this); break;
      case UIEventExpandEnum::HoldPress: expansion = New<UIEventExpandHoldPress>(this); break;
      case UIEventExpandEnum::JoyStick: expansion = New<UIEventExpandJoyStick>(this); break;
      default: expansion = New<UIEventExpandJoyStickAndCancel>(this);
    }
  expansion->OnEntry();
  return expansion;
}
void UIEventExpandItem::OnLevel() {
  // Takes each expansion out of the array before ending it, so the next ChangeToEventType creates
  // a fresh one.
  for (auto& expansion : expandArray_)
    if (Ref<UIEventExpandBase> left = std::exchange(expansion, nullptr)) left->OnLevel();
}
