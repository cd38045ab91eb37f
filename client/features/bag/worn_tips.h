#pragma once
#include "ui/items/tips_util.h"

// Tips of a worn piece, with what can be done with it: it comes off, its place is strengthened as far as the piece
// allows, and then wings are refined. What was lent and has run out only comes off.
void ShowWornTips(const Ref<NetObject>& piece, const TipsCallBack& takeOff);
