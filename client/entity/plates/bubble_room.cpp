/*
 * Finds the cheapest shift that lets a bubble cover none of the given boxes. Nearest collects
 * candidate shifts from the edges of the boxes and the screen, then tests each pair of x and y.
 * FindBubbleRoom calls it with fewer and fewer boxes until a place is found: it gives up the names
 * first, then the main screen. If the heads alone leave no room, the bubble stays at home.
 */
#include "entity/plates/bubble_room.h"

#include <algorithm>
#include <optional>

#include "ui/widgets/keeps_clear.h"

static Box2 Moved(Box2 box, Vec2 way) { return box.x += way.x, box.y += way.y, box; }

// The nearest free place touches something on one side at least, or is where it would be anyhow.
static std::optional<Vec2> Nearest(
    const Box2& home, Vec2 now, const Box2& screen, const std::vector<Box2>& taken, float farther = 1) {
  // canvas units; beside: from its edge to its owner
  constexpr float gap = 10;
  const float highest = 240 * farther, lowest = 220 * farther, beside = 160 * farther;
  const float aside = home.width / 2 + beside;
  const Box2 reach{home.x - aside, home.y - lowest, home.width + 2 * aside, home.height + lowest + highest};
  std::vector<Box2> near;
  for (const Box2& box : taken) if (Overlap(box, reach)) near.push_back(box);
  std::vector<float> across{0, now.x, screen.x - home.x, screen.Right() - home.Right()},
      up{0, now.y, screen.Top() - home.Top()};
  for (const Box2& box : near) {
    // For a home from x = 120 to 200 and a box from 100 to 160, the shifts are -110 and 50. Either
    // leaves a gap of 10 beside the box.
    across.insert(across.end(), {box.x - gap - home.Right(), box.Right() + gap - home.x});
    up.insert(up.end(), {box.y - gap - home.Top(), box.Top() + gap - home.y});
  }
  std::erase_if(across, [&](float x) {
    // One unit of slack keeps places right at the screen's edge from being lost to rounding.
    return std::abs(x) > aside || home.x + x < screen.x - 1 || home.Right() + x > screen.Right() + 1;
  });
  std::erase_if(up, [&](float y) { return y < -lowest || y > highest || home.Top() + y > screen.Top() + 1; });

  std::optional<Vec2> best;
  float least = 0;
  for (float x : across)
    for (float y : up) {
      const Vec2 way(x, y), change = glm::abs(way - now);
      // Half of the change is added so that the bubble doesn't hop about. From now = (40, 0),
      // staying costs 40, but (0, 30) costs 30 + 35 = 65 although it is nearer to home.
      const float cost = std::abs(x) + std::abs(y) + (change.x + change.y) / 2;
      if (best && cost >= least) continue;
      const Box2 there = Moved(home, way);
      if (std::ranges::none_of(near, [&](const Box2& box) { return Overlap(box, there); })) {
        best = way;
        least = cost;
      }
    }
  return best;
}

Vec2 FindBubbleRoom(const Box2& home, Vec2 now, const BubbleRoom& room) {
  std::vector<Box2> taken;
  // The order must be the reverse of the loop below, which drops boxes from the end.
  for (auto* more : {&room.heads, &room.main, &room.names}) taken.insert(taken.end(), more->begin(), more->end());
  constexpr float far = 3;  // behind whom there is much of the main screen
  for (auto* last : {&room.names, &room.main, &room.heads}) {
    auto way = Nearest(home, now, room.screen, taken);
    if (!way && last == &room.main) way = Nearest(home, now, room.screen, taken, far);
    if (way) return *way;
    taken.resize(taken.size() - last->size());
  }
  return Vec2(0);
}
