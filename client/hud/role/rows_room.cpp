/*
 * Converts between a number of cells and the size of a list, measured on the pool's template cell.
 */
#include "hud/role/rows_room.h"

#include "platform/widgets/layout.h"

void FitToCells(LoopScrollView& list, size_t count, size_t most) {
  Ref<LoopViewPool> cells = list.templatePool;
  if (!cells || !cells->cell) return;
  // An empty list still gets the room of one cell. `most` must be at least 1, or the clamp's
  // bounds would cross.
  const Vec2 room = cells->cell->node->GetRect()->Size() * float(std::clamp<size_t>(count, 1, most));
  list.node->GetOrAdd<LayoutElement>()->preferred = list.vertical ? Vec2(-1, room.y) : Vec2(room.x, -1);
}

size_t RoomForCells(const LoopScrollView& list) {
  const Ref<LoopViewPool> cells = list.templatePool;
  const float height = cells && cells->cell ? cells->cell->node->GetRect()->Height() : 0;
  // A height of 500 with cells of 120 gives 4. The test keeps a missing or flat cell out of the
  // division.
  return height > 0 ? std::max<size_t>(1, size_t(Layouts::Preferred(*list.node, 1) / height)) : 1;
}
