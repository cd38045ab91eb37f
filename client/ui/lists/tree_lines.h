#pragma once  // To show groups that open and close in a list, while the tapped row stays in place: ResumeTree
#include <algorithm>
#include <vector>

#include "ui/lists/loop_scroll_view.h"

// Refills the list. The row that was at index `before`, and is now at `now`, stays where it is on the screen. If it was
// out of view, the list scrolls to it.
void ResumeAround(LoopScrollView& list, int count, int before, int now);

// Shows the lines `now` instead of `before`. `chosen` is the line that was tapped or chosen by code. `group` is the
// group that it belongs to, in case the line has only just appeared or disappeared.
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
