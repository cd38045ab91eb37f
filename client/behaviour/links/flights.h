#pragma once  // To carry the player somewhere on flying shoes, which takes one pair however often he taps: Flights::Begin
#include "platform/scene/manager.h"
#include "services/wish.h"

// Each flight takes a pair of shoes: who is still on his way to a place needs no second one for it.
class Flights : public ManagerTemplate<Flights> {
 public:
  // `target` is whom or what he wants to reach, `place` where he lands: that depends on where he stands.
  static void Begin(Vec3 target, Vec3 place);
  static bool IsThere(Vec3 target);  // flying there would be no use, which the player is told

 private:
};

// Long leaps on the way to a task, which cost nothing. On a slow line one comes a little later than it was asked for:
// whoever has turned away by then lands where he stands.
class Leaps : public ManagerTemplate<Leaps> {
 public:
  static void Begin(Vec3 place, const Wish& wish);

 private:
  OPERATION(IsUnwanted);  // the one that comes now; answers
  bool IsUnwanted() { return std::exchange(isAsked_, false) && !wish_.StillMeant(); }
  bool isAsked_ = false;
  Wish wish_;
};
