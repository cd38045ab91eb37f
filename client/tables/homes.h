#pragma once  // To know the container where items of a kind belong: HomeOf
#include "net/net_view.h"

// Returns the container for items of a kind. Souls, runes, equipment of beasts and pieces of pictures have bags
// of their own; everything else belongs in the bag.
E_VIEW_ID_DEF HomeOf(int thing);
bool IsThing(int id);  // true if there is an item with this ID
