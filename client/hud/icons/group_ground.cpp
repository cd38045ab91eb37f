/*
 * Fits a background behind groups of buttons and hides it when none of them counts. Late in each
 * frame it compares the canvas's drawing count and size with the pair kept in seen_, and goes on
 * only after a difference. It then joins the clipped areas of the counted buttons in the parent's
 * coordinates and centres its own rect on the result.
 */
#include "hud/icons/group_ground.h"

#include "platform/widgets/canvas.h"
#include "platform/widgets/canvas_group.h"
#include "platform/widgets/image.h"
#include "ui/buttons/trigger_listener.h"
#include "ui/widgets/areas.h"

REGISTER(GroupGround);

// The visible area of a button. Parts that must be scrolled into view don't count.
static Box2 SeenOf(const Node& button) {
  const Box2 area = WorldAreaOf(button, button.GetRect()->Area());
  const Ref<RectMask> window = button.GetAbove<RectMask>();
  if (!window) return area;
  const Box2 seen = WorldAreaOf(*window->node, window->node->GetRect()->Area());
  const float x = std::max(area.x, seen.x), y = std::max(area.y, seen.y);
  // Without an overlap the width or height is negative and the caller skips the button: for 0 to
  // 100 against a window starting at 150, x is 150 and the width -50.
  return {x, y, std::min(area.Right(), seen.Right()) - x, std::min(area.Top(), seen.Top()) - y};
}

void GroupGround::OnLateUpdate() {
  const Rect& canvas = *Canvas::Of(*node)->node->GetRect();
  const std::pair now(canvas.drawingChanges, canvas.Size());
  if (std::exchange(seen_, now) == now) return;
  const Node& above = *node->Parent();
  // The bounds start inside out, so without a counted button low.x stays above high.x and isThere
  // is false.
  Vec2 low(1e6f), high(-1e6f);
  const float edge = above.GetRect()->Area().Top();
  for (const Ref<Node>& group : groups) {
    if (!group || !group->IsActive()) continue;
    for (const Ref<TriggerListener>& button : group->GetAllBelow<TriggerListener>(false)) {
      if (button->node->Parent()->GetAbove<TriggerListener>()) continue;  // belongs to a card below a button
      const Box2 area = SeenOf(*button->node);
      if (area.width <= 0 || area.height <= 0 || IsClear(*button->node)) continue;
      const Vec2 corner(above.ToLocal({area.x, area.y, 0})), opposite(above.ToLocal({area.Right(), area.Top(), 0}));
      if (const float depth = edge - (corner.y + opposite.y) / 2; depth < from || depth > to) continue;
      low = glm::min(low, corner);
      high = glm::max(high, opposite);
    }
  }
  const bool isThere = low.x < high.x;
  if (Ref<Image> ground = node->Get<Image>()) ground->SetEnabled(isThere);
  if (!isThere) return;
  Rect& rect = *node->GetRect();
  const Vec2 size = high - low + 2.0f * margin;
  if (glm::distance(rect.Size(), size) < 1 && glm::distance(Vec2(node->LocalPosition()), (low + high) / 2.0f) < 1)
    return;
  rect.SetAnchors(Vec2(0.5f), Vec2(0.5f));
  rect.SetSize(size);
  node->SetLocalPosition(Vec3((low + high) / 2.0f, 0));
}
