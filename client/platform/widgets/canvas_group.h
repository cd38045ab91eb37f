#pragma once
#include "platform/widgets/canvas_drawing.h"

// Sets the opacity of its node and everything below it, and whether they get pointer events.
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

// Hides everything on its node and below it that is outside its rectangle. Pointer events are ignored there, too.
class RectMask : public Component {
 protected:
  void Join(CanvasDrawing& drawing) override { drawing.Clip(*node->GetRect()); }
};
