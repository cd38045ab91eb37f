#pragma once
#include "base/property.h"
#include "platform/scene/rect.h"

// Layouts set the sizes and places of rectangles to fit their contents. They run before each drawing if something has
// changed. Layouts::Now runs them at once. Axis 0 is the width, axis 1 the height. All widths are set before the first
// height, because the height of a text depends on its width.

struct LayoutSize {  // in canvas units; below 0: no preference
  float least = -1, preferred = -1;
  float flexible = -1;  // its share of the remaining room
};

// Base of components that set the size of their node or place its children. Also for components that only ask for room.
class LayoutPart : public Component {
 public:
  LayoutPart();
  ~LayoutPart() override;

  virtual LayoutSize Wanted(int /*axis*/) { return {}; }
  // If several components of a node have a preference, the highest priority counts.
  virtual int Priority() const { return 0; }

  virtual void BeforeLayout() {}
  virtual void FitSelf(int /*axis*/) {}  // sets the size of its own node
  virtual void PlaceChildren(int /*axis*/) {}
  virtual void AfterLayout() {}  // called when everything below is in place

  void MarkLayout() {
    if (node && node->GetRect()) node->GetRect()->MarkLayout();
  }
  template <class T>
  using Setting = Property<T, &LayoutPart::MarkLayout>;

 protected:
  void OnEnable() override;  // derived classes with their own versions must call these, too
  void OnDisable() override;

 private:
  friend class Layouts;
  bool IsDue() const;
  int seenChanges_ = -1;
  Vec2 seenSize_{0};
};

class Layouts {
 public:
  static void Now(const Ref<Node>& node);  // lays out the node and everything below it
  static void RunDue();  // called by Canvases::LayOut

  // The size that a node's components ask for, or 0. Preferred is never below Least.
  static float Least(const Node& node, int axis);
  static float Preferred(const Node& node, int axis);
  // The node's own size, after it has been fitted.
  static float OwnSize(const Node& node, int axis);

 private:
  static void Pass(const Node& node, int axis);
};

// Sets the size that its node asks for, in addition to its other components.
class LayoutElement : public LayoutPart {
 public:
  FIELD(Setting<bool>, ignored, this);  // layouts don't move this node
  FIELD(Setting<Vec2>, least, this, Vec2(-1));
  FIELD(Setting<Vec2>, preferred, this, Vec2(-1));
  FIELD(Setting<Vec2>, flexible, this, Vec2(-1));
  FIELD(int, priority, 1);
  LayoutSize Wanted(int axis) override { return {least.Get()[axis], preferred.Get()[axis], flexible.Get()[axis]}; }
  int Priority() const override { return priority; }
};

ENUM(FitTo, Free, Least, Preferred);

// Gives its node the size that it asks for.
class SizeFitter : public LayoutPart {
 public:
  FIELD(Setting<FitTo>, width, this);
  FIELD(Setting<FitTo>, height, this);
  void FitSelf(int axis) override;
};
