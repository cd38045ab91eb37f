#include "figures/render_rotation.h"

#include "entity/base/base_entity.h"
#include "properties/wardrobe.h"

REGISTER(RenderRotation);

static constexpr double revealAfter = 0.2;  // seconds: then the figure stands

// What no widget shows any more is not drawn either, and goes in a while.
void RenderRotation::SetRenderObject(Ref<RenderObject> object) {
  const Ref<RenderObject> before = std::exchange(renderObj, object);
  if (object) ++object->views;
  if (before) {
    before->active = false;  // other widgets that show it say so every frame
    if (--before->views == 0) before->Hide();
  }
  if (!rawimage_) rawimage_ = node->Get<RawImage>();
  if (rawimage_) {
    rawimage_->color = {1, 1, 1, 0};
    rawimage_->texture = object && object->renderCamera ? Ref<Texture>(object->renderCamera->target) : nullptr;
    KeepProportions();
  }
  if (object && object->uiModelCam) object->uiModelCam->updateDelta = deltaUpdate;
  if (!object) return;
  // also when its screen is hidden by then
  CallLater(revealAfter, {this, [this] {
    if (rawimage_) rawimage_->color = {1, 1, 1, 1};
  }});
  if (node->IsActive()) StartRoutine(Reveal());
}

void RenderRotation::OnUpdate() {
  SetSeen(true);
  KeepProportions();  // he may have put on wings
  if (Ref<Node> shown = rawimage_ && renderObj && renderObj->renderCamera ? renderObj->Shown() : nullptr) {
    const Vec4 part = rawimage_->part;
    renderObj->stepBack.Look(*renderObj->renderCamera, *shown, {part.z - part.x, part.w - part.y});
  }
  if (meanwhile) meanwhile->SetActive(renderObj && !renderObj->IsDone());
}

// Of the picture's width: wings have to be in it, and so have a sword and the arms of whoever has none.
static float LeastWidth(const Ref<BaseEntity>& figure) {
  constexpr float wings = 0.64f, arms = 0.5f;
  const bool hasNone = figure && figure->IsPlayer() && figure->netObject->Get(prop::Wing) < 1 &&
      figure->netObject->Get(prop::FashionWing) < 1;
  return hasNone ? arms : wings;
}

// A wide widget shows more than there is of a stage's picture: nothing, beside it. So does a tall one above and below.
void RenderRotation::KeepProportions() {
  const Vec2 size = node->GetRect() ? node->GetRect()->Size() : Vec2(0);
  if (!rawimage_ || size.x <= 0 || size.y <= 0) return;
  const float across = std::max(size.x / size.y, LeastWidth(Figure())), up = across * size.y / size.x;
  const Vec4 part((1 - across) / 2, (1 - up) / 2, (1 + across) / 2, (1 + up) / 2);
  if (rawimage_->part != part) rawimage_->part = part;
}

Routine RenderRotation::Reveal() {
  co_await Seconds(revealAfter);
  StopPlayAnim();
  StartPlayAnim();
}

void RenderRotation::OnPointer(PointerKind, PointerEvent& event) {
  if (renderObj && rotation) renderObj->SetOrient(event, renderObj.As<TemplateRenderObject>() ? rotationspeed : speed);
}

Ref<BaseEntity> RenderRotation::Figure() const {
  Ref<NetObjectRenderObject> figure = renderObj.As<NetObjectRenderObject>();
  return figure ? figure->Entity() : nullptr;
}
Ref<NetObject> RenderRotation::FigureObject() const {
  Ref<NetObjectRenderObject> figure = renderObj.As<NetObjectRenderObject>();
  return figure ? figure->NetObj() : nullptr;
}
