#pragma once
#include "base/property.h"
#include "platform/scene/rect.h"

// Layouts give rectangles their sizes and places, from what is in them. They run on their own before
// each drawing, where something has changed; Layouts::Now runs them at once. Axis 0 is the width, 1 the
// height. All widths are settled before the first height, so a text knows how it will wrap.

struct LayoutSize {  // in canvas units; below 0: no opinion
  float least = -1, preferred = -1;
  float flexible = -1;  // its share of room that is left over
};

// A component that gives its node a size or places its children. Others that only want room for
// their node derive from it too.
class LayoutPart : public Component {
 public:
  LayoutPart();
  ~LayoutPart() override;

  virtual LayoutSize Wanted(int /*axis*/) { return {}; }
  virtual int Priority() const { return 0; }  // of several components on a node, the highest that has an opinion counts

  virtual void BeforeLayout() {}
  virtual void FitSelf(int /*axis*/) {}  // sets its own size
  virtual void PlaceChildren(int /*axis*/) {}
  virtual void AfterLayout() {}  // all below it stands

  void MarkLayout() {
    if (node && node->GetRect()) node->GetRect()->MarkLayout();
  }
  template <class T>
  using Setting = Property<T, &LayoutPart::MarkLayout>;

 protected:
  void OnEnable() override;  // those who have their own call these too
  void OnDisable() override;

 private:
  friend class Layouts;
  bool IsDue() const;
  int seenChanges_ = -1;
  Vec2 seenSize_{0};
};

class Layouts {
 public:
  static void Now(const Ref<Node>& node);  // it and all below it
  static void RunDue();  // for Canvases::LayOut

  // What a node wants: its components' opinions, or 0. Never less than the least size.
  static float Least(const Node& node, int axis);
  static float Preferred(const Node& node, int axis);
  // The size it has, after it has fitted itself.
  static float OwnSize(const Node& node, int axis);

 private:
  static void Pass(const Node& node, int axis);
};

// Says what its node wants, whatever else is on it.
class LayoutElement : public LayoutPart {
 public:
  FIELD(Setting<bool>, ignored, this);  // layouts leave it where it is
  FIELD(Setting<Vec2>, least, this, Vec2(-1));
  FIELD(Setting<Vec2>, preferred, this, Vec2(-1));
  FIELD(Setting<Vec2>, flexible, this, Vec2(-1));
  FIELD(int, priority, 1);
  LayoutSize Wanted(int axis) override { return {least.Get()[axis], preferred.Get()[axis], flexible.Get()[axis]}; }
  int Priority() const override { return priority; }
};

ENUM(FitTo, Free, Least, Preferred);

// Gives its node the size that it wants.
class SizeFitter : public LayoutPart {
 public:
  FIELD(Setting<FitTo>, width, this);
  FIELD(Setting<FitTo>, height, this);
  void FitSelf(int axis) override;
};
