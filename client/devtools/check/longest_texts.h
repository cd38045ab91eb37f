#pragma once
#include "platform/scene/node.h"

class Text;

// Replaces every name on a panel by the longest of its kind: names of items, characters, quests and skills. Also
// completes counts such as "3/10", and gives hours and minutes two digits. If these texts fit, all others do. Returns
// the texts before.
std::vector<std::pair<Ref<Text>, std::string>> ShowLongestTexts(const Ref<Node>& panel);
