#pragma once  // To show groups that open and close in a list, where what was tapped stays in its place: ResumeTree
#include <algorithm>
#include <vector>

#include "ui/lists/loop_scroll_view.h"

// The row that was at `before`, and is at `now`, stays in its place; one that was out of sight comes into it.
void ResumeAround(LoopScrollView& list, int count, int before, int now);

// The list shows other lines from now on. "chosen" is what was tapped, or what somebody else has chosen; "group" is the
// one it belongs to, for a line that has just come or gone with it.
template <class Line>
void ResumeTree(LoopScrollView& list, const std::vector<Line>& before, const std::vector<Line>& now, const Line& chosen,
    const Line& group) {
  const bool stays = std::ranges::count(before, chosen) > 0 && std::ranges::count(now, chosen) > 0;
  auto placeIn = [&](const std::vector<Line>& lines) {
    const auto found = std::ranges::find(lines, stays ? chosen : group);
    return found == lines.end() ? -1 : int(found - lines.begin());
  };
  ResumeAround(list, int(now.size()), placeIn(before), placeIn(now));
}
