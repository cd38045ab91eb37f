/*
 * Finds lists that stay scrolled after they have been refilled. The constructor notes the first
 * visible row of each list and then shifts the content by half a cell. NotAtTheirStart, called
 * after the refill, reports the lists that now begin with another row.
 */
#include "devtools/check/pulled_lists.h"

#include "base/text.h"
#include "platform/widgets/canvas.h"
#include "ui/panel.h"

// Two pixels are forgiven: with the view's top at 800, a cell whose top is at 801 counts, one at
// 803 doesn't. Returns -1 if no loaded row begins in the view.
static int FirstInSight(const LoopScrollView& list) {
  constexpr float pixels = 2;
  const Box2 view = ScreenArea(list.viewport ? *list.viewport : *list.node->GetRect());
  for (int row = list.itemTypeStart; row < list.itemTypeEnd; ++row) {
    const Box2 cell = ScreenArea(*list.GetRect(row)->GetRect());
    if (list.vertical ? cell.Top() < view.Top() + pixels : cell.x > view.x - pixels) return row;
  }
  return -1;
}

PulledLists::PulledLists(const UIBase& panel) {
  for (const Ref<LoopScrollView>& list : panel.node->GetAllBelow<LoopScrollView>(false)) {
    const int first = FirstInSight(*list);
    if (first < 0) continue;
    const Vec2 half = list->GetRect(first)->GetRect()->Size() / 2.0f;
    list->StopMovement();
    // Half a cell moves this row past the edge, so FirstInSight no longer returns it.
    list->content->SetAnchoredPosition(
        list->content->AnchoredPosition() + (list->vertical ? Vec2(0, half.y) : Vec2(-half.x, 0)));
    all_.push_back({list, first, list->Filling()});
  }
}

std::vector<std::string> PulledLists::NotAtTheirStart() const {
  std::vector<std::string> lines;
  for (auto& [list, first, filling] : all_)
    if (list && list->node->IsActive() && list->Filling() != filling && list->totalCount > first)
      if (const int now = FirstInSight(*list); now != first)
        lines.push_back(Format("{0} had been scrolled, and starts with row {2} after it was refilled, not with row {1}",
            {list->node->name, first + 1, now + 1}));
  return lines;
}
