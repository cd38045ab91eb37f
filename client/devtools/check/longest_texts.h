#pragma once
#include "platform/scene/node.h"

class Text;

// Puts the longest of its kind in the place of every name that a panel shows now, of a thing, of somebody, of a task or
// a skill, and lets what is counted come to its end, and hours and minutes to two digits: where that has room, all of
// them have. Tells what they showed before.
std::vector<std::pair<Ref<Text>, std::string>> ShowLongestTexts(const Ref<Node>& panel);
