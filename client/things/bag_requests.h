#pragma once  // To use or sell an item of the bag: BagRequests
#include "net/net_view.h"

// Requests about an item in the player's bag. They mean this very item: if it has left the bag meanwhile, nothing
// happens to the item that is now in its place.
//
//   BagRequests::Use(box);
namespace BagRequests {
int PlaceOf(const Ref<NetObject>& thing);  // its place in the bag; 0: it isn't there
void Use(const Ref<NetObject>& thing);     // uses a single one
void Use(const Ref<NetObject>& thing, int count);
void Sell(const Ref<NetObject>& thing);  // works for other containers too; asks the player before selling a good item

// Returns a free place in the bag or another container, or -1. Remembers the place for some seconds. Otherwise two
// quick moves would use the same place, and the items would be swapped.
int FreePlace(E_VIEW_ID_DEF container);
}  // namespace BagRequests
