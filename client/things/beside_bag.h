#pragma once  // To count what he has beside his bag, and bring it there: BesideBag; to have prizes found there that wait for his tap: EarnedPrizes
#include "base/callback.h"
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

// What he has earned, and only has to take. A feature with such prizes registers a class: then nobody sells him what he
// would get from it for a tap.
struct EarnedPrize {
  int thing = 0;
  std::function<void()> take;
};
class EarnedPrizes : public Object {
 public:
  using Family = EarnedPrizes;
  virtual std::vector<EarnedPrize> Waiting() = 0;
  static std::vector<EarnedPrize> For(const Things& cost);  // of what is missing in the bag
};
