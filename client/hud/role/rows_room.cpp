#include "hud/role/rows_room.h"

#include "platform/widgets/layout.h"

void FitToCells(LoopScrollView& list, size_t count, size_t most) {
  Ref<LoopViewPool> cells = list.templatePool;
  if (!cells || !cells->cell) return;
  const Vec2 room = cells->cell->node->GetRect()->Size() * float(std::clamp<size_t>(count, 1, most));
  list.node->GetOrAdd<LayoutElement>()->preferred = list.vertical ? Vec2(-1, room.y) : Vec2(room.x, -1);
}
