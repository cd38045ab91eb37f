#pragma once  // To know whether two parts of the screen overlap: Overlap, WorldAreaOf
#include "platform/scene/rect.h"

bool IsClear(const Node& node);  // returns true if a group above makes it invisible
Box2 WorldAreaOf(const Node& node, const Box2& area);  // converts an area from the node's space to the UI's world space
bool Overlap(const Box2& one, const Box2& other);
