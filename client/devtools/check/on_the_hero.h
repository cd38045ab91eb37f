#pragma once
#include "platform/scene/node.h"

// What lies on such a place, the player's own figure in pixels of the screen or a part of what belongs to it, while he
// looks at that panel: a sentence each. It need not be the panel's own. Windows may, and so may what comes by itself
// for a moment.
std::vector<std::string> ComplaintsOnTheHero(const Ref<Node>& panel, const Box2& place, const std::string& part = "");
