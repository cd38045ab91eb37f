/*
 * Answers whether a node is faded out, where a part of it lies in world space, and whether two
 * boxes overlap.
 */
#include "ui/widgets/areas.h"

#include "platform/widgets/canvas_group.h"

Box2 WorldAreaOf(const Node& node, const Box2& area) {
  const Vec3 low = node.ToWorld({area.x, area.y, 0}),
             high = node.ToWorld({area.x + area.width, area.y + area.height, 0});
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

bool IsClear(const Node& node) {
  // Begins with the node itself, so its own group counts, too.
  for (const Node* at = &node; at; at = at->Parent().get())
    if (Ref<CanvasGroup> group = at->Get<CanvasGroup>(); group && group->opacity <= 0) return true;
  return false;
}

bool Overlap(const Box2& one, const Box2& other) {
  return one.x < other.Right() && other.x < one.Right() && one.y < other.Top() && other.y < one.Top();
}
