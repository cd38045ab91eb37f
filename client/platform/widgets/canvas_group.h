#pragma once
#include "platform/widgets/canvas_drawing.h"

// Opacity, and whether pointers are met, for its node and everything below it.
class CanvasGroup : public Component {
  void Changed() {
    if (node && node->GetRect()) node->GetRect()->MarkDrawing();
  }
  using Opacity = Property<float, &CanvasGroup::Changed>;
  using Switch = Property<bool, &CanvasGroup::Changed>;

 public:
  FIELD(Opacity, opacity, this, 1.0f);
  FIELD(Switch, hit, this, true);

 protected:
  void Join(CanvasDrawing& drawing) override {
    drawing.scope.opacity *= glm::clamp(float(opacity), 0.0f, 1.0f);
    drawing.scope.hits &= hit;
  }
};

// Nothing on its node or below it is seen or met outside its rectangle.
class RectMask : public Component {
 protected:
  void Join(CanvasDrawing& drawing) override { drawing.Clip(*node->GetRect()); }
};
