#pragma once
#include "entity/players/player_entity.h"

// Shows a fighting style on the main player: one skill after another, on the spot, with effects and sounds.
class StyleShow : public Object {
 public:
  explicit StyleShow(Ref<PlayerEntity> player) : player_(std::move(player)) {}
  ~StyleShow() override { effects_.StopImmediate(); }
  Routine Perform(int style);    // runs until it is stopped
  Routine PerformOne(int skill);

 private:
  float Play(int skill);  // returns how long its shortest stage takes, in seconds
  Ref<PlayerEntity> player_;
  EffectSet effects_;
};
