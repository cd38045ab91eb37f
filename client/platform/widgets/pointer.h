#pragma once
#include <initializer_list>

#include "platform/scene/node.h"

class Camera;

// What a finger or the mouse can do to a node. Sheets and listeners use the numbers.
ENUM(PointerKind, Enter = 0, Exit = 1, Down = 2, Up = 3, Click = 4, Drag = 5, Drop = 6, Scroll = 7, UpdateSelected = 8,
    Select = 9, Deselect = 10, Move = 11, PotentialDrag = 12, BeginDrag = 13, EndDrag = 14, Submit = 15, Cancel = 16);

struct PointerKinds {
  constexpr PointerKinds(std::initializer_list<PointerKind> kinds) {
    for (PointerKind kind : kinds) bits |= 1u << int(kind);
  }
  constexpr bool Has(PointerKind kind) const { return bits >> int(kind) & 1; }
  unsigned bits = 0;
};

// One finger from the moment it appears until it is gone; receivers may keep it. Places are pixels
// from the lower left corner of the picture.
class PointerEvent : public Object {
 public:
  int finger = 0;
  Vec2 position{0}, pressPosition{0};
  Vec2 delta{0};   // since the last event of this finger; a receiver may change it and pass the event on
  Vec2 scroll{0};  // by the wheel, 100 a step; for Move, the direction
  Ref<Node> under;    // the node it is above now; none: the world
  Ref<Node> pressed;  // the one that got Down
  Ref<Node> dragged;  // the one that gets Drag
  bool dragging = false;
  double pressTime = 0;             // in real seconds
  Ref<Camera> pressCamera, camera;  // of the canvas that was pressed, and of the one it is above now
};

// Implemented by components. An event goes to the node that is met or to the nearest one above it
// that receives events of this kind; all such components of that node get it. Enter and Exit go to
// all nodes above as well. Components that are switched off get nothing.
class PointerReceiver {
 public:
  virtual ~PointerReceiver() = default;
  virtual PointerKinds Receives() const = 0;
  virtual void OnPointer(PointerKind kind, PointerEvent& event) = 0;
};

class Pointers {
 public:
  static void Deliver();  // for the frame loop: all that Input has got since the last frame

  // A click from code, as if the player had tapped there; also to components that are switched off.
  static void Click(const Ref<Node>& node);
  // To this node alone; false when nothing on it receives the kind.
  static bool Send(const Ref<Node>& node, PointerKind kind, PointerEvent& event);
  static Ref<Node> Receiver(Ref<Node> node, PointerKind kind);  // it or the nearest above; none without one
  // It means something else by now: fingers that have pressed it, or anything in it, click nothing when they are lifted.
  static void ForgetPress(const Ref<Node>& node);

  // The node that keys and typed texts belong to. It gets Select and Deselect, in every frame
  // UpdateSelected, and Move, Submit and Cancel for arrows, Return and Escape.
  static void Select(Ref<Node> node);
  static Ref<Node> Selected();

  // The topmost node at a place that meets pointers.
  static Ref<Node> At(Vec2 position);
};
