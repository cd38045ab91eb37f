#pragma once
#include "entity/players/player_entity.h"

// The main player shows what a fighting style can do: one skill after the other, on the spot, with their
// effects and sounds.
class StyleShow : public Object {
 public:
  explicit StyleShow(Ref<PlayerEntity> player) : player_(std::move(player)) {}
  ~StyleShow() override { effects_.StopImmediate(); }
  Routine Perform(int style);    // goes on until somebody stops it
  Routine PerformOne(int skill);

 private:
  float Play(int skill);  // seconds that it takes
  Ref<PlayerEntity> player_;
  EffectSet effects_;
};
