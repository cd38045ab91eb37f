#pragma once  // To know whether the player has just asked for what begins, or it begins by itself: TapUnderWay; and what he has tapped on: TappedNow
#include "platform/scene/node.h"

// Which tap on a screen is being answered now, counted from 1 on; 0: none. What it begins, the player wants.
int TapUnderWay();
Ref<Node> TappedNow();  // by the same tap; none: nothing
bool IsTapByFinger();   // no button that clicks itself, held or until something is done
