#pragma once
#include <optional>
#include <vector>

#include "platform/scene/rect.h"

// What a notice over the open world should not cover, all in one space.
struct NoticeRoom {
  Box2 screen;  // it stays in there
  std::optional<Box2> hero;
  std::vector<Box2> taken;  // by what is read on the main screen

  bool IsFree(const Box2& area) const;
};

// The free place for a notice of that size that is nearest to the middle of the upper edge; it stays where it is `now`
// as long as that is free. Where no place is, the one that covers least of what is read: the hero stays in sight.
Box2 FindNoticePlace(Vec2 size, std::optional<Box2> now, const NoticeRoom& room);
