#pragma once  // To know what a player can spare, before anything goes by itself or is chosen for him: IsSpare, SpareThings
#include <functional>
#include <vector>

#include "net/net_view.h"

// What he can spare: nothing has been put into it, and it is good for nothing that he does or will soon do. Whatever
// takes things unasked, or has chosen them before he looks, fills itself from here: see TakeByItself, and
// BagChoice::ChooseSpare.
bool IsSpare(const Ref<NetObject>& thing);
std::vector<Ref<NetObject>> SpareThings(
    E_VIEW_ID_DEF bag, const std::function<bool(const Ref<NetObject>&)>& fits = {});  // those that fit, all without

// What things are good for. Each use is a class that stands beside what it is about, and is registered:
//
//   class ForSoulPlaces : public UseOfThings {
//     bool Wants(const Ref<NetObject>& thing) const override { return IsSoul(thing) && HasFreePlace(); }
//   };
//   REGISTER(ForSoulPlaces);
class UseOfThings : public Object {
 public:
  using Family = UseOfThings;
  virtual bool Wants(const Ref<NetObject>& thing) const = 0;
  // A place of its own waits for it: whoever gives it away himself is asked, too.
  virtual bool IsForPlace() const { return false; }
};
bool HasPlaceWaiting(const Ref<NetObject>& thing);

// For uses that want so many and no more: whether it is one of the `count` best that lie where it lies. Of equals the
// first ones are. What is on offer, and lies nowhere yet, comes last.
bool IsAmongBest(
    const Ref<NetObject>& thing, int count, const std::function<bool(const Ref<NetObject>& other)>& isAlike);
