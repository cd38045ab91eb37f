#pragma once  // To lead the player somewhere and go on once he is there and free: WalkThen; HyperlinkManager does it for links
#include "entity/base/base_entity.h"
#include "services/wish.h"

// The main player is led somewhere. `arrived` is called only when he gets there: whoever steers himself, speaks or taps
// the ground meanwhile has other plans, and whoever is held up by something in his way reads it. A new way ends the one
// before. Whoever looks at a screen or at his functions when he is there hears of it once he is done with them.
class WalkThen : public Object {
 public:
  void Start(Vec3 point, Callback<void()> arrived);
  void Stop();  // also the player
  static void StopAny();
  bool IsUnderWay() const { return bool(arrived_); }

 private:
  void OnPathFindingCallBack(Ref<BaseEntity> selfEntity, bool isComplete);
  void Arrive();
  Callback<void()> arrived_;
  bool isThere_ = false;
  Wish wish_;  // with which he came there: whoever wants something else by now has left again
};
