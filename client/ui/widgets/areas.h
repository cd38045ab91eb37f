#pragma once  // To know whether two parts of the screen lie on one another: Overlap, WorldAreaOf
#include "platform/scene/rect.h"

bool IsClear(const Node& node);  // a group that it stands in makes it so
Box2 WorldAreaOf(const Node& node, const Box2& area);  // a part of the node's own space, in the world of the interface
bool Overlap(const Box2& one, const Box2& other);
