#pragma once  // To know the container in which things of a kind lie: HomeOf
#include "net/net_view.h"

// The container in which things of a kind lie, wherever they come from: souls, runes, what great beasts wear and torn
// pictures have bags of their own, everything else lies in the bag.
E_VIEW_ID_DEF HomeOf(int thing);
bool IsThing(int id);  // whether that is one at all
