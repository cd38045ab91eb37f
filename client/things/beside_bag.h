#pragma once  // To count what he has beside his bag, and bring it there: BesideBag
#include <functional>
#include <string>

#include "net/things_in.h"
#include "things/things.h"

// His store, what had no room in the bag, what he has dug up, and what waits for him in letters and prizes, see
// EarnedPrizes. Whoever sells or asks for a thing looks there first: nobody pays for what he has.
namespace BesideBag {
inline constexpr std::initializer_list<E_VIEW_ID_DEF> places{VIEW_ID_STORE, VIEW_ID_SURPLUS_BAG, VIEW_ID_TREASURE_BAG};
struct Stack {
  int thing = 0;
  Ref<NetObject> stored;        // none: a prize,
  std::string prize;            // of that name
  std::function<void()> bring;  // into the bag, if there is room
  bool IsSame(const Stack& other) const { return stored == other.stored && prize == other.prize; }
};
int64_t Count(int thing);
inline std::vector<Ref<NetObject>> All() { return ThingsIn(places); }
std::vector<Stack> StacksFor(const Things& cost);  // of what is missing in the bag
}  // namespace BesideBag
