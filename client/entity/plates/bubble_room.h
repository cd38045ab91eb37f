#pragma once
#include <vector>

#include "platform/scene/rect.h"

// What a bubble over somebody's head should not cover, all in one space.
struct BubbleRoom {
  Box2 screen;  // it stays in there
  std::vector<Box2> heads;  // and all of its owner
  std::vector<Box2> main;   // what is read on the main screen
  std::vector<Box2> names;  // the first to be covered where there is no free place: they fade
};

// How far the bubble moves from `home`, which is right above its owner: up, or a little aside. It goes there from
// `now`, and stays with a place that is nearly as good.
Vec2 FindBubbleRoom(const Box2& home, Vec2 now, const BubbleRoom& room);
