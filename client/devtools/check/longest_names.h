#pragma once
#include "platform/scene/node.h"

class Text;

// Puts the longest of its kind in the place of every name that a panel shows now, of a thing, of somebody, of a task or
// a skill: where that has room, all of them have. Tells what they showed before.
std::vector<std::pair<Ref<Text>, std::string>> ShowLongestNames(const Ref<Node>& panel);
