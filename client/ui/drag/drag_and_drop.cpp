#include "ui/drag/drag_and_drop.h"

#include "platform/widgets/canvas.h"

REGISTER(Dragme);
REGISTER(Dropme);
REGISTER(GUIDrag);
REGISTER(PolygonClick);

void Dragme::OnPointer(PointerKind kind, PointerEvent& event) {
  Ref<Image> icon = node->Get<Image>();
  if (kind == PointerKind::BeginDrag && allowDrag && icon && icon->sprite && m_dragedIcon && range) {
    copy_ = Scene::Copy(m_dragedIcon, range->node);
    copy_->SetActive(true);
    if (Ref<Image> shown = copy_->Get<Image>()) {
      shown->sprite = icon->sprite.Get();
      shown->hit = false;  // what is below it takes the drop
    }
  }
  if (!copy_) return;
  if (kind != PointerKind::EndDrag) return Follow(event);
  Scene::Destroy(std::exchange(copy_, nullptr));
  OnEndDragHandler(node, event.under);
}

void Dragme::Follow(const PointerEvent& event) {
  if (!allowDrag || !event.pressCamera) return;
  if (auto place = ScreenToPlane(*range->node, event.position, *event.pressCamera)) copy_->SetPosition(*place);
}

void GUIDrag::OnPointer(PointerKind, PointerEvent& event) {
  Ref<Canvas> canvas = Canvas::Of(*node);
  if (!Target || !canvas || !Target->node->Parent()->GetRect()) return;
  const Box2 room = Target->node->Parent()->GetRect()->Area(), area = Target->Area();
  const Vec3 at = Target->node->LocalPosition();
  Vec2 corner = Vec2(at) + Vec2(area.x, area.y) + event.delta / canvas->PixelsPerUnit();
  corner = glm::max(Vec2(room.x, room.y), glm::min(corner, Vec2(room.Right() - area.width, room.Top() - area.height)));
  Target->node->SetLocalPosition({corner.x - area.x, corner.y - area.y, at.z});
}

bool PolygonClick::Meets(Vec2 at) {
  bool inside = false;
  for (size_t i = 0, before = points.size() - 1; i < points.size(); before = i++) {
    const Vec2 a = points[i], b = points[before];
    if ((a.y > at.y) != (b.y > at.y) && at.x < (b.x - a.x) * (at.y - a.y) / (b.y - a.y) + a.x) inside = !inside;
  }
  return inside;
}
