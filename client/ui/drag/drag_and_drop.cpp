/*
 * Turns pointer events into dragged icons, moved windows and polygon hits. A drag of an icon
 * exists only while `copy_` is set: the begin makes it, each later event moves it and the end
 * destroys it.
 */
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
      shown->hit = false;  // so that the node below receives the drop
    }
  }
  // No copy was made at the begin, so the rest of this drag is ignored.
  if (!copy_) return;
  if (kind != PointerKind::EndDrag) return Follow(event);
  // `copy_` is emptied before the handler runs, so a handler that disables this node finds nothing
  // left to destroy.
  Scene::Destroy(std::exchange(copy_, nullptr));
  if (event.under) OnEndDragHandler(node, event.under);  // none: it ended in another window
}

void Dragme::Follow(const PointerEvent& event) {
  if (!allowDrag || !event.pressCamera) return;
  if (auto place = ScreenToPlane(*range->node, event.position, *event.pressCamera)) copy_->SetPosition(*place);
}

// Anchors the window by its lower left corner. It stays where it was drawn.
void GUIDrag::OnFirstFrame() {
  if (!Target) return;
  // Read before the pivot changes, because the area is relative to it: a window of 200 by 100 with
  // a central pivot has its corner at (-100, -50).
  const Box2 area = Target->Area();
  const Vec3 at = Target->node->LocalPosition();
  Target->SetPivot({0, 0});
  Target->node->SetLocalPosition(at + Vec3(area.x, area.y, 0));
}
void GUIDrag::OnPointer(PointerKind, PointerEvent& event) {
  const Ref<Canvas> canvas = Canvas::Of(*node);
  if (!Target || !canvas) return;
  const Box2 screen = canvas->node->GetRect()->Area();
  const Vec2 size = Target->Size(), corner(screen.x, screen.y);
  Vec3 at = canvas->node->ToLocal(Target->node->Position());
  const Vec2 place = Vec2(at) + event.delta / canvas->PixelsPerUnit();
  // Relies on the pivot at the lower left: on a screen from 0 to 1000, a window 300 wide keeps x
  // between 0 and 700.
  at = Vec3(glm::min(corner + Vec2(screen.width, screen.height) - size, glm::max(corner, place)), at.z);
  Target->node->SetPosition(canvas->node->ToWorld(at));
}

// Counts the edges that a ray to the right of the point crosses; an odd number means inside. The
// first half of the test also rules out level edges, which would divide by zero.
bool PolygonClick::Meets(Vec2 at) {
  bool inside = false;
  for (size_t i = 0, before = points.size() - 1; i < points.size(); before = i++) {
    const Vec2 a = points[i], b = points[before];
    if ((a.y > at.y) != (b.y > at.y) && at.x < (b.x - a.x) * (at.y - a.y) / (b.y - a.y) + a.x) inside = !inside;
  }
  return inside;
}
