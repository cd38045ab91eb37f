#include "figures/render_rotation.h"

#include "entity/base/base_entity.h"

REGISTER(RenderRotation);

static constexpr double revealAfter = 0.2;  // seconds until the figure is ready to be shown

// A figure that no widget shows is no longer drawn, and is deleted after a while.
void RenderRotation::SetRenderObject(Ref<RenderObject> object) {
  const Ref<RenderObject> before = std::exchange(renderObj, object);
  if (object) ++object->views;
  if (before) {
    before->active = false;  // other widgets that show it set this again every frame
    if (--before->views == 0) before->Hide();
  }
  if (!rawimage_) rawimage_ = node->Get<RawImage>();
  if (rawimage_) {
    rawimage_->color = {1, 1, 1, object ? 0.0f : 1.0f};  // without a figure the widget may show another picture
    rawimage_->texture = object && object->renderCamera ? Ref<Texture>(object->renderCamera->target) : nullptr;
    KeepProportions();
  }
  if (object && object->uiModelCam) object->uiModelCam->updateDelta = deltaUpdate;
  if (!object) return;
  // also if the screen is hidden by then
  CallLater(revealAfter, {this, [this] {
    if (rawimage_) rawimage_->color = {1, 1, 1, 1};
  }});
  if (node->IsActive()) StartRoutine(Reveal());
}

void RenderRotation::OnUpdate() {
  SetSeen(true);
  if (meanwhile) meanwhile->SetActive(renderObj && !renderObj->IsDone());
}

// Shows nothing beside, above or below the stage's picture if the widget is wider or taller than it.
void RenderRotation::KeepProportions() {
  constexpr float least = 0.64f;  // the share of the picture's width that must be visible, so that wings fit in
  const Vec2 size = node->GetRect() ? node->GetRect()->Size() : Vec2(0);
  if (!rawimage_ || size.x <= 0 || size.y <= 0) return;
  if (!renderObj) {
    rawimage_->part = {0, 0, 1, 1};
    return;
  }
  const float across = std::max(size.x / size.y, least), up = across * size.y / size.x;
  rawimage_->part = Vec4((1 - across) / 2, (1 - up) / 2, (1 + across) / 2, (1 + up) / 2);
}

Routine RenderRotation::Reveal() {
  co_await Seconds(revealAfter);
  StopPlayAnim();
  StartPlayAnim();
}

void RenderRotation::OnPointer(PointerKind, PointerEvent& event) {
  if (renderObj && rotation) renderObj->SetOrient(event, speed);
}

Ref<BaseEntity> RenderRotation::Figure() const {
  Ref<NetObjectRenderObject> figure = renderObj.As<NetObjectRenderObject>();
  return figure ? figure->Entity() : nullptr;
}
Ref<NetObject> RenderRotation::FigureObject() const {
  Ref<NetObjectRenderObject> figure = renderObj.As<NetObjectRenderObject>();
  return figure ? figure->NetObj() : nullptr;
}
