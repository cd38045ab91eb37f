#pragma once
#include "platform/scene/node.h"

// Puts the longest of its kind in the place of every name that a panel shows now, of a thing, of somebody, of a task or
// a skill: where that has room, all of them have. Tells how many there were.
int ShowLongestNames(const Ref<Node>& panel);
