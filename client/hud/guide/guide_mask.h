#pragma once
#include "platform/widgets/graphic.h"
#include "platform/widgets/passes_touches.h"
#include "platform/widgets/pointer.h"

// Darkens the screen around one widget: a hole closes in on it from the whole screen. Wherever somebody touches, only
// that widget can get the touch, and gets it also when something lies on it.
class GuideMask : public Graphic, public PassesTouches {
 public:
  void Build(GraphicMesh& mesh) override;
  Ref<Node> TouchedAt(Vec2 point) override;

 protected:
  GuideMask(int corners, float smoothTime) : corners_(corners), smoothTime_(smoothTime) {}
  void CloseIn(const Ref<Node>& target, Vec2 from, Vec2 to);  // half of the hole's width and height
  std::pair<Vec2, Vec2> AreaOf(const Node& target) const;     // its lower left and upper right corner here
  Ref<Node> target_;

 private:
  void OnUpdate() override;
  const int corners_;
  const float smoothTime_;
  Vec2 center_{0}, half_{0}, goal_{0}, speed_{0};
};

// A rectangle as large as the widget. One with the name "polygon" is the finer shape of its parent. A
// "VerticalScrollView" can't be clicked, so any touch ends its guide.
class UIGuideRect : public GuideMask, public PointerReceiver {
 public:
  UIGuideRect() : GuideMask(4, 0.2f) {}
  void PlayGuide(const Ref<Node>& target);
  Ref<Node> TouchedAt(Vec2 point) override;
  PointerKinds Receives() const override { return {PointerKind::Down, PointerKind::Up, PointerKind::Click}; }
  void OnPointer(PointerKind kind, PointerEvent& event) override;
};

class UIGuide : public GuideMask {  // a circle
 public:
  UIGuide() : GuideMask(48, 0.3f) {}
  void PlayGuide(const Ref<Node>& target, float radius);  // lasting. 0: it goes through the widget's corners
  float guideDiameter = 0;                                // the radius

 private:
  float shown_ = 0;  // of the guide before
};
