#pragma once
#include "figures/figure_widget.h"
#include "figures/render_object.h"
#include "platform/widgets/image.h"

// Beside a RawImage: shows what RenderTextureManager has on one of its stages. A drag turns it. The picture
// keeps its proportions in a widget of any shape.
class RenderRotation : public FigureWidget, public PointerReceiver {
 public:
  FIELD(bool, rotation, true);     // a drag turns it
  FIELD(float, speed, 0.01f);      // radians a pixel, of figures; of things degrees
  FIELD(bool, deltaUpdate, true);  // drawn every frame; otherwise every third one
  FIELD(Ref<Node>, meanwhile);  // seen until the figure has loaded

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
