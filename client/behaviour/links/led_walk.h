#pragma once
#include "entity/base/base_entity.h"

// The main player is led somewhere. `arrived` is called only when he gets there: whoever steers himself, fights, speaks
// or taps the ground meanwhile has other plans, and whoever is held up by something else reads it. A new way ends the
// one before.
class LedWalk : public Object {
 public:
  void Start(Vec3 point, Callback<void()> arrived);
  void Stop();  // also the player
  static void StopAny();

 private:
  void OnPathFindingCallBack(Ref<BaseEntity> selfEntity, bool isComplete);
  Callback<void()> arrived_;
};
