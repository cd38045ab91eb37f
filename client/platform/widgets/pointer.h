#pragma once
#include <initializer_list>

#include "platform/scene/node.h"

class Camera;

// Kinds of pointer events. Sheets and listeners use the numbers.
ENUM(PointerKind, Enter = 0, Exit = 1, Down = 2, Up = 3, Click = 4, Drag = 5, Drop = 6, Scroll = 7, UpdateSelected = 8,
    Select = 9, Deselect = 10, Move = 11, PotentialDrag = 12, BeginDrag = 13, EndDrag = 14, Submit = 15, Cancel = 16);

struct PointerKinds {
  constexpr PointerKinds(std::initializer_list<PointerKind> kinds) {
    for (PointerKind kind : kinds) bits |= 1u << int(kind);
  }
  constexpr bool Has(PointerKind kind) const { return bits >> int(kind) & 1; }
  unsigned bits = 0;
};

// One finger, from its first event until it is gone. Receivers may keep the object. Places are pixels from the lower
// left corner of the picture.
class PointerEvent : public Object {
 public:
  int finger = 0;
  Vec2 position{0}, pressPosition{0};
  Vec2 delta{0};   // since the finger's last event; a receiver may change it before passing the event on
  Vec2 scroll{0};  // for the wheel: 100 per step; for Move: the direction
  Ref<Node> under;    // the node under the finger; none: the world
  Ref<Node> pressed;  // the node that got Down
  Ref<Node> dragged;  // the node that gets Drag
  bool dragging = false;
  double pressTime = 0;             // in seconds of real time
  Ref<Camera> pressCamera, camera;  // cameras of the canvas that was pressed, and of the one under the finger
};

// Base for components that receive pointer events. An event goes to the node under the pointer, or to the nearest
// parent that receives this kind. All such components on that node get it. Enter and Exit also go to all parents.
// Disabled components get no events.
class PointerReceiver {
 public:
  virtual ~PointerReceiver() = default;
  virtual PointerKinds Receives() const = 0;
  virtual void OnPointer(PointerKind kind, PointerEvent& event) = 0;
};

class Pointers {
 public:
  static void Deliver();  // for the frame loop: sends all input since the last frame

  // Clicks from code, as if the player had tapped the node. Also reaches disabled components.
  static void Click(const Ref<Node>& node);
  // Sends an event to this node only. Returns false if nothing on it receives this kind.
  static bool Send(const Ref<Node>& node, PointerKind kind, PointerEvent& event);
  // The node or its nearest parent that receives this kind; none if there is none.
  static Ref<Node> Receiver(Ref<Node> node, PointerKind kind);
  // To be called when the node gets another meaning, such as a reused row. Fingers that have pressed it, or anything
  // in it, then don't click when they are lifted.
  static void ForgetPress(const Ref<Node>& node);

  // Selects the node that gets keys and typed text. It gets Select and Deselect, UpdateSelected in each frame, and
  // Move, Submit and Cancel for the arrow keys, Return and Escape.
  static void Select(Ref<Node> node);
  static Ref<Node> Selected();

  // Returns the topmost node that gets pointer events at `position`.
  static Ref<Node> At(Vec2 position);
};
