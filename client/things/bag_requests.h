#pragma once  // To use or sell a thing of the bag, after a question too; it means that very thing: BagRequests
#include "net/net_view.h"

// What the player asks the server to do with a thing in his bag. It means the thing itself: one that has left the bag
// meanwhile is left alone, whatever lies in its place now.
//
//   BagRequests::Use(box);
namespace BagRequests {
int PlaceOf(const Ref<NetObject>& thing);  // in the bag; 0: it isn't there
void Use(const Ref<NetObject>& thing);     // one
void Use(const Ref<NetObject>& thing, int count);
void Sell(const Ref<NetObject>& thing);    // also out of another container; asks first when it is a good one

// Where the next thing may go, in the bag or another container; -1: nowhere. What is on its way there has its own place
// already: of two quick moves, the second would change places with the first.
int FreePlace(E_VIEW_ID_DEF container);
}  // namespace BagRequests
