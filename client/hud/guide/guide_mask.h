#pragma once
#include "platform/widgets/graphic.h"
#include "platform/widgets/passes_touches.h"
#include "platform/widgets/pointer.h"

// Darkens the screen except for a hole, which shrinks to one widget. Only that widget can receive touches, even if
// another one covers it.
class GuideMask : public Graphic, public PassesTouches {
 public:
  void Build(GraphicMesh& mesh) override;
  Ref<Node> TouchedAt(Vec2 point) override;

 protected:
  GuideMask(int corners, float smoothTime) : corners_(corners), smoothTime_(smoothTime) {}
  void CloseIn(const Ref<Node>& target, Vec2 from, Vec2 to);  // `from` and `to` are half the hole's width and height
  // The widget's lower left and upper right corner, in this node's coordinates.
  std::pair<Vec2, Vec2> AreaOf(const Node& target) const;
  Ref<Node> target_;

 private:
  void OnUpdate() override;
  const int corners_;
  const float smoothTime_;
  Vec2 center_{0}, half_{0}, goal_{0}, speed_{0};
};

// A rectangular hole of the widget's size. If the widget is named "polygon", it is the exact shape of its parent. A
// "VerticalScrollView" can't be clicked, so any touch ends its guide.
class UIGuideRect : public GuideMask, public PointerReceiver {
 public:
  UIGuideRect() : GuideMask(4, 0.2f) {}
  void PlayGuide(const Ref<Node>& target);
  Ref<Node> TouchedAt(Vec2 point) override;
  PointerKinds Receives() const override { return {PointerKind::Down, PointerKind::Up, PointerKind::Click}; }
  void OnPointer(PointerKind kind, PointerEvent& event) override;
};

class UIGuide : public GuideMask {  // a round hole
 public:
  UIGuide() : GuideMask(48, 0.3f) {}
  // Lasting. `radius` 0: the circle goes through the widget's corners.
  void PlayGuide(const Ref<Node>& target, float radius);
  float guideDiameter = 0;                                // the hole's radius

 private:
  float shown_ = 0;  // the size of the guide before
};
