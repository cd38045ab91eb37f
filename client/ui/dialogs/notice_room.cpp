/*
 * Finds a place for a notice by trying a grid of positions and scoring each by the area it covers
 * and its way from the top middle.
 */
#include "ui/dialogs/notice_room.h"

#include <algorithm>
#include <limits>

#include "platform/widgets/canvas_drawing.h"
#include "ui/widgets/keeps_clear.h"

bool NoticeRoom::IsFree(const Box2& area) const {
  return !(hero && Overlap(*hero, area)) &&
      std::ranges::none_of(taken, [&](const Box2& other) { return Overlap(other, area); });
}

Box2 FindNoticePlace(Vec2 size, std::optional<Box2> now, const NoticeRoom& room) {
  constexpr float edge = 24, step = 20;  // canvas units
  const Box2& screen = room.screen;
  const Box2 top{screen.x + (screen.width - size.x) / 2, screen.Top() - edge - size.y, size.x, size.y};
  const float aside = std::max(0.0f, top.x - screen.x - edge);
  // Also the answer if every place tried would cover the hero.
  Box2 best = top;
  float leastCovered = std::numeric_limits<float>::max(), leastWay = 0;
  auto compare = [&](const Box2& place, float way) {
    if (room.hero && Overlap(*room.hero, place)) return;
    float covered = 0;
    for (const Box2& other : room.taken) {
      const Box2 common = Common(other, place);
      covered += common.width * common.height;
    }
    // Less covered area wins, and the shorter way decides between equals.
    if (covered > leastCovered || (covered == leastCovered && way >= leastWay)) return;
    best = place;
    leastCovered = covered;
    leastWay = way;
  };
  const bool isWhole = now && now->x >= screen.x && now->Right() <= screen.Right();  // it may have become wider there
  // With a way of 0 it also wins a tie against the top middle, so the notice doesn't jump.
  if (isWhole) compare(*now, 0);
  if (leastCovered <= 0) return best;
  // On a screen of 1280 by 720 at the origin, a notice of 400 by 100 starts at x 440, y 596; it is
  // tried down to y 376 and up to 400 to each side.
  for (float down = 0; top.y - down >= screen.y + screen.height / 2; down += step)  // below are the thumbs
    for (float across = 0; across <= aside; across += step)
      for (float side : {1.0f, -1.0f}) compare({top.x + side * across, top.y - down, size.x, size.y}, down + across);
  return best;
}
