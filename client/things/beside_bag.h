#pragma once  // To count what he has beside his bag, and bring it there: BesideBag
#include "things/things.h"

// His store, what had no room in the bag, and what he has dug up. Whoever sells or asks for a thing looks there first:
// nobody pays for what he has.
namespace BesideBag {
struct Stack {
  Ref<NetObject> thing;
  E_VIEW_ID_DEF place;
};
int64_t Count(int thing);
std::vector<Stack> StacksFor(const Things& cost);  // of what is missing in the bag
void Bring(const std::vector<Stack>& stacks);      // as many as have room; of what he has dug up all comes
}  // namespace BesideBag
