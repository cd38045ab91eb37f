#pragma once
#include "platform/scene/node.h"

// Where the player's own figure is seen, in pixels from the lower left corner; none while no camera follows him.
std::optional<Box2> HerosPlace();

// What of a panel lies on such a place, a sentence each. Windows may, and so may whatever comes by itself for a moment.
std::vector<std::string> ComplaintsOnTheHero(const Ref<Node>& panel, const Box2& place);
