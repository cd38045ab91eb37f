#include "ui/lists/tree_lines.h"

void ResumeAround(LoopScrollView& list, int count, int before, int now) {
  constexpr int above = 2;  // how many rows above it stay visible
  const Ref<Node> row = list.GetRect(before);
  if (!row) return list.Resume(count, std::max(0, now - above));
  const float height = row->GetRect()->Height();
  int start = list.itemTypeStart + now - before;
  constexpr int opened = 3;  // how many rows of an opened group are visible at least
  const int below = int(list.node->GetRect()->Height() / height) - 1 - (now - start);
  if (count > list.totalCount) start += std::max(0, opened - below);
  const Vec2 place = list.content->AnchoredPosition();
  list.ResumeInPlace(count, std::max(0, start));
  if (start < 0) list.content->SetAnchoredPosition({place.x, std::max(0.0f, place.y + float(start) * height)});
}
