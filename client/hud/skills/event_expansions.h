#pragma once
#include <array>

#include "platform/widgets/event_trigger.h"

class UIEventExpandItem;

ENUM(UIEventExpandEnum, None = -1, Click, HoldPress, JoyStick, JoyStickAndCancel, Count);

// Receives the touches of one node and forwards them to another as other events. Here a click becomes an Up.
class UIEventExpandBase : public Object {
 public:
  explicit UIEventExpandBase(UIEventExpandItem* owner) : owner_(owner) {}
  virtual void OnEntry() {}
  virtual void OnLevel();
  virtual void OnEventClick(PointerEvent& event) { Deliver(PointerKind::Up, event); }

 protected:
  using Handler = Callback<void(PointerKind, PointerEvent&)>;
  void Listen(const Ref<Node>& target, std::initializer_list<PointerKind> kinds, const Handler& handler);
  void Deliver(PointerKind kind, PointerEvent& event);
  UIEventExpandItem* const owner_;

 private:
  struct Listening {
    Ref<EventTrigger> target;
    PointerKind kind;
    Handler handler;
  };
  std::vector<Listening> listening_;
};

class UIEventExpandClick : public UIEventExpandBase {
 public:
  using UIEventExpandBase::UIEventExpandBase;
  void OnEntry() override;
};

class UIEventExpandHoldPress : public UIEventExpandBase {  // forwards events unchanged
 public:
  using UIEventExpandBase::UIEventExpandBase;
  void OnEntry() override;
};

// A small stick. In the events that it forwards, `delta` is the stick's position, from -1 to 1 on each axis. It follows
// one finger.
class UIEventExpandJoyStick : public UIEventExpandBase {
 public:
  using UIEventExpandBase::UIEventExpandBase;
  bool hideStickTarget = true;  // hides the stick when the finger is lifted

  void OnEntry() override;
  void ActivityUp();  // hides the stick if `hideStickTarget` is set
  void ResetIconPosition();
  static Vec2 CalculatePosition(PointerEvent& event, Vec2 centre, float radius);  // inside the stick's circle

 protected:
  virtual void OnEventDown(PointerEvent& event) { Deliver(PointerKind::Down, event); }
  virtual void OnEventDrag(PointerEvent& event) { Deliver(PointerKind::Drag, event); }
  bool Follows(const PointerEvent& event) const { return event.finger == touchID_; }

 private:
  void OnTouch(PointerKind kind, PointerEvent& event);
  void MoveIcon(Vec2 pixels, const PointerEvent& event);
  static constexpr int nobody = -100;
  int touchID_ = nobody;
  Ref<Node> dragIcon_;
  Vec2 joystickPos_{0};
};

// A stick with a cancel area. Lifting the finger there forwards a Cancel.
class UIEventExpandJoyStickAndCancel : public UIEventExpandJoyStick {
 public:
  using UIEventExpandJoyStick::UIEventExpandJoyStick;
  void OnEntry() override;
  void OnLevel() override;
  void OnEventClick(PointerEvent& event) override;

 protected:
  void OnEventDown(PointerEvent& event) override;

 private:
  void OnZone(PointerKind kind, PointerEvent& event) {
    if (Follows(event)) enterCancel_ = kind == PointerKind::Enter;
  }
  void ShowZone(bool show);
  bool enterCancel_ = false;
};

// Add it to the node of a skill button. Another, larger node receives the touches.
class UIEventExpandItem : public Component {
 public:
  FIELD(Ref<Node>, eventTarget);  // the node that receives the touches
  FIELD(Ref<Node>, joyStickTarget);  // the stick, with its knob "joyicon"
  FIELD(Ref<Node>, cancelTarget);  // the node that contains the cancel area "skill_cancel_ico"
  FIELD(float, skillRadius, 50.0f);  // the stick's radius in pixels

  Ref<UIEventExpandBase> ChangeToEventType(UIEventExpandEnum kind);  // returns none for an unknown kind
  void OnLevel();

 private:
  std::array<Ref<UIEventExpandBase>, size_t(UIEventExpandEnum::Count)> expandArray_;
};
