#pragma once
#include "figures/figure_widget.h"
#include "figures/render_object.h"
#include "platform/widgets/image.h"

// Add it beside a RawImage to show a figure from a stage of RenderTextureManager. The player can turn the figure by
// dragging. The picture keeps its proportions in a widget of any shape.
class RenderRotation : public FigureWidget, public PointerReceiver {
 public:
  FIELD(bool, rotation, true);     // true: dragging turns the figure
  FIELD(float, speed, 0.01f);      // radians per pixel for figures, degrees per pixel for items
  FIELD(bool, deltaUpdate, true);  // true: drawn every frame; otherwise every third frame
  FIELD(Ref<Node>, meanwhile);  // shown until the figure has loaded

  void SetRenderObject(Ref<RenderObject> object);
  Ref<RenderObject> renderObj;

  PointerKinds Receives() const override { return {PointerKind::Drag}; }
  void OnPointer(PointerKind, PointerEvent& event) override;

 private:
  void OnCreate() override { rawimage_ = node->Get<RawImage>(); }
  void OnEnable() override { SetSeen(true); }
  void OnUpdate() override;
  void OnDisable() override { SetSeen(false); }
  void OnDestroy() override { SetRenderObject(nullptr); }
  void OnSizeChanged() override { KeepProportions(); }
  void SetSeen(bool seen) {
    if (renderObj) renderObj->active = seen;
  }
  void KeepProportions();
  Routine Reveal();
  Ref<BaseEntity> Figure() const override;
  Ref<NetObject> FigureObject() const override;
  Ref<RawImage> rawimage_;
};
